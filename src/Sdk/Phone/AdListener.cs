/*
 * Carries an ad manager's reports into the game. A report arrives as a method name with loose
 * arguments; AdListenerCallback matches the two and calls the IAdSdk it was given. Ads stands
 * apart from that path: it holds one index and id and adds them to what it passes to its
 * IAdListener. AdErrorMsg turns an error into JSON.
 */
using System.Text.Json;

namespace SDK;

/// <summary>Hands an ad manager's reports on to the game.</summary>
public sealed class AdListenerCallback(string interfaceName, IAdSdk ads) : NativeListener(interfaceName)
{
    protected override void Hear(string method, object?[] arguments)
    {
        // Name, count and runtime types must all fit. A state sent as a long, or a null adId,
        // matches no case, and the report is dropped silently.
        switch (method, arguments)
        {
            case ("onStateModify", [int index, string adId, int state, string param]): ads.OnAdStateModify(index, adId, state, param); break;
            case ("onAdOption", [int index, string adId, int option]): ads.OnAdOption(index, adId, option); break;
            case ("onRewardVerify", [int index, string adId, bool verify, int amount, string rewardName]):
                ads.OnRewardVerify(index, adId, verify, amount, rewardName);
                break;
        }
    }
}

public interface IAdListener
{
    void OnAdStateModify(int index, string adId, int state);
    void OnAdOption(int index, string adId, int option);
    void OnRewardVerify(int index, string adId, bool verify, int amount, string rewardName);
}

/// <summary>One place for ads, with who listens to it.</summary>
public sealed class Ads(int index, string adId)
{
    IAdListener? callback;

    public int index { get; } = index;
    public string adId { get; } = adId;

    /// <summary>
    /// There is room for one listener: a second call replaces the first, and a report that comes
    /// before any call goes nowhere.
    /// </summary>
    public void SetListener(IAdListener listener) => callback = listener;
    public void OnStateModify(int state) => callback?.OnAdStateModify(index, adId, state);
    public void OnAdOption(int option) => callback?.OnAdOption(index, adId, option);
    public void OnVerifyReward(bool verify, int amount, string name) => callback?.OnRewardVerify(index, adId, verify, amount, name);
}

public sealed record AdErrorMsg(string errorCode, string errorMessage)
{
    public string ToJsonString() => JsonSerializer.Serialize(this);
}
