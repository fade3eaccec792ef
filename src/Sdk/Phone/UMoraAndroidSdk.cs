/*
 * Sends the game's counts to the phone's analytics object, which InitSdk fetches; before that, or
 * when the phone doesn't know the class, the calls do nothing.
 */
namespace SDK;

/// <summary>Counts by way of the phone's own analytics.</summary>
public sealed class UMoraAndroidSdk : IAnalyticsSDK
{
    INativeObject? manager;

    public void InitSdk()
    {
        manager = Phone.GetInstance("com.brisklowapplication.UMoraManager");
        // A missing activity doesn't stop this: it goes out as one null argument.
        manager?.Call("Init", Phone.Activity);
    }

    public void SetEnableDebug(bool enable) => manager?.Call("SetEnableDebugLog", enable);
    public void SendEvent(string eventId) => manager?.Call("SendCount", eventId);
    public void SendEvent(string eventId, string data) => manager?.Call("SendEvent", eventId, data);
    public void SendEvent(string eventId, string[] keys, string[] values) => manager?.Call("SendMap", eventId, keys, values);
    public void SendPageEvent(string pageName, int eventId) => manager?.Call("SendPageEvent", pageName, eventId);
}
