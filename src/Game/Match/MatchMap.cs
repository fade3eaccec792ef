using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>The playing area of a match and the schedule by which it shrinks.</summary>
public sealed class MatchMapComponent : BaseComponent
{
    public const int Unlimited = int.MaxValue;
    /// <summary>Numbers of the sides.</summary>
    internal const int Left = 0, Right = 1, Top = 2, Bottom = 3;

    /// <summary>Now, and after the announced cut.</summary>
    public MapRect mapRect, mapSlicingRect;
    /// <summary>The announced cut: its side, how far the ground will reach there, and when.</summary>
    public int scaleIndex;
    public float scaleTarget, nextScaleTime;
    /// <summary>The strip that warns of it still grows: where its inner edge is, and by how much that moves in a tick.</summary>
    public bool scaling;
    public float curEdgeValue, scaleStep;
    /// <summary>The width of the last cut; none before the first.</summary>
    public float? lastScaleDelta;
    /// <summary>Cuts so far: at the left or right, and at the top or bottom.</summary>
    public int scaleWidthCount, scaleHeightCount;
    public SceneConfigItem? sceneConfig;
    /// <summary>Sides that may still be cut.</summary>
    public readonly List<int> allDirLst = [Left, Right, Top, Bottom], hDirLst = [Left, Right], vDirLst = [Top, Bottom];
    /// <summary>-1 once the schedule has ended.</summary>
    public int remainSliceCount = Unlimited;
    public readonly List<MapTransformInfo> remainPosInfos = [];
    public bool isInited;

    public override void Reset()
    {
        mapRect = mapSlicingRect = default;
        curEdgeValue = nextScaleTime = scaleStep = scaleTarget = 0;
        scaleIndex = scaleWidthCount = scaleHeightCount = 0;
        scaling = isInited = false;
        (lastScaleDelta, sceneConfig) = (null, null);
        Refill(allDirLst, Left, Right, Top, Bottom);
        Refill(hDirLst, Left, Right);
        Refill(vDirLst, Top, Bottom);
        remainSliceCount = Unlimited;
        remainPosInfos.Clear();

        static void Refill(List<int> sides, params ReadOnlySpan<int> all)
        {
            sides.Clear();
            sides.AddRange(all);
        }
    }

    public void SetUp(SceneConfigItem scene)
    {
        mapRect = mapSlicingRect = new(scene.gameMapWidth, scene.gameMapWidth, scene.gameMapHeight, scene.gameMapHeight);
        sceneConfig = scene;
        remainSliceCount = scene.sliceCount < 0 ? Unlimited : scene.sliceCount;
    }

    public void NeverCutAgain(int side)
    {
        allDirLst.Remove(side);
        hDirLst.Remove(side);
        vDirLst.Remove(side);
    }
}

public sealed class GuidePoint
{
    public Vector3 Pos, NavDir;
    public bool IsContinuePath, IsValidPoint;
}

public sealed class BarrierGridData
{
    public Vector3 Pos;
    /// <summary>Who stands there; 0 is free.</summary>
    public ulong Eid;
    public int Index;
}

/// <summary>Cells on which road barriers stand, so that no two share a place.</summary>
public sealed class BarrierGridGroup
{
    static readonly int[] NearestFirst = [0, -1, 1, -2, 2];

    BarrierGridData[] barrierGridDatas = [];
    int gridW, gridH, length;
    Vector3 originPos;
    float gridSize;

    public void Init(float width, float height, float size)
    {
        Clear();
        if (size <= 0) return;
        gridSize = size;
        gridW = (int)MathF.Ceiling(width / size);
        gridH = (int)MathF.Ceiling(height / size);
        originPos = new(-width / 2, 0, -height / 2);
        length = gridW * gridH;
        if (barrierGridDatas.Length < length) Array.Resize(ref barrierGridDatas, length);
        for (int i = 0; i < length; i++)
        {
            var cell = barrierGridDatas[i] ??= new BarrierGridData();
            (cell.Index, cell.Eid, cell.Pos) = (i, 0, originPos + new Vector3(i % gridW + 0.5f, 0, i / gridW + 0.5f) * size);
        }
    }

    /// <summary>The cell that begins to the right of the position and behind it, or the first free one near that; none outside the map.</summary>
    public BarrierGridData? GetBarrierGridData(Vector3 position, BattleEntity world)
    {
        if (length == 0 || !world.IsInSide(position)) return null;
        int column = (int)MathF.Ceiling((position.X - originPos.X) / gridSize), row = (int)MathF.Ceiling((position.Z - originPos.Z) / gridSize);
        foreach (int y in NearestFirst)
        foreach (int x in NearestFirst)
        {
            int index = column + x + (row + y) * gridW;
            if (index >= 0 && index < length && barrierGridDatas[index].Eid == 0) return barrierGridDatas[index];
        }
        return null;
    }

    public void SetIndexData(int index, ulong entityId) { if (index >= 0 && index < length) barrierGridDatas[index].Eid = entityId; }
    public void Clear() => (gridW, gridH, gridSize, length, originPos) = (0, 0, 0, 0, default);
}

/// <summary>Ways round obstacles as a flat list of points, each with the direction of travel.</summary>
public sealed class NavGuidePoints
{
    const float Space = 0.2f;

    readonly List<GuidePoint> allPoints = new(100), pointsBuffer = [];
    readonly GuidePoint invalidPoint = new();

    public void InitPointsData(MapInfo map)
    {
        allPoints.Clear();
        for (int i = map.normalPaths.Count - 1; i >= 0; i--)
        {
            var path = map.normalPaths[i];
            if (path.Count == 0) continue;
            Add(path[0], default, false);
            for (int j = 1; j < path.Count; j++)
            {
                LerpPoints(path[j - 1], path[j], Way(path[j - 1], path[j]), false);
                Add(path[j], default, false);
            }
            if (path.Count > 1) LerpPoints(path[0], path[^1], Way(path[^1], path[0]), false); // these ways lead round
        }
        for (int i = map.continuePaths.Count - 1; i >= 0; i--)
        {
            var path = map.continuePaths[i];
            if (path.Count < 2) continue;
            Add(path[0], default, true);
            for (int j = 1; j < path.Count; j++)
            {
                var way = allPoints[^1].NavDir = Way(path[j - 1], path[j]);
                Add(path[j], way, true);
                LerpPoints(path[j - 1], path[j], way, true);
            }
        }
    }

    static Vector3 Way(Vector3 from, Vector3 to) => (to - from).Normalized();
    void Add(Vector3 pos, Vector3 way, bool isContinue) =>
        allPoints.Add(new GuidePoint { Pos = pos, NavDir = way, IsContinuePath = isContinue, IsValidPoint = true });

    /// <summary>The points between the two ends, without them.</summary>
    void LerpPoints(Vector3 begin, Vector3 end, Vector3 way, bool isContinue)
    {
        var step = Way(begin with { Y = 0 }, end with { Y = 0 }) * Space;
        int count = (int)MathF.Ceiling(Vector3.Distance(begin, end) / Space);
        for (int i = 1; i <= count - 2; i++) Add(begin + step * i, way, isContinue);
    }

    /// <summary>The nearest point ahead inside the map, or one that is not valid.</summary>
    public GuidePoint GetPathPoint(BattleEntity world, Vector3 position, Vector3 direction, float radius)
    {
        var best = invalidPoint;
        float bestDistance = radius * radius;
        for (int i = allPoints.Count - 1; i >= 0; i--)
        {
            var point = allPoints[i];
            float distance = (point.Pos - position).Flat().LengthSquared();
            if (distance >= bestDistance || MathExtra.Angle(direction, point.Pos - position) >= 90 || !world.IsInSide(point.Pos)) continue;
            (best, bestDistance) = (point, distance);
        }
        return best;
    }

    /// <param name="isFirst">Anywhere, whatever the radius.</param>
    public GuidePoint GetPathPointInRange(BattleEntity world, Vector3 position, float radius, bool isFirst)
    {
        if (isFirst && allPoints.Count > 0) return allPoints[GameRandom.Range(0, allPoints.Count)];
        pointsBuffer.Clear();
        for (int i = allPoints.Count - 1; i >= 0; i--)
            if ((allPoints[i].Pos - position).Flat().LengthSquared() < radius * radius) pointsBuffer.Add(allPoints[i]);
        return pointsBuffer.Count == 0 ? invalidPoint : pointsBuffer[GameRandom.Range(0, pointsBuffer.Count)];
    }
}
