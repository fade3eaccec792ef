using Engine;
using Framework;

namespace Game;

// What the framework asks of the game.
partial class Global
{
    static readonly Dictionary<string, string> pageNames = new()
    {
        [DefineUIName.UI_GAME_MAIN] = "UIPanel1", ["data/ui/ui_game_merge.prefab"] = "UIPanel2", ["data/ui/ui_game_car_fix.prefab"] = "UIPanel3",
        ["data/ui/ui_game_box_cave.prefab"] = "UIPanel4", ["data/ui/ui_game_level_road.prefab"] = "UIPanel5", ["data/ui/ui_game_gacha.prefab"] = "UIPanel6",
        ["data/ui/ui_setting.prefab"] = "UIPanel7",
    };

    static void ServeFramework()
    {
        Host.UIManager = static () => UIManager;
        Host.HttpManager = static () => HttpManager;
        Host.EffectPath = static id => ConfigManager.effectConfig.GetItem(id)?.path;
        Host.OnWindow = SendPageEvent;
    }

    static void SendPageEvent(EUIOption option, string uiName)
    {
        if (!pageNames.TryGetValue(uiName, out string? page)) return;
        try { SDKManager?.SendPageEvent(page, option == EUIOption.Show ? 0 : 1); }
        catch (Exception e) { Log.Error(e.Message); }
    }
}
