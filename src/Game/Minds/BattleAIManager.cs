using Framework;

namespace Game;

public enum EBattlePhase { Normal, Hunt, Killing, Freeze, Avoid }

/// <summary>What all computer-driven cars of a match share: its phase, and how often they may still attack the player.</summary>
public sealed class BattleAIManager : IManager
{
    const int NoLimit = 99;

    float _huntDelay, _resetAttackCountDelay;
    AiLevelConfigItem? _config;

    public bool IsInitialized { get; private set; }
    public EBattlePhase BattlePhase { get; private set; }
    public int AttackCount;

    public bool CanRecover => _config is { autoRecover: true };
    public bool IsGetPeopleOn => _config is { getPlayer: true };
    public bool IsAddPeopleOn => _config is { addPlayer: true };
    public bool IsSwapPeopleOn => _config is { swapPlayer: true };
    public bool IsOpenKill => _config is { killTarget: true };
    public float HuntDistance => _config?.huntDistance ?? NoLimit;

    public void Initialize() => IsInitialized = true;
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }

    public void SetAiConfigLevel(AiLevelConfigItem? config)
    {
        _config = config;
        (AttackCount, _resetAttackCountDelay) = config == null ? (NoLimit, NoLimit) : (config.attackTotal, config.attackResetDelay);
    }

    public void Update(BattleEntity battleEntity)
    {
        if (_config == null) return;
        if (!battleEntity.runtime.isRunLogic)
        {
            battleEntity.FreezeMove();
            return;
        }
        if (Global.BattleGuideManager is { CurGuideType: EBattleGuideType.Escape })
        {
            BattlePhase = EBattlePhase.Avoid;
            return;
        }
        float dt = battleEntity.runtime.deltaTime;
        if (_huntDelay > 0 && BattlePhase == EBattlePhase.Hunt) _huntDelay -= dt;
        else BattlePhase = EBattlePhase.Normal;
        if (_resetAttackCountDelay > 0 && (_resetAttackCountDelay -= dt) <= 0)
            (AttackCount, _resetAttackCountDelay) = (_config.attackTotal, _config.attackResetDelay);

        int alive = 0;
        float strongest = 0;
        foreach (var car in battleEntity.totalCarLst)
        {
            if (car.IsDead) continue;
            alive++;
            if (!car.runtime.isUser) strongest = MathF.Max(strongest, car.GetPower() * car.GetAttribute(ECarAttribute.Hp));
        }
        if (BattlePhase != EBattlePhase.Hunt && BattleEntity.Self is { } self
            && (self.GetPower() * self.GetAttribute(ECarAttribute.Hp) > strongest || self.HpPercent > _config.huntHpRight || self.HpPercent < _config.huntHpLeft))
            (BattlePhase, _huntDelay) = (EBattlePhase.Hunt, _config.huntTime);
        if (alive / (float)battleEntity.map.remainSliceCount < _config.killingPercent) BattlePhase = EBattlePhase.Killing;
    }
}
