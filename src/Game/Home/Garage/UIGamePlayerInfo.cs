/*
 * Fills the soldier windows from the player's own soldier, which may be null, and the
 * configuration row of its type. OnShow leads to InitPlayerInfo, which handles level and bars
 * first, then name, description and model; subclasses override parts of both steps. In the
 * level-up window, filling the bars is also what raises attributes at low levels, and the
 * description chosen afterwards depends on the room left. The model arrives through a callback,
 * and its picture stays disabled until then.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Shows one soldier type: its model, name, level and description.</summary>
public abstract class UIGamePlayerBase : DetailWindow
{
    /// <summary>Of the model, far in front of its camera: the higher its picture, the farther.</summary>
    const float Size = 12.5f, Distance = 0.036f;
    /// <summary>A picture without a frame has room for pets that fly above their owners.</summary>
    static readonly Vector2 unframed = new(1000, 784);

    UI3DEffect? playerModel;
    RawImage? playerRawImage;

    /// <param name="window">The soldier's details, his level-up, or what a locked one asks for: three windows of this class.</param>
    public static void Open(string window, int playerId) => Show(window, UIParam.Require("playerId", playerId));
    public static void ShowNew(int playerId, Action closed) =>
        Show(DefineUIName.UI_GAME_PLAYER_INFO, UIParam.Require("callback", closed, "playerId", playerId, "isNew", true));

    protected override void AwakeImpl()
    {
        base.AwakeImpl();
        playerModel = Find<UI3DEffect>("panel_info/raw_player");
        playerRawImage = Find<RawImage>("panel_info/raw_player");
    }

    public override void OnShow()
    {
        if (TryGetParam("playerId", out int playerId))
        {
            TryGetParam("isNew", out bool isNew);
            InitPlayerInfo(playerId, isNew);
        }
        base.OnShow();
    }

    public void InitPlayerInfo(int playerId, bool isNew)
    {
        var info = Data.GetPlayer(playerId);
        InitPlayerInstanceInfo(info);
        InitPlayerConfigInfo(playerId, info, isNew);
    }

    protected virtual void InitPlayerInstanceInfo(PlayerInfo? info) => SetText("panel_info/panel_level/txt_level", (info?.level ?? 1).ToString());

    void InitPlayerConfigInfo(int playerId, PlayerInfo? info, bool isNew)
    {
        Util.SetBehaviourEnable(playerRawImage, false);
        // Resized before the model loads, because the callback derives the model's distance from
        // the picture's height.
        if (isNew && playerRawImage != null) playerRawImage.Rect.Size = unframed;
        if (Tables.soldierConfig.GetItem(playerId) is not { } row)
        {
            CLogger.Log(ELoggerLevel.Error, "UIGamePlayerBase:InitPlayerConfigInfo the player config is not exists!!! player id = {0}", playerId);
            return;
        }
        ShowName(LanguageConfig.GetValue(row.name), row.nameColor, isNew ? OnCloseClicked : null);
        Util.SetColor(Object, "panel_info/bg_top", row.bgColor);
        InitPlayerDesc(row, info);
        var soldier = new ShowMergePlayerEntity(row);
        LoadModel<ShowPlayerRenderObject>(soldier, _ =>
        {
            soldier.ForcePlayAnim("show_2", true);
            if (soldier.RenderObject is not { } view || playerModel == null || playerRawImage == null) return;
            // At the unframed height of 784 the third coordinate is 0.036 × 784 = 28.224. The
            // false goes with the cached load, true below, just as ShowCar passes !cache.
            playerModel.SetRenderObject(view.Object, new(1.2f, -6.6f, Distance * playerRawImage.Rect.Height), false);
            (view.Object.LocalRotation, view.Object.LocalScale) = (MathExtra.Euler(0, 160, 0), new(Size));
            Util.SetBehaviourEnable(playerRawImage, true);
        }, true, EEntityType.Player);
    }

    protected virtual void InitPlayerDesc(SoldierConfigItem row, PlayerInfo? info) =>
        SetText("panel_info/txt_desc", info?.level >= GlobalConfig.PlayerMaxLevel ? AllAtTop : row.desc);
}

/// <summary>With bars for what the soldier is good at, and tips for his skill.</summary>
public class UIGamePlayerInfo : UIGamePlayerBase
{
    protected SceneObject? panelAttrs, panelEmpty;
    protected AttributeList? attributes;
    SkillTips? tips;

    public override string UIName => DefineUIName.UI_GAME_PLAYER_INFO;

    protected override void AwakeImpl()
    {
        base.AwakeImpl();
        panelAttrs = Find("panel_info/list_attrs");
        panelEmpty = Find("panel_info/panel_empty");
        tips = new SkillTips(Object, panelAttrs);
    }

    /// <summary>
    /// Serves the window and also CanGrow, which passes null for the list because it asks for the
    /// room left and fills no rows.
    /// </summary>
    static AttributeList AttributesOf(PlayerInfo soldier, SceneObject? list) =>
        new(list, soldier, level => Tables.soldierShowLevelConfig.Of(soldier.Id, level), GlobalConfig.PlayerMaxLevel);

    public static bool CanGrow(PlayerInfo soldier) => AttributesOf(soldier, null).LeftToGrow > 0;

    /// <summary>
    /// Without a soldier the bars are hidden and the level counts as 1 for the tips. When tips are
    /// offered, panel_empty is hidden.
    /// </summary>
    protected override void InitPlayerInstanceInfo(PlayerInfo? info)
    {
        base.InitPlayerInstanceInfo(info);
        Util.SetActive(panelAttrs, info != null);
        if (info != null)
        {
            // Stored before Fill is called, since the level-up window's HandleExtraAttr uses the
            // field during the filling.
            attributes = AttributesOf(info, panelAttrs);
            attributes.Fill((row, index) => HandleExtraAttr(row, info, index));
            tips!.SetText(Tables.soldierConfig.GetItem(info.Id)?.skillTips ?? 0);
        }
        bool hasTips = (info?.level ?? 1) >= GlobalConfig.PlayerShowTipsLevel;
        Util.SetActive(panelEmpty, !hasTips);
        tips!.Offer(hasTips);
    }

    protected virtual void HandleExtraAttr(SceneObject row, PlayerInfo info, int index) => Util.SetActive(row, "btn_add", false);
}

/// <summary>Where a soldier's attributes grow: by themselves at first, later one of the player's choice.</summary>
public sealed class UIGamePlayerLevelUp : UIGamePlayerInfo
{
    /// <summary>
    /// Both begin true and are lowered in HandleExtraAttr: full when a row had room, showClose when
    /// a choice is waiting. They are read once the base call has filled the rows.
    /// </summary>
    bool full = true, showClose = true;

    public override string UIName => DefineUIName.UI_GAME_PLAYER_LEVELUP;

    /// <param name="isTop">His level stays as it is, but he may still grow.</param>
    public static void Open(int playerId, bool isTop) =>
        Show(DefineUIName.UI_GAME_PLAYER_LEVELUP, UIParam.Require("playerId", playerId, "isTop", isTop));

    public override void OnShow()
    {
        base.OnShow();
        Global.PlayAudio(Fanfare, false, null);
    }

    protected override void InitPlayerInstanceInfo(PlayerInfo? info)
    {
        base.InitPlayerInstanceInfo(info);
        if (info == null) return;
        Global.SDKManager.SendEvent("upgrade_role", new() { ["role_id"] = info.Id, ["role_level"] = info.level });
        SetActive("btn_close", showClose);
        if (full) info.remainSkillPoint = 0;
        Data.SaveSoon();
    }

    protected override void HandleExtraAttr(SceneObject row, PlayerInfo info, int index)
    {
        // Up to PlayerAutoIncreaseLevel the attribute grows by 1 right here, while the bars are
        // being filled; above it the row waits for a click. Room is read first, so an attribute
        // that takes its last step now still makes full false.
        bool canGrow = attributes!.CanGrow(index), chooses = info.level > GlobalConfig.PlayerAutoIncreaseLevel;
        Util.SetActive(row, "btn_add", canGrow && chooses);
        if (canGrow) full = false;
        if (!chooses)
        {
            HandleAttrLevelUp(row, info, index, 1);
            return;
        }
        if (canGrow) showClose = false;
        // A click is worth 4 in one attribute and ends the choosing: OnLevelUpFinish disables the
        // add buttons and brings the close button back.
        OnClick(row, "btn_add", () =>
        {
            HandleAttrLevelUp(row, info, index, ByChoice);
            Global.SDKManager.SendEvent("upgrade_role_attribute",
                new() { ["role_id"] = info.Id, ["attribute_id"] = index, ["attribute_level"] = attributes.LevelOf(index) });
            Global.SDKManager.SendEvent("PLAYER_BUPGRADE_PROP", $"{info.Id}_{index}");
            OnLevelUpFinish(info);
        });
    }

    /// <summary>
    /// UseSkillPoint is called per raise: once for the player's choice, but once per row when
    /// attributes grow by themselves. The easier matches are set, not added, so they stay at 3
    /// however many rows rise.
    /// </summary>
    void HandleAttrLevelUp(SceneObject row, PlayerInfo info, int index, int by)
    {
        Data.LevelUpplayertimes = EasierMatches;
        attributes!.Raise(row, index, by);
        info.UseSkillPoint();
    }

    void OnLevelUpFinish(PlayerInfo info)
    {
        // The room is asked for after the raise, so a choice that uses up the last of it shows
        // AllAtTop.
        ShowChoice(LanguageConfig.GetValue(attributes!.LeftToGrow == 0 ? AllAtTop : Tables.soldierConfig.GetItem(info.Id)?.desc ?? 0));
        Data.OnPlayerLevelUpClick();
        foreach (var row in panelAttrs!.Children) Util.SetButtonEnable(Find<Button>(row, "btn_add"), false);
        SetActive("btn_close", true);
    }

    protected override void InitPlayerDesc(SoldierConfigItem row, PlayerInfo? info)
    {
        // Relies on the bars having been filled; without them it is 0. For a soldier who chooses,
        // 5 left brings the prompt, 1 to 4 text 20057, as that is no more than one choice is
        // worth, and 0 AllAtTop.
        int left = attributes?.LeftToGrow ?? 0;
        if (info == null || info.level <= GlobalConfig.PlayerAutoIncreaseLevel) ShowChoice(LanguageConfig.GetValue(row.desc));
        else if (left > ByChoice)
            ShowChoice("", LanguageConfig.GetValue(20071), StringHelper.Format(LanguageConfig.GetValue(20072), GlobalConfig.PlayerMaxLevel));
        else ShowChoice(LanguageConfig.GetValue(left > 0 ? 20057 : AllAtTop));
        // Replaces the name that ShowName has just written, unless isTop was given as true: a
        // soldier who grows at an unchanged level keeps his name there.
        if (!TryGetParam("isTop", out bool isTop) || !isTop) Util.SetTextWithColor(Object, "txt_name", LanguageConfig.GetValue(20073), Praise);
    }
}

/// <summary>A soldier type that the player does not own yet, and how to get it.</summary>
public sealed class UIGamePlayerLock : UIGamePlayerBase
{
    public override string UIName => DefineUIName.UI_GAME_PLAYER_LOCK;

    protected override void InitPlayerDesc(SoldierConfigItem row, PlayerInfo? info)
    {
        base.InitPlayerDesc(row, info);
        SetText("panel_info/txt_unlock_desc", StringHelper.Format(LanguageConfig.GetValue(20028), row.unlockCondition));
        // Comes after the base method, which writes the ordinary description into the same label.
        SetText("panel_info/txt_desc", 20097);
    }
}
