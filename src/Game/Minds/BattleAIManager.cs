/*
 * Sets the common mood of the computer-driven cars once per Update. SetAiConfigLevel loads the
 * level's row and allowances, and without a row Update does nothing. Update then runs the hunt and
 * refill timers, surveys the living cars and picks BattlePhase. The order carries meaning: the
 * phase first falls back to Normal, Hunt may replace it, and Killing, tested last, overrides both.
 */
using Framework;

namespace Game;

public enum EBattlePhase { Normal, Hunt, Killing, Freeze, Avoid }

/// <summary>What all computer-driven cars of a match share: its phase, and how often they may still attack the player.</summary>
public sealed class BattleAIManager : IManager
{
    const int NoLimit = 99;

    float huntDelay, resetAttackCountDelay;
    AiLevelConfigItem? config;

    public bool IsInitialized { get; private set; }
    public EBattlePhase BattlePhase { get; private set; }
    public int AttackCount;

    public bool CanRecover => config is { autoRecover: true };
    public bool IsGetPeopleOn => config is { getPlayer: true };
    public bool IsAddPeopleOn => config is { addPlayer: true };
    public bool IsSwapPeopleOn => config is { swapPlayer: true };
    public bool IsOpenKill => config is { killTarget: true };
    public float HuntDistance => config?.huntDistance ?? NoLimit;

    public void Initialize() => IsInitialized = true;
    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }

    /// <summary>A match begins.</summary>
    public void SetAiConfigLevel(AiLevelConfigItem? config)
    {
        (this.config, BattlePhase) = (config, EBattlePhase.Normal); // nobody hunts him yet, whatever the last match ended with
        (AttackCount, resetAttackCountDelay) = config == null ? (NoLimit, NoLimit) : (config.attackTotal, config.attackResetDelay);
    }

    public void Update(BattleEntity battleEntity)
    {
        if (config == null) return;
        // A halted match returns before the timers, so the hunt and the refill wait keep their
        // remaining seconds.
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
        // Only an unexpired Hunt survives this step; Killing or Avoid from the last tick drops to
        // Normal and must be earned again below.
        if (huntDelay > 0 && BattlePhase == EBattlePhase.Hunt) huntDelay -= dt;
        else BattlePhase = EBattlePhase.Normal;
        // Refills the allowance when the wait runs out; with an attackResetDelay of 0 it is never
        // refilled.
        if (resetAttackCountDelay > 0 && (resetAttackCountDelay -= dt) <= 0)
            (AttackCount, resetAttackCountDelay) = (config.attackTotal, config.attackResetDelay);

        int alive = 0;
        float strongest = 0;
        foreach (var car in battleEntity.totalCarLst)
        {
            if (car.IsDead) continue;
            alive++;
            if (!car.runtime.isUser) strongest = MathF.Max(strongest, car.GetPower() * car.GetAttribute(ECarAttribute.Hp));
        }
        if (BattlePhase != EBattlePhase.Hunt && BattleEntity.Self is { } player && IsWorthHunting(player, strongest, config))
            (BattlePhase, huntDelay) = (EBattlePhase.Hunt, config.huntTime);
        // The player counts as alive too. With 3 cars on 10 slices and a killingPercent of 0.4,
        // 0.3 is below it and Killing begins; with no slices left the quotient is infinite or NaN
        // and the test fails.
        if (alive / (float)battleEntity.map.remainSliceCount < config.killingPercent) BattlePhase = EBattlePhase.Killing;
    }

    /// <summary>The player is ahead of everybody, hardly hurt, or nearly lost.</summary>
    static bool IsWorthHunting(CarEntity player, float strongest, AiLevelConfigItem level) =>
        player.GetPower() * player.GetAttribute(ECarAttribute.Hp) > strongest || player.HpPercent > level.huntHpRight || player.HpPercent < level.huntHpLeft;
}
