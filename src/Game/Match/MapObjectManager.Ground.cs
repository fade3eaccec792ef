using System.Numerics;
using Engine;
using Framework;

namespace Game;

// The ground breaks where the map shrinks; before that a strip of red and white warns of it.
partial class MapObjectManager
{
    /// <summary>One layer of the ground: what is left of it, where it belongs, and how it was before any cut.</summary>
    /// <param name="ledge">
    /// So much farther out it breaks: dark earth below the top shows where the ground ends, whatever the colour of the sky, and cars that drive
    /// along the edge have their wheels on it.
    /// </param>
    sealed class Ground(SceneObject piece, Mesh whole, float ledge)
    {
        public readonly SceneObject Piece = piece;
        public readonly float Ledge = ledge;
        public readonly Vector3 Place = piece.Position;
        public readonly Mesh Whole = whole;
    }

    static readonly Color breakColor = Color.Parse("#8A5A3C");

    /// <summary>Of the warning strip: how high over the ground it lies, and half its width before it widens.</summary>
    const float StripHeight = 0.03f, HalfStrip = 0.5f;

    readonly List<Ground> grounds = new(2);
    /// <summary>For each ground the piece that falls and what stays, or nothing where the cut misses it.</summary>
    Task<List<List<Mesh>?>>? nextSplit;
    readonly Vector3[] scaleNoticeVertexes = new Vector3[4];
    ProceduralQuadMesh mapScaleNotice = null!;
    Material? mapScaleNoticeMat;
    Color mapScaleColor = Color.White;
    bool isMapNoticeFading;
    float blinkAngle;

    void ForgetGround()
    {
        foreach (var ground in grounds) ground.Whole.Dispose();
        grounds.Clear();
        nextSplit = null;
    }

    void FindGround(SceneObject scene)
    {
        foreach (var (name, ledge) in ((string, float)[])[("ground_ceil", 0), ("ground_floor", 1.1f)])
        {
            if (scene.FindDeep(name) is not { } piece) continue;
            // A part of a larger model has to stand alone before it can be cut.
            if (piece.GetComponent<MeshRenderer>() == null) piece.GetComponentInParent<ModelRenderer>()?.Separate(piece);
            if (piece.GetComponent<MeshRenderer>() is not { Mesh: { } mesh }) continue;
            grounds.Add(new Ground(piece, mesh, ledge));
            piece.Layer = DefineLayer.Ground;
            if (piece.GetComponent<Collider>() == null) piece.AddComponent<BoxCollider>();
            FitCollider(piece, mesh);
        }
    }

    /// <summary>Only loose things rest on the ground: everybody else minds his height himself.</summary>
    static void LetOnlyThingsLie()
    {
        for (int layer = 0; layer < DefineLayer.Hidden; layer++)
            Physics.SetLayersMeet(DefineLayer.Ground, layer, layer is DefineLayer.Item or DefineLayer.Static);
    }

    /// <summary>Players are warned of each break, so there is time to cut the ground beside the game.</summary>
    public void PrepareSplit(Vector3 normal, float distance)
    {
        var cuts = grounds.ConvertAll(ground => (ground.Piece.GetComponent<MeshRenderer>()?.Mesh,
            Point: ground.Piece.ToLocal(normal * (distance + ground.Ledge)),
            Normal: Vector3.Transform(normal, Quaternion.Inverse(ground.Piece.Rotation))));
        nextSplit = Beside.Run("the next break of the ground", () => cuts.ConvertAll(cut => cut.Mesh?.Split(cut.Point, cut.Normal, breakColor, cut.Point.Y)));
    }

    /// <summary>Breaks off everything beyond the plane; it falls.</summary>
    public void SplitGround(Vector3 normal, float distance)
    {
        if (nextSplit == null) PrepareSplit(normal, distance);
        var split = nextSplit!.GetAwaiter().GetResult();
        nextSplit = null;
        SceneObject? broken = null;
        for (int i = 0; i < grounds.Count; i++)
        {
            var ground = grounds[i];
            if (split[i] is not [var falling, var remaining] || !ground.Piece.Exists()) continue;
            if (ground.Piece.GetComponent<MeshRenderer>() is not { } renderer) continue;
            broken = Fall(ground.Piece, renderer, falling, normal);
            renderer.Mesh = remaining;
            SliceMeshPools.AddSliceMesh(falling);
            SliceMeshPools.AddSliceMesh(remaining);
            FitCollider(ground.Piece, remaining);
        }
        if (broken == null) return;
        ShowBreak(normal, distance);
        Global.PlayAudio(BattleCommonAudio.groundAudio, false, broken);
    }

    /// <summary>Dust and clods along the new edge, where the player would see them.</summary>
    static void ShowBreak(Vector3 normal, float distance)
    {
        if (Global.EffectManager is not { } effects || BattleEntity.Self is not { } own) return;
        var along = Vector3.Cross(Vector3.UnitY, normal);
        var effect = effects.AddEffect(DefineEffectName.GROUND_BREAK, normal * distance + along * Vector3.Dot(own.position, along), DefineLayer.Effect);
        effect.SetRotation(MathExtra.LookRotation(normal, Vector3.UnitY));
    }

    static void FitCollider(SceneObject piece, Mesh mesh)
    {
        if (piece.GetComponent<MeshCollider>() is { } exact) exact.Mesh = mesh;
        if (piece.GetComponent<BoxCollider>() is not { } box) return;
        var (min, max) = mesh.Bounds;
        max.Y = MathF.Min(max.Y, piece.ToLocal(Vector3.Zero).Y); // grass stands higher than the ground
        (box.Size, box.Center) = (max - min, (min + max) / 2);
    }

    static SceneObject Fall(SceneObject ground, MeshRenderer look, Mesh mesh, Vector3 outwards)
    {
        // Around its own middle, so that it tumbles as a broken slab does.
        var (min, max) = mesh.Bounds;
        var middle = (min + max) / 2;
        for (int i = 0; i < mesh.Vertices.Length; i++) mesh.Vertices[i] -= middle;
        mesh.Changed();
        var slab = new SceneObject("fallen " + ground.Name, ground.Parent) { Layer = DefineLayer.Static };
        (slab.LocalRotation, slab.LocalScale) = (ground.LocalRotation, ground.LocalScale);
        slab.Position = ground.ToWorld(middle);
        var renderer = slab.AddComponent<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, look.Material);
        slab.AddComponent<FallingSlab>().Outwards = outwards;
        return slab;
    }

    // Physics may push the ground a little: it always stays where the scene put it.
    void ResetGroundPos()
    {
        foreach (var ground in grounds)
            if (ground.Piece.Exists() && ground.Piece.Position != ground.Place) ground.Piece.Position = ground.Place;
    }

    // ---- warning strip

    void CreateMapScaleNotice()
    {
        var strip = new SceneObject("MapScaleNotice");
        strip.KeepAcrossScenes();
        strip.Position = new(0, StripHeight, 0);
        strip.SetLayer(DefineLayer.Hidden);
        mapScaleNotice = strip.AddComponent<ProceduralQuadMesh>();
        mapScaleNoticeMat = BuiltIn.Load<Material>("mat/map_scale");
        if (mapScaleNoticeMat == null) return;
        mapScaleNoticeMat.RenderQueue = DefineRenderQueue.MAP_SCALE_NOTICE;
        mapScaleColor = mapScaleNoticeMat.GetColor("_Color").WithAlpha(0.8f);
        mapScaleNoticeMat.SetTexture("_MainTex", Stripes());
        mapScaleNotice.StripeWidth = 3;
        mapScaleNotice.InitMesh(mapScaleNoticeMat);
    }

    /// <summary>Dark and light in turns: whatever the ground's colour, and however the player sees colours, one of them stands out.</summary>
    static Texture Stripes()
    {
        const int width = 64;
        ReadOnlySpan<byte> red = [232, 36, 52, 255], white = [255, 255, 255, 210];
        var pixels = new byte[width * 4];
        for (int i = 0; i < width; i++) (i < width / 2 ? red : white).CopyTo(pixels.AsSpan(i * 4));
        return new Texture(width, 1, pixels) { Repeats = true };
    }

    public void ShowMapScaleNotice(int side, float left, float right, float top, float bottom)
    {
        var strip = mapScaleNotice.Object;
        strip.SetLayer(DefineLayer.Ground);
        switch (side)
        {
            case MatchMapComponent.Left or MatchMapComponent.Right:
                strip.Position = new(side == MatchMapComponent.Left ? HalfStrip - left : right - HalfStrip, StripHeight, 0);
                SetCorners(-HalfStrip, HalfStrip, -bottom, top);
                break;
            case MatchMapComponent.Top or MatchMapComponent.Bottom:
                strip.Position = new(0, StripHeight, side == MatchMapComponent.Top ? top - HalfStrip : HalfStrip - bottom);
                SetCorners(-left, right, -HalfStrip, HalfStrip);
                break;
            default: strip.Position = new(0, StripHeight, 0); break;
        }
        mapScaleNotice.ApplyVertex(scaleNoticeVertexes);

        void SetCorners(float west, float east, float south, float north)
        {
            scaleNoticeVertexes[0] = new(west, 0, south);
            scaleNoticeVertexes[1] = new(west, 0, north);
            scaleNoticeVertexes[2] = new(east, 0, south);
            scaleNoticeVertexes[3] = new(east, 0, north);
        }
    }

    /// <summary>Stretches the strip inwards over the whole slice.</summary>
    public void ModifyMapScaleNoticePos(int side, float width)
    {
        var corners = scaleNoticeVertexes;
        switch (side)
        {
            case MatchMapComponent.Left: corners[2].X = corners[3].X = width; break;
            case MatchMapComponent.Right: corners[0].X = corners[1].X = -width; break;
            case MatchMapComponent.Top: corners[0].Z = corners[2].Z = -width; break;
            case MatchMapComponent.Bottom: corners[1].Z = corners[3].Z = width; break;
        }
        mapScaleNotice.ApplyVertex(corners);
    }

    public void StartFadeMapNotice() => isMapNoticeFading = true;

    public void StopFadeMapNotice()
    {
        isMapNoticeFading = false;
        mapScaleNoticeMat?.SetColor("_Color", mapScaleColor);
    }

    public void HideMapScaleNotice()
    {
        StopFadeMapNotice();
        mapScaleNotice.Object.SetLayer(DefineLayer.Hidden);
    }

    void UpdateMapNoticeFading()
    {
        if (!isMapNoticeFading) return;
        blinkAngle += 0.1f;
        mapScaleNoticeMat?.SetColor("_Color", mapScaleColor.WithAlpha(MathF.Abs(MathF.Cos(blinkAngle)) * mapScaleColor.A));
    }
}

/// <summary>A broken piece of ground: it tips outwards, falls and is gone.</summary>
public sealed class FallingSlab : Component
{
    const float Gravity = 14, Life = 4, Drift = 1.2f;
    /// <summary>Degrees a second, and by how much it turns faster with each second.</summary>
    const float FastestTurn = 40, TurnGain = 22;

    public Vector3 Outwards;
    float speed, turn, age;

    protected override void Updated()
    {
        float dt = Clock.Delta;
        age += dt;
        speed += Gravity * dt;
        turn = MathF.Min(turn + TurnGain * dt, FastestTurn);
        Object.Position += new Vector3(0, -speed, 0) * dt + Outwards * (Drift * dt);
        Object.Rotation = MathExtra.AngleAxis(turn * dt, Vector3.Cross(Vector3.UnitY, Outwards)) * Object.Rotation;
        if (age > Life) Object.Destroy();
    }
}

/// <summary>The meshes that cuts made, freed together with their scene.</summary>
public static class SliceMeshPools
{
    static readonly List<Mesh> sliceMeshes = new(300);

    static SliceMeshPools() => Runtime.AtReset(sliceMeshes.Clear);

    public static void AddSliceMesh(Mesh? mesh) { if (mesh != null) sliceMeshes.Add(mesh); }

    public static void Clear()
    {
        for (int i = sliceMeshes.Count - 1; i >= 0; i--) sliceMeshes[i].Dispose();
        sliceMeshes.Clear();
    }
}
