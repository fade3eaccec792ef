using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>
/// The cup road: rewards from the fewest cups at the bottom upwards, with a bar that has risen to the highest count ever held.
/// Receiving one receives all that are reached.
/// </summary>
public sealed class UIGameLevelRoad : UIGameLoadModelWindow
{
    const float RoadWidth = 928, BarWidth = 54, FillWidth = 34, ClimbTime = 1, PastTheLast = 50;
    const int RowsAhead = 18, Around = 6, ClimbSound = 3023, TakeAll = 10085;

    UiRect? rankInfo, rewardListLayout, roadScrollViewContent, rankBg, rankBgTexture;
    Image? progressBg, progress, rankIcon;
    Text? cupCount;
    SceneObject? singleRewardPrefab;
    /// <summary>Room below the first reward and above the last one; the window's file says how much.</summary>
    int Bottom, Top;
    float panelOffset = 150, rewardAnchor = 0.15f;

    readonly List<SingleRankReward> rewardList = [];
    /// <summary>Entries that the climb will reach, from the top down.</summary>
    readonly List<SingleRankReward> toReach = [];
    List<CupRewardConfigItem> rows = [];
    int currentCenterIndex;
    bool isLoading;
    /// <summary>He knows that no chest fits in, and is not told again.</summary>
    bool knowsBoxesAreFull;

    static CupRewardConfig Road => Tables.cupRewardConfig;
    static CupRankConfig Ranks => Tables.cupRankCofnig;

    float Spacing => rewardListLayout?.GetComponent<LinearLayout>()?.Spacing ?? 0;

    /// <param name="won">Cups of the last match: the road counts them up.</param>
    public static void Open(int won) => Show(DefineUIName.UI_GAME_LEVEL_ROAD, UIParam.Require("cup", won));

    protected override void AwakeImpl()
    {
        OnClick("main_panel/close_button", OnCloseClick);
        rows = ShownRows();
        Util.SetSpriteNativeSize(DefineAtlasName.ICON_UI_SUB, rankIcon, Ranks.GetHighestRankConfigItem(false, -1)?.rankIcon);
        DrawBands();
    }

    protected override void StartImpl()
    {
        // Who has reached all that is shown stands at its upper end.
        int next = rows.FindIndex(static row => row.cupCount > Data.historyHighestCup);
        InitReward(rows, next >= 0 ? next : Math.Max(0, rows.Count - 1));
        if (Data.HasRewardToTake) SetText("main_panel/close_button/text", TakeAll);
    }

    /// <summary>Everything up to the present reward, and some rows more. The last row of all is never shown.</summary>
    static List<CupRewardConfigItem> ShownRows()
    {
        var sorted = Road.GetSortList();
        int waiting = Data.GetOldestUnreceiveRewardId();
        var current = waiting != -1 ? Road.GetItem(waiting) : Road.GetNextRewardConfig(-1) ?? Road.GetLastRewardConfig(-1);
        int at = Math.Max(0, sorted.FindIndex(row => row == current));
        return sorted[..Math.Clamp(at + RowsAhead, 0, Math.Max(0, sorted.Count - 1))];
    }

    // ---- measures

    internal static float KindHeight(ERankRewardType kind) => kind switch
    {
        ERankRewardType.Gold or ERankRewardType.Diamond => 211.5f,
        ERankRewardType.Box => 355.5f,
        ERankRewardType.RankIcon => 588,
        ERankRewardType.Car => 441,
        ERankRewardType.Player => 676.2f,
        _ => 0,
    };

    float GetRewardHeight(CupRewardConfigItem row) => KindHeight(row.RewardType) is > 0 and var height ? height + Spacing : 0;

    /// <summary>How high the bar stands at a reward with none below it.</summary>
    float HeightAt(CupRewardConfigItem row) => Bottom + KindHeight(row.RewardType) * rewardAnchor;

    /// <summary>How high the bar stands for a number of cups.</summary>
    float CalculateHeight(int cups)
    {
        if (rows.Count == 0) return 0;
        if (Road.GetLastRewardConfig(cups) is not { } last) return cups / (float)rows[0].cupCount * HeightAt(rows[0]);
        int at = rows.IndexOf(last);
        if (at < 0) return Below(rows.Count) + (Road.GetNextRewardConfig(cups) == null ? PastTheLast : 0); // he is past all that is shown
        float height = Below(at) + HeightAt(last);
        return at < rows.Count - 1 ? height + Between(last, rows[at + 1], cups) : height;

        float Below(int count) => rows[..count].Sum(row => Spacing + KindHeight(row.RewardType));
    }

    /// <summary>The part of the way from the last reward to the next one.</summary>
    float Between(CupRewardConfigItem last, CupRewardConfigItem next, int cups)
    {
        float part = (cups - last.cupCount) / (float)Math.Max(1, next.cupCount - last.cupCount);
        return part * (Spacing + KindHeight(next.RewardType) * rewardAnchor + KindHeight(last.RewardType) * (1 - rewardAnchor));
    }

    /// <summary>Each rank has its colour behind the road; it changes where a rank is reached.</summary>
    void DrawBands()
    {
        float band = 0, total = 0;
        bool isFirst = true;
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            var row = rows[i];
            float height = GetRewardHeight(row);
            bool isBottom = i == 0;
            if (!isBottom && row.RewardType != ERankRewardType.RankIcon)
            {
                band += height;
                continue;
            }
            band += isBottom ? panelOffset + height - Spacing * rewardAnchor + Bottom : height * (1 - rewardAnchor);
            if (isFirst) band += panelOffset + Top;
            isFirst = false;
            var image = new SceneObject("band", rankBg?.Object).AddComponent<Image>();
            (image.Rect.Size, image.TakesTouches) = (new(RoadWidth, band), false);
            var rank = Ranks.GetConfigItemByRankId(isBottom ? 1 : row.rewardId);
            var color = Color.Parse(rank?.rankBgColor ?? "");
            (image.Color, image.BottomColor) = (Color.Lerp(color, Color.White, 0.3f), color);
            ScatterBadges(image.Rect, band, rank?.rankIcon);
            total += band;
            band = height * rewardAnchor;
        }
        if (rankBgTexture != null) rankBgTexture.Size = new(RoadWidth, total - Spacing);
        if (roadScrollViewContent != null) roadScrollViewContent.Size = new(RoadWidth, total - Spacing);
        if (progressBg != null) progressBg.Rect.Size = new(BarWidth, total - panelOffset);
    }

    /// <summary>Faint badges of the rank, to the left and to the right of its rewards.</summary>
    static void ScatterBadges(UiRect band, float height, string? icon)
    {
        const float distance = 560, size = 250;
        for (int i = 0; (i + 0.5f) * distance < height; i++)
        {
            var badge = new SceneObject("badge", band.Object).AddComponent<Image>();
            badge.Rect.Size = new(size);
            badge.Rect.AnchoredPosition = new(i % 2 == 0 ? 330 : -170, height / 2 - (i + 0.5f) * distance);
            (badge.TakesTouches, badge.KeepsAspect, badge.Color) = (false, true, Color.White.WithAlpha(0.22f));
            Util.SetSprite(DefineAtlasName.ICON_UI_SUB, badge, icon);
        }
    }

    // ---- building and climbing

    void InitReward(List<CupRewardConfigItem> rewards, int nextRewardIndex)
    {
        int highest = Data.historyHighestCup, start = highest;
        if (TryGetParam("cup", out int won)) start = Math.Max(0, highest - won);
        if (rewardListLayout?.GetComponent<LinearLayout>() is { } layout) layout.Padding = new(layout.Padding.X, layout.Padding.Y, Top, Bottom);
        isLoading = true;
        Run(CoLoadRewardList(rewards, start, nextRewardIndex, () =>
        {
            isLoading = false;
            if (start != highest) Climb(highest);
        }));
        float height = CalculateHeight(start);
        ScrollTo((rankInfo?.Height ?? 0) + height);
        if (progress != null) progress.Rect.Size = new(FillWidth, height);
        if (rankInfo != null) rankInfo.AnchoredPosition = new(rankInfo.AnchoredPosition.X, height + panelOffset);
        Util.SetText(cupCount, start);
    }

    /// <summary>Where the road has to lie for this height to be in the middle of the view.</summary>
    float ContentPlace(float height) => Math.Min(0, (roadScrollViewContent?.Parent?.Height ?? 0) / 2 - height);

    void ScrollTo(float height)
    {
        if (roadScrollViewContent != null) roadScrollViewContent.AnchoredPosition = new(roadScrollViewContent.AnchoredPosition.X, ContentPlace(height));
    }

    IEnumerator CoLoadRewardList(List<CupRewardConfigItem> rewards, int currentCupCount, int nextRewardIndex, Action comoleteCb)
    {
        int loaded = 0, wanted = 0;
        for (int i = rewards.Count - 1; i >= 0 && singleRewardPrefab != null && rewardListLayout != null; i--)
        {
            var row = rewards[i];
            bool loadsNow = Math.Abs(i - nextRewardIndex) <= Around;
            if (loadsNow) wanted++;
            var node = singleRewardPrefab.Copy(rewardListLayout.Object);
            node.Name = row.cupCount.ToString();
            node.SetActive(true);
            if (node.GetComponent<SingleRankReward>() is not { } entry) continue;
            entry.Init(row, i == nextRewardIndex, OnRewardReceive, currentCupCount, () => loaded++, loadsNow);
            if (row.cupCount > currentCupCount && row.cupCount <= Data.historyHighestCup) toReach.Add(entry);
            rewardList.Add(entry);
        }
        currentCenterIndex = rewardList.Count - 1 - nextRewardIndex;
        while (loaded < wanted) yield return null;
        comoleteCb();
    }

    void Climb(int highest)
    {
        float height = CalculateHeight(highest);
        int from = int.TryParse(cupCount?.Content, out int shown) ? shown : 0;
        rankInfo?.AnchoredMoveTo(new(rankInfo.AnchoredPosition.X, height + panelOffset), ClimbTime);
        roadScrollViewContent?.AnchoredMoveTo(new(roadScrollViewContent.AnchoredPosition.X, ContentPlace(height)), ClimbTime);
        ulong sound = Global.PlayAudio(ClimbSound, false, null);
        progress?.Rect.SizeTo(new(FillWidth, height), ClimbTime).OnComplete(() => Global.StopAudio(sound));
        Tween.Value(this, from, highest, ClimbTime, value =>
        {
            Util.SetText(cupCount, (int)value);
            // One at a time, so that each has its moment.
            if (toReach.FindLast(entry => entry.Cups <= (int)value) is not { } reached) return;
            toReach.Remove(reached);
            reached.Run(reached.RefreshRewardBg(reached.Cups, true));
        });
    }

    /// <summary>Only entries near the middle of the view keep their 3D models.</summary>
    void OnViewScroll(Vector2 position)
    {
        if (rewardListLayout == null || roadScrollViewContent == null || rewardList.Count == 0) return;
        int centre = 0;
        float least = float.MaxValue, view = (roadScrollViewContent.Parent?.Height ?? 0) / 2;
        // Entries stand in a column that is measured from its top.
        float column = rewardListLayout.Object.LocalPosition.Y + roadScrollViewContent.AnchoredPosition.Y;
        for (int i = 0; i < rewardList.Count; i++)
        {
            float distance = MathF.Abs(rewardList[i].Object.LocalPosition.Y + column - view);
            if (distance < least) (least, centre) = (distance, i);
        }
        if (centre == currentCenterIndex) return;
        currentCenterIndex = centre;
        for (int i = 0; i < rewardList.Count; i++)
        {
            if (Math.Abs(i - centre) <= Around) rewardList[i].ShowModel();
            else rewardList[i].HideModel();
        }
    }

    // ---- receiving

    void OnCloseClick()
    {
        if (isLoading) return;
        OnRewardReceive(playAnim: true, isPutOff: false);
    }

    static void Hide() => Hide(DefineUIName.UI_GAME_LEVEL_ROAD);

    /// <summary>A <see cref="SingleRankReward.Receive"/>.</summary>
    void OnRewardReceive(bool playAnim, bool isPutOff)
    {
        if (isPutOff)
        {
            knowsBoxesAreFull = true;
            return;
        }
        var main = Global.UIManager.GetUIBaseWindow(DefineUIName.UI_GAME_MAIN) as UIMain;
        var reached = Data.GetAllUnreceiveReward();
        Hide();
        if (reached.Count == 0)
        {
            main?.CheckGuideUI();
            return;
        }
        List<GameReward> rewards = [];
        bool isBoxSkipped = false;
        foreach (int id in reached.Keys)
        {
            if (Road.GetItem(id) is not { } row) continue;
            var reward = Data.RewardOf(row);
            if (Data.OnReceiveRankReward(id, !playAnim)) rewards.Add(reward);
            else isBoxSkipped = true;
        }
        if (playAnim) main?.TakeFromRoad(rewards, isBoxSkipped && !knowsBoxesAreFull);
        if (!Data.GetGuideStatus(EGuideType.ClickLevelRoad))
        {
            UIGuide.Report(6);
            Data.SetGuideStatus(EGuideType.ClickLevelRoad, true);
        }
    }
}
