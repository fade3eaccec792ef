using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>A solid touch between two colliders, told to both sides once when it begins and once when it ends.</summary>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point);

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Object;
    public Body? Body => Collider.Body;
}

/// <summary>
/// The solver moves what is free to move (cars, loose props, falling ground). Everything that only notices (triggers, soldiers)
/// asks one overlap grid, which costs a fraction. Reports are gathered first and told afterwards, so hooks may change anything.
/// </summary>
public static class Physics
{
    // Contacts flicker while one thing shoves another: a touch ends only after this many steps without it.
    const int Patience = 6;
    const int Side = 64;                            // cells of the grid, which repeats itself endlessly
    const float CellSize = 4, LargeSize = 24;       // what is larger stands in a list of its own: it would fill too many cells

    struct Pair
    {
        public Collider A, B;
        public Vector3 Point;
        public int LastStep;
        public bool IsTrigger;
    }

    sealed class SolidBox(Collider owner, RigidBodyShape shape, JVector at, JMatrix turn) : TransformedShape(shape, at, turn)
    {
        public Collider Owner => owner;
    }

    sealed class LayerFilter : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) => LayersMeet(((SolidBox)a).Owner.Layer, ((SolidBox)b).Owner.Layer);
    }

    static readonly uint[] meets = new uint[32];
    static readonly List<Collider> colliders = [];
    static readonly List<Body> bodies = [], dirty = [];
    static readonly Dictionary<Collider, RigidBody> statics = [];
    static readonly Dictionary<ulong, Collider> byShape = [];
    static readonly Dictionary<ulong, Pair> pairs = [];                 // whatever touches now
    static readonly List<ulong> begun = [], lasting = [], ended = [];   // keys of those that this step tells of
    // The grid, made anew each step: a cell's first link leads to its others until -1 comes, and each link names a collider by its place in the list.
    static readonly int[] firstLinks = new int[Side * Side];
    static int[] nextLinks = new int[1024], linked = new int[1024];
    static readonly List<int> large = [];
    static int linkCount, step;
    /// <summary>The last search that met each collider: one that reaches into several cells is compared once.</summary>
    static int[] metBy = new int[256];
    static int search;
    static Jitter2.World? solver;

    internal static Jitter2.World Solver => solver ??= new()
    {
        // The library's default order differs from process to process, and a run must be repeatable.
        SolveMode = SolveMode.Deterministic,
        CcdIterations = 1,
        Gravity = new JVector(0, -9.81f, 0),
        BroadPhaseFilter = new LayerFilter(),
    };

    static Physics() => Array.Fill(meets, ~0u);

    /// <summary>Says whether two layers touch. At first all do; the hidden layer touches nothing.</summary>
    public static void SetLayersMeet(int a, int b, bool meet)
    {
        if (meet)
        {
            meets[a] |= 1u << b;
            meets[b] |= 1u << a;
        }
        else
        {
            meets[a] &= ~(1u << b);
            meets[b] &= ~(1u << a);
        }
    }

    public static bool LayersMeet(int a, int b) => a != Camera.HiddenLayer && b != Camera.HiddenLayer && (meets[a] >> b & 1) != 0;

    // ---- who is there

    internal static void Add(Collider c)
    {
        c.slot = colliders.Count;
        colliders.Add(c);
        StaticChanged(c);
    }

    internal static void Remove(Collider c)
    {
        var last = colliders[^1];
        colliders[c.slot] = last;
        last.slot = c.slot;
        colliders.RemoveAt(colliders.Count - 1);
        c.slot = -1;
        StaticGone(c);
    }

    internal static void Add(Body b)
    {
        bodies.Add(b);
        dirty.Add(b);
    }

    internal static void Remove(Body b)
    {
        bodies.Remove(b);
        dirty.Remove(b);
    }

    internal static void Dirty(Body b)
    {
        if (!dirty.Contains(b)) dirty.Add(b);
    }

    /// <summary>A solid shape without a body is an obstacle that never moves.</summary>
    internal static void StaticChanged(Collider c)
    {
        StaticGone(c);
        if (c.IsTrigger || c.body != null || !c.IsActive) return;
        c.Place();
        var rigid = Solver.CreateRigidBody();
        rigid.AddShape(SolidShape(c, default, c.Object.Rotation), MassInertiaUpdateMode.Preserve);
        rigid.Position = Body.ToJitter(c.shape.Center);
        rigid.MotionType = MotionType.Static;
        statics[c] = rigid;
    }

    internal static void StaticGone(Collider c)
    {
        if (statics.Remove(c, out var rigid)) Solver.Remove(rigid);
    }

    internal static RigidBodyShape SolidShape(Collider c, Vector3 at, Quaternion turn)
    {
        c.Place();
        const float thin = 0.02f;
        RigidBodyShape inner = c.shape.IsBall
            ? new SphereShape(c.shape.Radius)
            : new BoxShape(MathF.Max(c.shape.HalfSize.X * 2, thin), MathF.Max(c.shape.HalfSize.Y * 2, thin), MathF.Max(c.shape.HalfSize.Z * 2, thin));
        var shape = new SolidBox(c, inner, Body.ToJitter(at), JMatrix.CreateFromQuaternion(Body.ToJitter(turn)));
        byShape[shape.ShapeId] = c;
        return shape;
    }

    // ---- the step

    internal static void Step()
    {
        if (Clock.Scale == 0) return;
        step++;
        for (int i = 0; i < dirty.Count; i++) dirty[i].Renew();
        dirty.Clear();
        if (bodies.Count > 0)
        {
            foreach (var b in bodies) b.PushPlace();
            Solver.Step(Clock.Step, multiThread: false);
            foreach (var b in bodies) b.PullPlace();
        }
        PlaceAll();
        GatherSolid();
        GatherOverlaps();
        Tell();
        if (byShape.Count > 4 * colliders.Count + 256) ForgetOldShapes();
    }

    static void ForgetOldShapes()
    {
        foreach (var (shape, c) in byShape)
            if (c.IsDestroyed) byShape.Remove(shape);
    }

    static void PlaceAll()
    {
        Array.Fill(firstLinks, -1);
        linkCount = 0;
        large.Clear();
        if (metBy.Length < colliders.Count) Array.Resize(ref metBy, colliders.Count * 2);
        for (int i = 0; i < colliders.Count; i++)
        {
            var c = colliders[i];
            c.Place();
            if (statics.TryGetValue(c, out var rigid) && rigid.Position != Body.ToJitter(c.shape.Center)) StaticChanged(c);
            ref readonly var s = ref c.shape;
            if (IsLarge(s))
            {
                large.Add(i);
                continue;
            }
            for (int x = Cell(s.Min.X); x <= Cell(s.Max.X); x++)
                for (int z = Cell(s.Min.Z); z <= Cell(s.Max.Z); z++)
                {
                    if (linkCount == nextLinks.Length)
                    {
                        Array.Resize(ref nextLinks, linkCount * 2);
                        Array.Resize(ref linked, linkCount * 2);
                    }
                    ref int first = ref firstLinks[PlaceOf(x, z)];
                    (nextLinks[linkCount], linked[linkCount]) = (first, i);
                    first = linkCount++;
                }
        }
    }

    static bool IsLarge(in WorldShape s) => s.Max.X - s.Min.X > LargeSize || s.Max.Z - s.Min.Z > LargeSize;
    static int Cell(float at) => (int)MathF.Floor(at / CellSize);
    static int PlaceOf(int x, int z) => (x & (Side - 1)) * Side + (z & (Side - 1));

    static void GatherSolid()
    {
        if (solver == null) return;
        const uint touches = 0xFF; // bits of the points that touch now, or did when the solver pushed them apart
        foreach (ref var contact in solver.RawData.Contacts)
        {
            if ((contact.UsageMask & touches) == 0) continue;
            if (byShape.TryGetValue(contact.Key.Key1, out var a) && byShape.TryGetValue(contact.Key.Key2, out var b))
                Touch(a, b, trigger: false);
        }
    }

    /// <summary>Triggers with everything, and solid things that the solver does not hold (soldiers) with solid things.</summary>
    static void GatherOverlaps()
    {
        for (int i = 0; i < colliders.Count; i++)
        {
            var c = colliders[i];
            if (!Searches(c) || c.Object.Layer == Camera.HiddenLayer) continue;
            search++;
            foreach (int other in large) Compare(c, colliders[other]);
            if (IsLarge(c.shape))
            {
                foreach (var other in colliders) Compare(c, other);
                continue;
            }
            for (int x = Cell(c.shape.Min.X); x <= Cell(c.shape.Max.X); x++)
                for (int z = Cell(c.shape.Min.Z); z <= Cell(c.shape.Max.Z); z++)
                    for (int link = firstLinks[PlaceOf(x, z)]; link >= 0; link = nextLinks[link])
                    {
                        int other = linked[link];
                        if (metBy[other] == search) continue;
                        metBy[other] = search;
                        Compare(c, colliders[other]);
                    }
        }
    }

    /// <summary>It looks for what it touches; the solver tells of the others.</summary>
    static bool Searches(Collider c) => c.IsTrigger || c.body is { IsFrozen: true };

    static void Compare(Collider c, Collider other)
    {
        if (other == c || !LayersMeet(c.Object.Layer, other.Object.Layer)) return;
        // Of two that search, one tells: the trigger, or else the older one.
        if (!c.IsTrigger && other.IsTrigger) return;
        bool isEqual = c.IsTrigger == other.IsTrigger && Searches(other);
        if (isEqual && other.id < c.id) return;
        if (other.Object == c.Object || c.body != null && c.body == other.body) return;
        if (WorldShape.Overlap(c.shape, other.shape)) Touch(c, other, c.IsTrigger);
    }

    static void Touch(Collider a, Collider b, bool trigger)
    {
        if (a.IsDestroyed || b.IsDestroyed || !a.IsActive || !b.IsActive) return;
        if (!trigger && a.id > b.id) (a, b) = (b, a);
        ulong key = (ulong)(uint)a.id << 32 | (uint)b.id;
        ref var pair = ref System.Runtime.InteropServices.CollectionsMarshal.GetValueRefOrAddDefault(pairs, key, out bool known);
        if (!known)
        {
            pair = new Pair { A = a, B = b, IsTrigger = trigger };
            if (!trigger) pair.Point = (a.shape.Nearest(b.shape.Center) + b.shape.Nearest(a.shape.Center)) / 2;
            begun.Add(key);
        }
        pair.LastStep = step;
    }

    static bool CanTouch(Collider a, Collider b) => a.IsActive && b.IsActive && LayersMeet(a.Object.Layer, b.Object.Layer);

    static void Tell()
    {
        foreach (var (key, pair) in pairs)
        {
            int patience = pair.IsTrigger ? 1 : Patience;
            if (!CanTouch(pair.A, pair.B) || step - pair.LastStep >= patience) ended.Add(key);
            else if (pair.IsTrigger) lasting.Add(key);
        }
        // Deterministic order: pairs by their colliders' age.
        if (begun.Count > 1) begun.Sort();
        if (ended.Count > 1) ended.Sort();
        if (lasting.Count > 1) lasting.Sort();
        for (int i = 0; i < ended.Count; i++)
        {
            pairs.Remove(ended[i], out var pair);
            TellBoth(pair, Moment.End);
        }
        ended.Clear();
        for (int i = 0; i < begun.Count; i++)
            if (pairs.TryGetValue(begun[i], out var pair)) TellBoth(pair, Moment.Begin);
        begun.Clear();
        for (int i = 0; i < lasting.Count; i++)
            if (pairs.TryGetValue(lasting[i], out var pair)) TellBoth(pair, Moment.Stay);
        lasting.Clear();
    }

    enum Moment { Begin, Stay, End }

    static void TellBoth(in Pair pair, Moment moment)
    {
        if (pair.IsTrigger)
        {
            TellTrigger(pair.A, pair.B, moment);
            TellTrigger(pair.B, pair.A, moment);
        }
        else
        {
            TellContact(pair.A, pair.B, pair.Point, begins: moment == Moment.Begin);
            TellContact(pair.B, pair.A, pair.Point, begins: moment == Moment.Begin);
        }
    }

    /// <summary>The collider's own object hears it; if nothing there listens, its body's object does.</summary>
    static void TellTrigger(Collider own, Collider other, Moment moment)
    {
        if (own.IsDestroyed) return;
        // An object that was hidden or moved to another layer by an earlier hook of this step hears no more, but for the end.
        if (moment != Moment.End && !CanTouch(own, other)) return;
        if (TellTrigger(own.Object, other, moment)) return;
        if (own.body is { IsDestroyed: false } body && body.Object != own.Object) TellTrigger(body.Object, other, moment);
    }

    static bool TellTrigger(SceneObject o, Collider other, Moment moment)
    {
        bool heard = false;
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (!c.type.Triggers || c.IsDestroyed) continue;
            heard = true;
            try
            {
                if (moment == Moment.Begin) c.TriggerEntered(other);
                else if (moment == Moment.Stay) c.TriggerStayed(other);
                else c.TriggerExited(other);
            }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(c, e); }
        }
        return heard;
    }

    static void TellContact(Collider own, Collider other, Vector3 point, bool begins)
    {
        if (own.IsDestroyed) return;
        var contact = new Contact(own, other, point);
        if (TellContact(own.Object, contact, begins)) return;
        if (own.body is { IsDestroyed: false } body && body.Object != own.Object) TellContact(body.Object, contact, begins);
    }

    static bool TellContact(SceneObject o, in Contact contact, bool begins)
    {
        bool heard = false;
        for (int i = 0; i < o.Components.Count; i++)
        {
            var c = o.Components[i];
            if (!c.type.Contacts || c.IsDestroyed) continue;
            heard = true;
            try
            {
                if (begins) c.CollisionEntered(contact);
                else c.CollisionExited(contact);
            }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(c, e); }
        }
        return heard;
    }

    // ---- looking

    /// <summary>The nearest collider on the way; bit n of the mask: objects on layer n. Triggers count only when asked for.</summary>
    public static bool Raycast(Ray ray, float length, uint layerMask, out RayHit hit, bool triggers = false) =>
        SphereCast(ray.Origin, 0, ray.Direction, length, layerMask, out hit, triggers);

    public static bool SphereCast(Vector3 from, float radius, Vector3 direction, float length, uint layerMask, out RayHit hit, bool triggers = false)
    {
        hit = default;
        direction = direction.Normalized();
        if (direction == Vector3.Zero) return false;
        Vector3 to = from + direction * length, min = Vector3.Min(from, to) - new Vector3(radius), max = Vector3.Max(from, to) + new Vector3(radius);
        float nearest = length;
        Collider? found = null;
        Vector3 normal = default;
        foreach (var c in colliders)
        {
            if ((layerMask >> c.Object.Layer & 1) == 0 || c.IsTrigger && !triggers) continue;
            c.Place();
            if (!c.shape.BoundsMeet(min, max) || !c.shape.Hit(from, direction, nearest, radius, out float distance, out var side)) continue;
            if (found != null && distance >= nearest) continue; // of two at the same distance the first counts
            (found, nearest, normal) = (c, distance, side);
        }
        if (found == null) return false;
        hit = new RayHit(found, from + direction * nearest - normal * radius, normal, nearest);
        return true;
    }

    /// <summary>For way finding: the cells of a grid that obstacles between two heights reach into.</summary>
    internal static void MarkObstacles(bool[] cells, int side, Vector3 min, float cell, float bottom, float top, float radius)
    {
        Array.Clear(cells);
        foreach (var c in colliders)
        {
            if (c.IsTrigger || c.body != null) continue;
            c.Place();
            if (c.shape.Max.Y < bottom || c.shape.Min.Y > top) continue;
            int x0 = Math.Max(0, (int)((c.shape.Min.X - radius - min.X) / cell)), x1 = Math.Min(side - 1, (int)((c.shape.Max.X + radius - min.X) / cell));
            int z0 = Math.Max(0, (int)((c.shape.Min.Z - radius - min.Z) / cell)), z1 = Math.Min(side - 1, (int)((c.shape.Max.Z + radius - min.Z) / cell));
            for (int z = z0; z <= z1; z++)
                for (int x = x0; x <= x1; x++)
                {
                    var at = new Vector3(min.X + (x + 0.5f) * cell, c.shape.Center.Y, min.Z + (z + 0.5f) * cell);
                    if ((c.shape.Nearest(at) - at).Flat().LengthSquared() <= radius * radius) cells[z * side + x] = true;
                }
        }
    }

    internal static void Reset()
    {
        colliders.Clear();
        bodies.Clear();
        dirty.Clear();
        statics.Clear();
        byShape.Clear();
        pairs.Clear();
        begun.Clear();
        lasting.Clear();
        ended.Clear();
        solver?.Dispose();
        solver = null;
        step = 0;
        Array.Fill(meets, ~0u);
    }
}
