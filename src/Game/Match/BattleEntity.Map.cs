using System.Numerics;
using Engine;

namespace Game;

// The playing area: it shrinks side by side, and whoever is still outside is lost.
partial class BattleEntity
{
    const float BlinkTime = 3;
    /// <summary>Share of the way to the edge: nothing falls from the sky right at it.</summary>
    const float WellInside = 0.95f;
    /// <summary>By so many cuts width and height may differ before only the one that had fewer is cut.</summary>
    const int MostUneven = 5;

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
        return new(GameRandom.Range(-WellInside * rect.left, WellInside * rect.right), height,
            GameRandom.Range(-WellInside * rect.bottom, WellInside * rect.top));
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
        if (_map.sceneConfig == null) return;
        if (!_map.isInited)
        {
            _map.isInited = true;
            _map.nextScaleTime = _runtime.time;
            GenerateNextScaleIndex();
        }
        DoMapScale();
        if (_runtime.time > _map.nextScaleTime)
        {
            _map.mapRect[_map.scaleIndex] = _map.scaleTarget;
            Scene.StopFadeMapNotice();
            Scene.SplitGround(MapRect.GetNormal(_map.scaleIndex), _map.scaleTarget);
            OnMapScaleComplete();
            GenerateNextScaleIndex();
        }
        else if (_runtime.time > _map.nextScaleTime - BlinkTime && _map.scaleTarget > 0) Scene.StartFadeMapNotice();
    }

    /// <summary>Announces the next cut.</summary>
    void GenerateNextScaleIndex()
    {
        if (_map.remainSliceCount <= 0)
        {
            _map.remainSliceCount = -1;
            _map.nextScaleTime = float.MaxValue;
            Scene.HideMapScaleNotice();
            return;
        }
        var scene = _map.sceneConfig!;
        _map.remainSliceCount--;
        _map.nextScaleTime += scene.scaleTime;
        float length = _map.lastScaleDelta is { } last ? MathF.Max(last + scene.scaleLengthDelta, 0) : scene.GetScaleLengthByIndex(_map.scaleIndex);
        for (int side = 0; side < 4; side++)
            if (length >= _map.mapRect[side]) _map.NeverCutAgain(side);

        var sides = SidesToCut();
        if (sides.Count == 0) return;
        int chosen = sides[GameRandom.Range(0, sides.Count)];
        if (chosen is MatchMapComponent.Left or MatchMapComponent.Right) _map.scaleWidthCount++;
        else _map.scaleHeightCount++;
        float extent = _map.mapRect[chosen];
        _map.scaling = true;
        _map.scaleIndex = chosen;
        _map.lastScaleDelta = length;
        _map.curEdgeValue = extent;
        _map.scaleStep = 10 * length; // more than there is to go: the strip has its full width in the next tick
        _map.scaleTarget = MathF.Max(0, extent - length);
        Scene.PrepareSplit(MapRect.GetNormal(chosen), _map.scaleTarget);
        Scene.ShowMapScaleNotice(chosen, _map.mapRect.left, _map.mapRect.right, _map.mapRect.top, _map.mapRect.bottom);
        if (length >= _map.scaleTarget) _map.NeverCutAgain(chosen);
    }

    /// <summary>Any, while width and height have shrunk about evenly.</summary>
    List<int> SidesToCut()
    {
        int difference = _map.scaleWidthCount - _map.scaleHeightCount;
        if (Math.Abs(difference) <= MostUneven) return _map.allDirLst;
        bool cutsWidth = difference < 0 && _map.hDirLst.Count > 0;
        return cutsWidth ? _map.hDirLst : _map.vDirLst;
    }

    /// <summary>The strip that warns of it grows to its full width.</summary>
    void DoMapScale()
    {
        if (!_map.scaling) return;
        _map.curEdgeValue -= _map.scaleStep;
        if (_map.curEdgeValue <= _map.scaleTarget) (_map.scaling, _map.curEdgeValue) = (false, _map.scaleTarget);
        _map.mapSlicingRect[_map.scaleIndex] = _map.curEdgeValue;
        Scene.ModifyMapScaleNoticePos(_map.scaleIndex, _map.mapRect[_map.scaleIndex] - _map.curEdgeValue);
    }

    /// <summary>What stood on the piece that broke away is lost.</summary>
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
