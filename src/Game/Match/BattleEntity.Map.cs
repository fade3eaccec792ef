using System.Numerics;
using Engine;

namespace Game;

// The playing area: it shrinks side by side, and whoever is still outside is lost.
partial class BattleEntity
{
    const float BlinkTime = 3;

    public bool IsInSide(Vector3 position) => _map.mapRect.Contains(position);

    public bool IsInSide(Vector3 position, float distance)
    {
        var rect = _map.mapRect;
        return new MapRect(rect.left - distance, rect.right - distance, rect.top - distance, rect.bottom - distance).Contains(position);
    }

    /// <summary>Moves the position into the map; true when it was outside.</summary>
    public bool MakeSureInSide(ref Vector3 position) => _map.mapRect.Clamp(ref position);

    /// <summary>In the strip that the next cut takes away.</summary>
    public bool IsInSlicingArea(Vector3 position) => _map.remainSliceCount >= 0 && _map.mapRect.Contains(position) && !_map.mapSlicingRect.Contains(position);

    public Vector3 GetPositionInMap(float height)
    {
        var rect = _map.mapRect;
        return new(GameRandom.Range(-0.95f * rect.left, 0.95f * rect.right), height, GameRandom.Range(-0.95f * rect.bottom, 0.95f * rect.top));
    }

    public MapTransformInfo GetNextBornPos()
    {
        var free = _map.remainPosInfos;
        if (free.Count == 0) return new MapTransformInfo();
        int at = GameRandom.Range(0, free.Count);
        var born = free[at];
        free.RemoveAt(at);
        return born;
    }

    public BarrierGridData? GetBarrierGridData(Vector3 position) => barrierGridGroup.GetBarrierGridData(position, this);
    public void SetIndexData(int index, ulong entityId) => barrierGridGroup.SetIndexData(index, entityId);
    public GuidePoint GetGuidePoint(Vector3 position, Vector3 direction, float radius) => navGuidePoints.GetPathPoint(this, position, direction, radius);
    public GuidePoint GetGuidePointInRange(Vector3 position, float radius, bool isFirst) => navGuidePoints.GetPathPointInRange(this, position, radius, isFirst);

    // ---- shrinking

    void CheckMapScale()
    {
        var m = _map;
        if (m.sceneConfig == null) return;
        if (!m.isInited)
        {
            m.isInited = true;
            m.nextScaleTime = _runtime.time;
            GenerateNextScaleIndex();
        }
        DoMapScale();
        if (_runtime.time > m.nextScaleTime)
        {
            m.mapRect[m.scaleIndex] = m.scaleTarget;
            Scene.StopFadeMapNotice();
            Scene.SplitGround(MapRect.GetNormal(m.scaleIndex), m.scaleTarget);
            OnMapScaleComplete();
            GenerateNextScaleIndex();
        }
        else if (_runtime.time > m.nextScaleTime - BlinkTime && m.scaleTarget > 0) Scene.StartFadeMapNotice();
    }

    void GenerateNextScaleIndex()
    {
        var m = _map;
        if (m.remainSliceCount <= 0)
        {
            m.remainSliceCount = -1;
            m.nextScaleTime = float.MaxValue;
            Scene.HideMapScaleNotice();
            return;
        }
        m.remainSliceCount--;
        m.nextScaleTime += m.sceneConfig!.scaleTime;
        float length = m.lastScaleDelta is { } last ? MathF.Max(last + m.sceneConfig.scaleLengthDelta, 0) : m.sceneConfig.GetScaleLengthByIndex(m.scaleIndex);
        for (int side = 0; side < 4; side++)
            if (length >= m.mapRect[side]) m.NeverCutAgain(side);

        // Width and height shrink about evenly.
        int difference = m.scaleWidthCount - m.scaleHeightCount;
        var sides = Math.Abs(difference) <= 5 ? m.allDirLst : difference > 0 ? m.vDirLst : m.hDirLst.Count > 0 ? m.hDirLst : m.vDirLst;
        if (sides.Count == 0) return;
        int chosen = sides[GameRandom.Range(0, sides.Count)];
        if (chosen <= 1) m.scaleWidthCount++;
        else m.scaleHeightCount++;
        float extent = m.mapRect[chosen];
        (m.scaling, m.scaleIndex, m.lastScaleDelta, m.curEdgeValue, m.scaleStep, m.scaleTarget) =
            (true, chosen, length, extent, 10 * length, MathF.Max(0, extent - length));
        Scene.PrepareSplit(MapRect.GetNormal(chosen), m.scaleTarget);
        Scene.ShowMapScaleNotice(chosen, m.mapRect.left, m.mapRect.right, m.mapRect.top, m.mapRect.bottom);
        if (length >= m.scaleTarget) m.NeverCutAgain(chosen);
    }

    void DoMapScale()
    {
        var m = _map;
        if (!m.scaling) return;
        m.curEdgeValue -= m.scaleStep;
        if (m.curEdgeValue <= m.scaleTarget) (m.scaling, m.curEdgeValue) = (false, m.scaleTarget);
        m.mapSlicingRect[m.scaleIndex] = m.curEdgeValue;
        Scene.ModifyMapScaleNoticePos(m.scaleIndex, m.mapRect[m.scaleIndex] - m.curEdgeValue);
    }

    void OnMapScaleComplete()
    {
        var rect = _map.mapRect;
        for (int i = _totalCarLst.Count - 1; i >= 0; i--)
        {
            var car = _totalCarLst[i];
            if (car.IsDead || rect.Contains(car.position)) continue;
            car.SetKiller(0);
            car.SetAttribute(ECarAttribute.Hp, 0);
            BuffSystem.RemoveAllBuff(this, car);
            car.OnDead();
        }
        foreach (var pet in _totalPetLst)
            if (!pet.IsDead && pet.config?.PetType == EPetType.Barrier && !rect.Contains(pet.position)) pet.SetNextState((int)EPetState.Disappear);
        foreach (var item in itemEntities)
            if (!rect.Contains(item.position)) item.LoseGround();
    }
}
