using Engine;
using Framework;
using Game.Tests.Data;
using SDK;

namespace Game.Tests.Sdk;

public class BreakTests : ProgressTest
{
    [Fact]
    public void OnlyBreaksThatPayUseUpTheDaysRewards()
    {
        Setting.config = new SettingConfig();
        Start();
        var sdk = Global.SDKManager = new SceneObject("sdk").AddComponent<SDKManager>();
        sdk.InitSdks(null, 0, "", null);
        int ended = 0;
        for (int i = 0; i < 20; i++) sdk.ShowFullScreenAd(AdsPosType.Pos1, "VIDEO_INSERT", (_, result) => ended += result == AdsPlayResult.AllDone ? 1 : 0, isforcePlayad: true, isFromBattle: false);
        Assert.Equal((20, 0), (ended, Data.DailyWatchAdsTimes));

        Setting.config.closeAd = true; // rewards come at once
        sdk.ShowRewardAd(AdsPosType.Pos0, "VIDEO_GACHA", null);
        Assert.Equal(1, Data.DailyWatchAdsTimes);
    }
}
