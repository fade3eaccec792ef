/*
 * Draws and raises the attributes of a soldier type or car through one interface, so the same list
 * serves both. Fill lays out the rows from the level tables, with a fixed bar for the first level
 * and a second one for growth. Raise changes the owner's levels and then redraws the row through
 * OnAttrLevelUp. The tables for the first and the highest level are read once, when the list is
 * made.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>What an owned soldier type or car is good at; each point has levels of its own.</summary>
public interface IAttributeLevels
{
    int GetShowAttrLevel(int attrIndex);
    void RaiseShow(int attrIndex, int by);
    void RaiseFight(int attrIndex, int by);
    void RaisePet(int attrIndex, int by);
    void RaiseSkill(int index, int by);
    void RaisePetSkill(int index, int by);
}

partial class PlayerInfo : IAttributeLevels
{
    /// <summary>
    /// The interface members are explicit, so they are reached only through IAttributeLevels.
    /// GetShowAttrLevel is not forwarded, because the class's own public method already fits.
    /// </summary>
    void IAttributeLevels.RaiseShow(int attrIndex, int by) => IncreasePlayerShowAttrLevel(attrIndex, by);
    void IAttributeLevels.RaiseFight(int attrIndex, int by) => IncreasePlayerFightAttrLevel(attrIndex, by);
    void IAttributeLevels.RaisePet(int attrIndex, int by) => IncreasePetFightAttrLevel(attrIndex, by);
    void IAttributeLevels.RaiseSkill(int index, int by) => IncreasePlayerSkillLevel(index, by);
    void IAttributeLevels.RaisePetSkill(int index, int by) => IncreasePetSkillLevel(index, by);
}

partial class CarInfo : IAttributeLevels
{
    void IAttributeLevels.RaiseShow(int attrIndex, int by) => IncreaseCarShowAttrLevel(attrIndex, by);
    void IAttributeLevels.RaiseFight(int attrIndex, int by) => IncreaseCarFightAttrLevel(attrIndex, by);
    void IAttributeLevels.RaisePet(int attrIndex, int by) => IncreasePetFightAttrLevel(attrIndex, by);
    void IAttributeLevels.RaiseSkill(int index, int by) => IncreaseCarSkillLevel(index, by);
    void IAttributeLevels.RaisePetSkill(int index, int by) => IncreasePetSkillLevel(index, by);
}

/// <summary>One bar an attribute: what it is worth at first, what has been gained, and how far it can go.</summary>
public sealed class AttributeList(SceneObject? list, IAttributeLevels owner, Func<int, ShowLevelItem?> levels, int maxLevel)
{
    /// <summary>
    /// Limits each attribute's own level; the maxLevel of the tables is given separately.
    /// </summary>
    public const int Highest = 30;
    const float FullWidth = 600, Rim = 13, RoomForButtons = 240, GrowTime = 0.5f;
    const int GainText = 20074;

    /// <summary>
    /// If either is missing, Fill shows no rows. The row methods take both for granted, so they may
    /// be called only for rows that were shown.
    /// </summary>
    readonly ShowLevelItem? first = levels(1), top = levels(maxLevel);

    /// <param name="handleRow">For what a window adds to a row.</param>
    public void Fill(Action<SceneObject, int> handleRow)
    {
        if (list == null) return;
        // A row needs an attribute, a top value and a child object, so the shortest of the three
        // decides.
        int shown = first == null || top == null ? 0 : Math.Min(Math.Min(first.attrIndexes.Count, top.values.Count), list.ChildCount);
        bool hasButtons = false;
        for (int i = 0; i < list.ChildCount; i++)
        {
            var row = list.GetChild(i);
            row.SetActive(i < shown);
            if (i >= shown) continue;
            InitSingleAttribute(row, i);
            // Runs before the button is looked at, because the window's handler may switch it on
            // or off.
            handleRow(row, i);
            hasButtons |= row.Find("btn_add") is { ActiveSelf: true };
        }
        // With no button visible in any row the list moves 120 to the right, half the room the
        // buttons would take.
        if (list.GetComponent<UiRect>() is { } place) place.AnchoredPosition = place.AnchoredPosition with { X = hasButtons ? 0 : RoomForButtons / 2 };
    }

    public int LevelOf(int index) => owner.GetShowAttrLevel(first!.attrIndexes[index]);
    public bool CanGrow(int index) => LevelOf(index) < Highest;
    /// <summary>Levels that all attributes together can still rise.</summary>
    public int LeftToGrow => first == null ? 0 : Enumerable.Range(0, first.attrIndexes.Count).Sum(i => Math.Max(Highest - LevelOf(i), 0));

    /// <summary>
    /// Lists may be shorter than the index, and then the fallback is given. A negative index is not
    /// caught.
    /// </summary>
    static T? Entry<T>(List<T> of, int index, T? otherwise = default) => index < of.Count ? of[index] : otherwise;

    float Scale(int index)
    {
        // Width for one unit of value: a maximum of 200 gives 600 / 200 = 3. A maximum of zero
        // gives no bar instead of a division by zero.
        float most = Entry(first!.maxValues, index, 1);
        return most > 0 ? FullWidth / most : 0;
    }

    void InitSingleAttribute(SceneObject row, int index)
    {
        if (Util.FindChild<UiRect>(row, "panel_progress/progress_max") is { } track) track.Width = FullWidth;
        Util.SetText(row, "txt_name", LanguageConfig.GetValue(Entry(first!.languageIds, index)));
        if (index < first.values.Count) Util.SetText(row, "panel_values/txt_value", StringHelper.Format("{0}{1}", first.values[index], Unit(index)));
        SetBar(row, "progress_cur", Scale(index) * Entry(first.values, index));
        OnAttrLevelUp(row, index);
    }

    /// <summary>
    /// A unit of "*" is shown as none.
    /// </summary>
    string Unit(int index) => Entry(first!.units, index) is { } unit && unit != "*" ? unit : "";

    static void SetBar(SceneObject row, string name, float width, float growsAfter = -1)
    {
        // The bar is kept full and its width carries the value. The rim is taken off first: 600
        // becomes 587, and 10 becomes 0 rather than negative.
        if (Util.FindChild<UI9ScaleSlider>(row, "panel_progress/" + name) is not { } bar) return;
        (width, bar.progress) = (Math.Max(width - Rim, 0), 1);
        // A growing bar starts from its present width, so the old level must have been drawn
        // before.
        if (growsAfter < 0) bar.width = width;
        else Tween.Value(bar, bar.width, width, GrowTime, value => bar.width = value).Delay(growsAfter);
    }

    /// <summary>The part that grows with the attribute's level.</summary>
    /// <param name="growsAfter">Seconds until it is seen to grow; less than none: it stands at once.</param>
    public void OnAttrLevelUp(SceneObject row, int index, float growsAfter = -1)
    {
        float start = Entry(first!.values, index), end = top!.values[index];
        int level = LevelOf(index);
        // A straight line from first to top value: from 10 to 40 with maxLevel 11, level 6 gives
        // 10 + 30 * 5 / 10 = 25. Level 1 gives the first value, and the lower limit of 1 keeps a
        // maxLevel of 1 from dividing by zero.
        SetBar(row, "progress_add", Scale(index) * (start + (end - start) * (level - 1) / Math.Max(maxLevel - 1, 1)), growsAfter);
        string gain = "";
        // Level 1 has gained nothing and shows no text. Unlike the bar, the text takes the value
        // from the level's own table, rounded to two places: a gain of 2.346 reads 2.35.
        if (level > 1 && levels(level) is { } now && index < now.values.Count)
            gain = StringHelper.Format(LanguageConfig.GetValue(GainText), MathF.Round((now.values[index] - start) * 100, MidpointRounding.ToEven) / 100)
                + (Unit(index) == "%" ? "%" : ""); // longer units stand beside it already
        Util.SetText(row, "panel_values/txt_add_value", gain);
    }

    /// <summary>An attribute brings along everything that depends on it.</summary>
    public void Raise(SceneObject row, int index, int by)
    {
        by = Math.Min(by, Highest - LevelOf(index));
        // The rise has been cut to what is left: 5 more at level 28 become 2. At 30 nothing is
        // raised, but the row is still redrawn.
        if (by > 0)
        {
            owner.RaiseShow(first!.attrIndexes[index], by);
            Each(first.playerIndexMap, owner.RaiseFight);
            Each(first.petIndexMap, owner.RaisePet);
            Each(first.playerSkillMap, owner.RaiseSkill);
            Each(first.petSkillMap, owner.RaisePetSkill);
        }
        // Lower rows start later: 0.3 seconds for the first, 0.6 for the third.
        OnAttrLevelUp(row, index, growsAfter: 0.3f + 0.15f * index);

        void Each(List<List<int>> map, Action<int, int> raise)
        {
            // The map's list at this index names what depends on the attribute. A missing list
            // means nothing does, and negative entries are skipped. Each one rises by the same,
            // already limited amount.
            foreach (int i in Entry(map, index) ?? [])
                if (i >= 0) raise(i, by);
        }
    }
}
