using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>For developers: takes the main window's place and starts a match with typed values.</summary>
public sealed class UIGameStart : UIWindow
{
    TextField? InputField_car, InputField_aiLevel, InputField_addPId, InputField_cupNum, place;

    static BattleManager Battle => Global.BattleManager;

    protected override void AwakeImpl()
    {
        InputField_car = Field("InputField_car", Battle.UserId);
        InputField_aiLevel = Field("InputField_aiLevel", Battle.AILevel);
        InputField_addPId = Field("InputField_addPId", Battle.AddPIndex);
        InputField_cupNum = Field("InputField_cupNum", Battle.CupNum);
        place = Field("InputField_rank", 1);
        OnClick("btn_start", StartBattle);
        OnClick("btn_merge", () => Open(EBattleState.Merge, DefineUIName.UI_GAME_MERGE));
        OnClick("btn_level_up", () => Open(EBattleState.CarFix, DefineUIName.UI_GAME_FIX));
        OnClick("btn_box_cave", () => Open(EBattleState.BoxCave, null));
        OnClick("GameOverTest", () => Show(DefineUIName.UI_GAME_OVER, UIParam.Require("rank", Math.Max(1, Typed(place, 1)))));
    }

    TextField? Field(string name, int value)
    {
        var field = Find<TextField>(name);
        if (field != null) field.Content = value.ToString();
        return field;
    }

    /// <summary>What is no whole number changes nothing.</summary>
    static int Typed(TextField? field, int otherwise) => int.TryParse(field?.Content, out int value) ? value : otherwise;

    protected override void StartImpl()
    {
        if (Setting.config.enableGM) return;
        Util.SetActive(InputField_car?.Object, false);
        Draw(InputField_car, Tables.carConfig.dataLst);
        Draw(InputField_aiLevel, Tables.aiLevelConfig.dataLst);

        static void Draw<T>(TextField? field, List<T> rows) where T : ConfigItem
        {
            if (field != null && rows.Count > 0) field.Content = rows[GameRandom.Range(0, rows.Count)].id.ToString();
        }
    }

    static void HideThis() => Hide(DefineUIName.UI_GAME_MAIN);

    static void Open(EBattleState mode, string? window)
    {
        HideThis();
        Battle.ChangeState(mode, (_, _) => { if (window != null) Show(window); }); // before the room is there, it would stay empty
    }

    internal void ReadFields()
    {
        int lowestLevel = Tables.cupRankCofnig.GetRankConfigItem(false, -1)?.basicAILevel ?? 0;
        Battle.UserId = Math.Clamp(Typed(InputField_car, Battle.UserId), 0, Tables.carConfig.dataLst.Count + 1);
        Battle.AILevel = Math.Max(lowestLevel, Math.Min(Typed(InputField_aiLevel, Battle.AILevel), Tables.aiLevelConfig.dataLst.Count + 1));
        Log.Info("uigamestart" + Battle.AILevel);
        if (Tables.soldierConfig.dataLst is { Count: > 0 } soldiers)
            Battle.AddPIndex = soldiers[Math.Clamp(Typed(InputField_addPId, 0), 0, soldiers.Count - 1)].id;
        Battle.CupNum = Typed(InputField_cupNum, Battle.CupNum);
    }

    void StartBattle()
    {
        ReadFields();
        HideThis();
        Hide(DefineUIName.UI_GAME_TOP);
        Battle.ChangeState(EBattleState.Battle, null);
    }
}
