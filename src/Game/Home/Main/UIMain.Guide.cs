/*
 * Decides which tutorial step the home screen shows. CheckGuideUI clears the old guide, lets
 * ChooseGuide pick a step from the saved flags, and then shows either a newly won soldier or car,
 * or that step. Choosing also sets boot and the start button through SetBoot, so it has an effect
 * even when no finger appears.
 */
using System.Numerics;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace Game;

// The tutorial at home: from what the player has done so far follows what the finger points at.
partial class UIMain
{
    const int BattlesForBoxes = 4;

    /// <summary>The player leaves the boot screen.</summary>
    public void OnLoadingComplete()
    {
        Global.SDKManager.SendEvent("login", []);
        // A lost save is told first; otherwise the guide starts only if the cup road has no reward
        // to show.
        if (Data.IsSaveLost) TellOfLostSave();
        else if (!NeedShowLevelRoad) CheckGuideUI();
    }

    /// <summary>The first lesson waits for the answer: it would keep touches away from the question.</summary>
    void TellOfLostSave() => Windows.ShowConfirm(new ConfirmParam
    {
        content = $"哎呀，存档坏了，\n只能从头再来，抱歉！\n旧存档没有删，就在这里：\n{Folders.User}",
        hideBlue = true, orangeConfirmCallback = CheckGuideUI, cancelCallback = CheckGuideUI,
    });

    static bool NeedShowLevelRoad => Data.GetGuideStatus(EGuideType.ThirdFight) && Data.HasRewardToTake;

    void SetBoot(bool ready)
    {
        boot = ready;
        Util.SetActive(go, ready);
    }

    public void CheckGuideUI()
    {
        HideGuide();
        // Also called back from other windows, by which time the main window may be closed.
        if (Windows.GetUIBaseWindow(DefineUIName.UI_GAME_MAIN) == null) return;
        if (Data.cars.Count <= 1) SetBoot(true);
        // Runs before the return below because it also sets the start button, which must be right
        // even while the finger has to wait.
        var place = ChooseGuide();
        if (isFlying || offline_panel is { ActiveSelf: true }) return; // after the rewards, not over them
        // One introduction for each call. Its window gets CheckGuideUI as callback, so the queue
        // empties one by one and the lesson follows the last.
        if (Data.ToIntroduce.TryDequeue(out var won))
        {
            if (won.rewardType == ERankRewardType.Car) UIGameCarInfo.ShowNew(won.rewardId, CheckGuideUI);
            else UIGamePlayerInfo.ShowNew(won.rewardId, CheckGuideUI);
        }
        else if (place != null) UIGuide.Open(place);
    }

    Action<UIGuide>? ChooseGuide()
    {
        // The order is the priority: the first condition that holds wins. Null, possible only
        // after the third fight, means that there is nothing left to teach here.
        if (!Data.GetGuideStatus(EGuideType.SecondFight))
        {
            SetBoot(true);
            return PointAtStartWithMask;
        }
        if (Data.cars.Count >= 2 && !Data.GetGuideStatus(EGuideType.StartUp))
        {
            SetBoot(false);
            return PointAt("Middle/StartGame", default);
        }
        if (carSelect is { ActiveSelf: true } && !Data.GetGuideStatus(EGuideType.ChooseCar)) return guide => guide.PointAt(carSelect, new(0, 1, 0));
        // Above it lies another button.
        if (!Data.GetGuideStatus(EGuideType.FirstCallPlayers) && Data.BattleTotalNum > BattlesForBoxes && Data.boxCount > 0)
            return PointAt("Box/Box", new(180, 0, 0));
        if (Data.GetGuideStatus(EGuideType.ThirdFight))
            return !Data.GetGuideStatus(EGuideType.EditNickname) && Data.cup > UISetting.CupsForName
                ? PointAt("Top/UserInfo/UserNamgBg", new(180, 0, 0)) : null;
        SetBoot(true);
        return PointAt("Middle/StartGame", new(0, 1, 0));
    }

    Action<UIGuide> PointAt(string path, Vector3 rotation) => guide => guide.PointAt(Find(path), rotation);

    void PointAtStartWithMask(UIGuide guide)
    {
        if (Find<Image>("Middle/StartGame") is not { } button) return;
        guide.SetMask(button, true, null);
        // Half the height lifts the finger from the middle of the button to its edge: 60 for a
        // height of 120.
        guide.SetFinger(new(0, button.Rect.Height / 2, 0), new(0, 1, 0), false);
    }
}
