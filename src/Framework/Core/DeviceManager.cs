using Engine;
using SDK;

namespace Framework;

public sealed class DeviceInfo
{
    public string brand = "", model = "", platform = "", system_version = "";
}

/// <summary>Answers questions about the device and gives short haptic pulses, one at a time.</summary>
public sealed class DeviceManager : Component, IManager
{
    /// <summary>Seconds of rest between two pulses.</summary>
    const float Rest = 0.05f;

    bool isVibrating;
    float vibrateElapseTime, vibrateTime;
    DeviceInfo? _deviceInfo;

    public bool IsInitialized { get; private set; }
    /// <summary>A pulse of so many milliseconds and a strength of 1 to 3; on a desktop a game pad may listen.</summary>
    public static event Action<int, int>? Pulse;

    public string device_id => DeviceHelper.GetDeviceId();
    public string device_idfa => DeviceHelper.GetDeviceIDFAorIMEI();
    public string Brand => DeviceHelper.GetDeviceBrand();
    public string Model => "desktop";
    public string Platform => "Android";
    public string SystemVersion => DeviceHelper.GetSystemVersion();
    public DeviceInfo deviceInfo => _deviceInfo ??= new DeviceInfo { brand = Brand, model = Model, platform = Platform, system_version = SystemVersion };

    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    public void LightVibrate(float seconds) => Vibrate(seconds, 1);
    public void MediumVibrate(float seconds) => Vibrate(seconds, 2);
    public void HeavyVibrate(float seconds) => Vibrate(seconds, 3);

    void Vibrate(float seconds, int strength)
    {
        if (isVibrating) return;
        (vibrateElapseTime, isVibrating, vibrateTime) = (0, true, seconds + Rest);
        Pulse?.Invoke((int)(seconds * 1000), strength);
    }

    protected override void Updated()
    {
        if (!isVibrating) return;
        vibrateElapseTime += Clock.Delta;
        if (vibrateElapseTime >= vibrateTime) isVibrating = false;
    }
}
