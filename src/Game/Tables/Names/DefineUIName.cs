/*
 * Maps each window to the path of its prefab. All entries are constants except the main window,
 * whose path depends on a setting and is worked out at each read.
 */
using Framework;

namespace Game;

/// <summary>Asset paths of the windows.</summary>
public static class DefineUIName
{
    /// <summary>
    /// Gives the debug window only when a config exists and its debugAIInfo is on; a null config
    /// fails the pattern and leads to "ui_main.prefab". As the answer can change when the setting
    /// does, keep the path you opened with if you need it again later.
    /// </summary>
    public static string UI_GAME_MAIN => Setting.config is { debugAIInfo: true } ? "data/ui/ui_game_main.prefab" : "data/ui/ui_main.prefab";

    public const string UI_BATTLE_CONTROL = "data/ui/ui_battle_control.prefab";
    /// <summary>
    /// File names sometimes differ from the constants, as with "ui_hp_bars" here or "ui_select_car"
    /// for UI_CAR_SELECT, so search by path as well as by name.
    /// </summary>
    public const string UI_HP_BAR = "data/ui/ui_hp_bars.prefab";
    public const string UI_SETTING = "data/ui/ui_setting.prefab";
    public const string UI_LOADING_BOOT = "data/ui/ui_loading_boot.prefab";
    public const string UI_LOADING_BATTLE = "data/ui/ui_loading_battle.prefab";
    public const string UI_GAME_NOTICE = "data/ui/ui_game_notice.prefab";
    public const string UI_GAME_TOP = "data/ui/ui_game_top.prefab";
    public const string UI_CAR_SELECT = "data/ui/ui_select_car.prefab";
    public const string UI_MODE_SELECT = "data/ui/ui_select_mode.prefab";
    public const string UI_GM = "data/ui/ui_gm.prefab";
    public const string UI_GAME_OVER = "data/ui/ui_game_over.prefab";
    public const string UI_GAME_MERGE = "data/ui/ui_game_merge.prefab";
    /// <summary>
    /// Not the same window as UI_PLAYER_INFO below, which has a prefab of its own.
    /// </summary>
    public const string UI_GAME_PLAYER_INFO = "data/ui/ui_game_player_info.prefab";
    public const string UI_GAME_PLAYER_LOCK = "data/ui/ui_game_player_lock.prefab";
    public const string UI_GAME_PLAYER_LEVELUP = "data/ui/ui_game_player_levelup.prefab";
    public const string UI_GAME_PLAYER_NOTE = "data/ui/ui_game_player_note.prefab";
    public const string UI_GAME_BOX_CAVE = "data/ui/ui_game_box_cave.prefab";
    public const string UI_GAME_FIX = "data/ui/ui_game_car_fix.prefab";
    public const string UI_GAME_CAR_INFO = "data/ui/ui_game_car_info.prefab";
    public const string UI_GAME_CAR_LOCK = "data/ui/ui_game_car_lock.prefab";
    public const string UI_GAME_CAR_LEVELUP = "data/ui/ui_game_car_levelup.prefab";
    public const string UI_GAME_CAR_TRIAL = "data/ui/ui_game_car_trial.prefab";
    public const string UI_GAME_LEVEL_ROAD = "data/ui/ui_game_level_road.prefab";
    public const string UI_GUIDE = "data/ui/ui_guide.prefab";
    public const string UI_GAME_GACHA = "data/ui/ui_game_gacha.prefab";
    public const string UI_GAME_BOXREWARDS = "data/ui/ui_game_boxrewards.prefab";
    public const string UI_PLAYER_INFO = "data/ui/ui_player_info.prefab";
    public const string UI_CONFIRM = "data/ui/ui_confirm.prefab";
    public const string UI_GET_KEY = "data/ui/ui_get_key.prefab";
    public const string UI_LOGIN_PRIZE = "data/ui/ui_login_prize.prefab";
}
