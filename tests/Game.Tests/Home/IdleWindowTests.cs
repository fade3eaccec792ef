/*
 * Opens one listed window after a finished tutorial and counts the bytes that its idle frames
 * allocate on the current thread, failing when more than a few of them take memory.
 */
using Engine;
using Framework;

namespace Game.Tests.Home;

public class IdleWindowTests : WindowTest
{
    [Theory]
    [InlineData(DefineUIName.UI_BATTLE_CONTROL)]
    [InlineData(DefineUIName.UI_HP_BAR)]
    [InlineData(DefineUIName.UI_PLAYER_INFO)]
    [InlineData(DefineUIName.UI_GAME_OVER, "rank", 1)]
    [InlineData(DefineUIName.UI_GAME_LEVEL_ROAD)]
    [InlineData(DefineUIName.UI_GET_KEY, "keyId", 3001)]
    [InlineData(DefineUIName.UI_GAME_TOP, "type", 1)]
    [InlineData(DefineUIName.UI_GUIDE)]
    [InlineData(DefineUIName.UI_SETTING)]
    [InlineData("data/ui/ui_main.prefab")]
    [InlineData("data/ui/ui_select_car.prefab")]
    [InlineData("data/ui/ui_game_merge.prefab")]
    [InlineData("data/ui/ui_game_car_fix.prefab")]
    [InlineData("data/ui/ui_game_box_cave.prefab")]
    [InlineData("data/ui/ui_game_car_info.prefab", "carId", 2)]
    [InlineData("data/ui/ui_game_player_info.prefab", "playerId", 1)]
    public void AWindowThatOnlyWaitsTakesNoMemory(string window, params object[] param)
    {
        StartHome(() =>
        {
            DoAllGuides();
            Player.BattleTotalNum = 10;
        });
        Open<UIBaseWindow>(window, param);
        // Runs first so that what the window allocates while it opens stays out of the count.
        Pass(6);
        List<long> steps = [];
        for (int i = 0; i < 120; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Runtime.Step();
            steps.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }
        // Allocations cannot be negative, so after sorting a zero at index 100 proves that at
        // least 101 of the 120 steps took nothing and at most 19 did.
        steps.Sort();
        // Once in a while something may begin: a sound, a second that is counted down.
        Assert.True(steps[100] == 0, $"{string.Join(' ', steps[80..])}");
    }
}
