/*
 * Passes duck state changes to one listener: OnEnter stores it, replacing any earlier one, and
 * StartLottery tells it of Idle turning into Lottery.
 */
namespace Game;

public enum EDuckState { None, Enter, Idle, Lottery, Fixed }

/// <summary>The duck master and his lottery.</summary>
public sealed partial class DuckSystemEntity : HomeRoom
{
    Action<EDuckState, EDuckState>? onStateChange;

    public void OnEnter(Action<EDuckState, EDuckState>? onStateChange) => this.onStateChange = onStateChange;
    public void StartLottery() => onStateChange?.Invoke(EDuckState.Idle, EDuckState.Lottery);
    public void SetAnimSpeed(float speed) { }
}
