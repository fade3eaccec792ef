using System.Numerics;
using Engine;
using Framework;

namespace Game;

public enum EEntityType { None, Player, Car, Item, Pet, Bullet, Box, Finger, Max }
public enum ECollisionState { Enter, Stay, Exit }

public class EntityComponent : BaseComponent
{
    /// <summary>0 names nobody.</summary>
    public ulong entityId;
    public bool isDisappear;

    public override void Reset() => (entityId, isDisappear) = (0, false);
}

/// <summary>What an entity shows.</summary>
public class RenderComponent : BaseComponent
{
    public ModelConfigItem? model;
    public EntityRenderObject? renderObject;
    public bool trailEnable;
    public Color innerAreaColor = new(0, 1, 0), outAreaColor = new(1, 0, 0);
    string _resourcePath = "";
    /// <summary>Of its view's loads: a newer one silences an older one, also when the entity serves anew meanwhile.</summary>
    public int loadNumber;
    /// <summary>Path of the animation set to put on the view.</summary>
    public string controller = "";

    public string resourcePath { get => _resourcePath.Length > 0 ? _resourcePath : model?.resource ?? ""; set => _resourcePath = value; }

    public override void Reset()
    {
        (model, renderObject, trailEnable) = (null, null, false);
        _resourcePath = controller = "";
    }
}

public class AIComponent : BaseComponent
{
    public ulong target, skillTarget;
    public Vector3 targetPos, skillTargetPos;

    public override void Reset() => (target, skillTarget, targetPos, skillTargetPos) = (0, 0, default, default);
}

public class AnimComponent : BaseComponent
{
    public string stateName = "", nextAnimState = "";
    public float maskLayerWeight, animSpeed = 1, startTime, animSpeedRate = 1;
    public int curAnimIndex, attackLevel;
    public string[]? animArr;

    // Agreed: a reset leaves stateName alone.
    public override void Reset()
    {
        (maskLayerWeight, animSpeed, startTime, animSpeedRate) = (0, 1, 0, 1);
        (curAnimIndex, attackLevel, animArr, nextAnimState) = (0, 0, null, "");
    }
}

/// <summary>Clock, flags and outcome of a match.</summary>
public sealed class BattleRuntimeComponent : BaseComponent
{
    /// <summary>How a match ended for the player: its result.</summary>
    internal const int Won = 1, OutOfTime = 0, Lost = -1;

    /// <summary>The last one given; the next entity gets the next number.</summary>
    public ulong entityId;
    public bool isStart, isRunLogic;
    public uint frameCount;
    public float deltaTime, time;
    /// <summary>Of that, since the opponents drive: a newcomer's match waits for his first touch.</summary>
    public float runTime;
    public int sceneId, totalCount;
    /// <summary>The clock that ends the match: at how many cars it starts, whether it runs, and the seconds that are left.</summary>
    public int countdownNum;
    public bool countDownActive;
    public float countDown;
    public bool isGameOver;
    public int result, rank;

    public override void Reset()
    {
        entityId = frameCount = 0;
        isStart = isRunLogic = countDownActive = isGameOver = false;
        deltaTime = time = runTime = countDown = 0;
        sceneId = totalCount = countdownNum = result = rank = 0;
    }
}

/// <summary>What the event at the end of a match reports.</summary>
public sealed class BattleStatsComponent : BaseComponent
{
    public int playerKillNum, aiKillNum;
    long fixStartTime;
    public int fixTime, changeNum, addNum;
    public CarEntity? player;
    public AiLevelConfigItem? aiLevelCfg;
    public CarEntity? playerKiller;
    public string playerCombo = "";

    public override void Reset()
    {
        (playerKillNum, aiKillNum, fixStartTime, fixTime, changeNum, addNum) = (0, 0, 0, 0, 0, 0);
        (player, aiLevelCfg, playerKiller, playerCombo) = (null, null, null, "");
    }

    /// <summary>Counts from the last soldier who joined the repair.</summary>
    public void StartFixCar() => fixStartTime = (long)Global.ServerTime;

    public void StopFixCar()
    {
        if (fixStartTime == 0) return;
        fixTime += (int)Math.Max((long)Global.ServerTime - fixStartTime, 0);
        fixStartTime = 0;
    }
}

/// <summary>A person of the box cave.</summary>
public class BoxPlayerRuntimeComponent : BaseComponent
{
    public int animIndex;
    public Vector3 moveTarget;
    public float digDelay;
    public bool isAnimEnd;
    /// <summary>The end of this state has been told.</summary>
    public bool isTold;

    public override void Reset() => (animIndex, moveTarget, digDelay, isAnimEnd, isTold) = (0, default, 0, false, false);
}

public class MoveComponent : BaseComponent
{
    public Vector3 MoveDir;
    public float MoveSpeed;
    /// <summary>The last step, backwards: the place before it minus the place after it.</summary>
    public Vector3 MoveDelta;
    /// <summary>Seconds until a touched car starts; -1 when none.</summary>
    public float MoveDelay = -1;

    public override void Reset() => (MoveDir, MoveSpeed, MoveDelta, MoveDelay) = (default, 0, default, -1);
}

public class TransformComponent : BaseComponent
{
    public Vector3 position, forward = Vector3.UnitZ, localScale = Vector3.One;
    public Quaternion localRotation = Quaternion.Identity;
    public int lastCellIndex = -1;

    public override void Reset() =>
        (position, localRotation, forward, localScale, lastCellIndex) = (default, Quaternion.Identity, Vector3.UnitZ, Vector3.One, -1);
}

/// <summary>A flight worked out in advance, one point a tick.</summary>
public class ParabolaComponent : BaseComponent
{
    /// <summary>Heights: where the way past the edge ends, and below which nobody is seen any more.</summary>
    const float Depth = -100, OutOfSight = -90;

    public Vector3 startPos, endPos;
    public float hight = 1;
    /// <summary>Number of points, so ticks: a larger number is slower.</summary>
    public int speed = 20;
    /// <summary>An end that moves.</summary>
    public SceneObject? target;
    public NativeList<Vector3> points = new(70, 0, Allocator.Persistent);
    public int index;

    public bool EndsOutOfSight => endPos.Y < OutOfSight;

    /// <summary>Works the flight out as a curve that is drawn towards a point: this share of the way along, and so much higher.</summary>
    public void Bend(float share, float height)
    {
        var control = startPos + (endPos - startPos) * share + new Vector3(0, height, 0);
        MoveSystem.CmakeCurve(startPos, control, endPos, control, speed, ref points);
    }

    /// <summary>There was nothing to land on: on by that way, and down.</summary>
    public void FallOn(Vector3 way, int ticks)
    {
        (index, speed, startPos) = (0, ticks, endPos);
        endPos = startPos with { Y = Depth } + way;
        Bend(0.5f, 0);
    }

    public override void Reset()
    {
        (startPos, endPos, hight, speed, target, index) = (default, default, 1, 20, null, 0);
        points.Clear();
    }

    ~ParabolaComponent() => points.Dispose();
}

/// <summary>A unit's fighting values by the attribute enumeration of its kind.</summary>
public sealed class AttributeComponent(int count) : BaseComponent
{
    public NativeList<float> attributes = new(count, count, Allocator.Persistent), baseAttributes = new(count, count, Allocator.Persistent);

    public override void Reset()
    {
        attributes.AsSpan().Clear();
        baseAttributes.AsSpan().Clear();
    }

    ~AttributeComponent()
    {
        attributes.Dispose();
        baseAttributes.Dispose();
    }
}
