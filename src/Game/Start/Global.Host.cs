/*
 * Connects the framework's Host to the game's managers and reports window events of the pages
 * listed in pageNames to SDKManager. ServeFramework runs from Global's static constructor.
 */
using Engine;
using Framework;

namespace Game;

// What the framework asks of the game.
partial class Global
{
    static readonly Dictionary<string, string> pageNames = new()
    {
        [DefineUIName.UI_GAME_MAIN] = "UIPanel1", [DefineUIName.UI_GAME_MERGE] = "UIPanel2", [DefineUIName.UI_GAME_FIX] = "UIPanel3",
        [DefineUIName.UI_GAME_BOX_CAVE] = "UIPanel4", [DefineUIName.UI_GAME_LEVEL_ROAD] = "UIPanel5", [DefineUIName.UI_GAME_GACHA] = "UIPanel6",
        [DefineUIName.UI_SETTING] = "UIPanel7",
    };

    static void ServeFramework()
    {
        // The lambda reads the property at each call, so the framework gets the current manager,
        // or null before start-up has made it.
        Host.UIManager = static () => UIManager;
        Host.HttpManager = static () => HttpManager;
        Host.EffectPath = static id => ConfigManager.effectConfig.GetItem(id)?.path;
        Host.OnWindow = SendPageEvent;
    }

    /// <summary>
    /// Show goes out as 0, any other option as 1.
    /// </summary>
    static void SendPageEvent(EUIOption option, string uiName)
    {
        if (!pageNames.TryGetValue(uiName, out string? page)) return;
        try { SDKManager?.SendPageEvent(page, option == EUIOption.Show ? 0 : 1); }
        catch (Exception e) { Log.Error(e.Message); }
    }
}
