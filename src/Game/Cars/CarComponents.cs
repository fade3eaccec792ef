using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

public sealed class BaseCarComponent : BaseComponent
{
    /// <summary>One a damage stage, intact first.</summary>
    public ModelConfigItem?[] carModels = [];
    public CarConfigItem? carConfig;
    public CarEquipConfigItem? equiConfig;
    public AudioConfigItem? driveAudio, stopAudio;
    public CarComboConfigItem? comboConfig;

    // Agreed: a reset leaves stopAudio alone.
    public override void Reset() => (comboConfig, carModels, carConfig, equiConfig, driveAudio) = (null, [], null, null, null);
}

public sealed class CarRuntimeComponent : BaseComponent
{
    /// <summary>The player's car.</summary>
    public bool isUser;
    public float deadDisappearDelay, deadOuttime;
    public int playerGroup;
    /// <summary>The running attack has struck.</summary>
    public bool attackEnd;
    public ulong killer;
    /// <summary>All that the player's crew has taken from this car.</summary>
    public float lostToUser;
    /// <summary>All that this car's crew has taken from the player's car.</summary>
    public float takenFromUser;
    public float powerPoint;
    /// <summary>Buffs for soldiers and pets who board later.</summary>
    public readonly Dictionary<EBuffEffectTarget, List<BuffCache>> buffCache = [];
    public CarInfo? carInfo;
    public MapField<int, PlayerInfo>? playerInfos;
    /// <summary>-1 for no crew combo.</summary>
    public int comboMark = -1;

    public override void Reset()
    {
        isUser = attackEnd = false;
        deadDisappearDelay = deadOuttime = lostToUser = takenFromUser = powerPoint = 0;
        (playerGroup, killer, comboMark) = (0, 0, -1);
        buffCache.Clear();
        (carInfo, playerInfos) = (null, null);
    }
}

public sealed class CarAIComponent : AIComponent
{
    public EAIBehavior curAiBehavior, lastAiBehavior;
    public bool startLogic;
    public SceneObject? hideTarget;
    public AiConfigItem? AiConfig;
    public GuidePoint? guidePoint;

    public override void Reset()
    {
        base.Reset();
        (curAiBehavior, lastAiBehavior, startLogic, hideTarget, AiConfig, guidePoint) = (EAIBehavior.None, EAIBehavior.None, false, null, null, null);
    }
}

/// <summary>The stick, held by the player or by a car's mind.</summary>
public sealed class CarInputComponent : BaseComponent
{
    public bool touched;
    public Vector2 moveDir;

    public bool isMoving => moveDir != Vector2.Zero;
    public override void Reset() => (touched, moveDir) = (false, default);
}

public sealed class CarMatchDataComponent : BaseComponent
{
    /// <summary>Kills not yet turned into stars.</summary>
    public int killedNum, starNum;
    public string name = "";

    public override void Reset() => (killedNum, starNum, name) = (0, 0, "");
}

/// <summary>Looping sounds; 0 is silent.</summary>
public sealed class CarAudioComponent : BaseComponent
{
    public ulong driveId, repaireId;

    public override void Reset() => (driveId, repaireId) = (0, 0);
}

public sealed class CarPeople(int index)
{
    public readonly int Index = index;
    /// <summary>Who sits here, from the moment the car takes him; 0 for nobody.</summary>
    public ulong PeoplEntityId;
}

public readonly record struct FirePoint(SceneObject Point, EffectItem EffectItem);

/// <summary>A show car's look.</summary>
public sealed class CarShowComponent : BaseComponent
{
    public CarShowConfigItem? config;
    public ModelConfigItem? model;
    public int layer = DefineLayer.Car;
    public bool showBlack;

    public override void Reset() => (config, model, layer, showBlack) = (null, null, DefineLayer.Car, false);
}

/// <summary>The clock of the workshop.</summary>
public sealed class CarLevelUpComponent : BaseComponent
{
    public ulong entityId;
    public bool isStart;
    public int frame;
    public float deltaTime, addSpeedRemainTime, useTime, nextCheckTime;
    public bool isLoaded;
    public int modelIndex = -1;
    public bool isNormalState;

    public override void Reset()
    {
        (entityId, isStart, frame, deltaTime, addSpeedRemainTime) = (0, false, 0, 0, 0);
        (useTime, nextCheckTime, isLoaded, modelIndex, isNormalState) = (0, 0, false, -1, false);
    }
}
