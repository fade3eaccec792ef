namespace Game;

/// <summary>A row of the soldiers' or the cars' table of shown attributes: one entry an attribute in each list.</summary>
public abstract class ShowLevelItem : ConfigItem
{
    // id: that of the soldier or car × 1000 + level
    public List<int> attrIndexes = []; // what the windows list, in this order; the first level's row counts
    public List<float> values = []; // shown at this level
    public List<float> maxValues = []; // a full bar, from the first level's row; missing = 1
    public List<List<int>> playerIndexMap = []; // attributes of the soldier or car that rise with it
    public List<List<int>> petIndexMap = []; // those of the pet
    public List<List<int>> playerSkillMap = []; // skills that rise with it, by index; a negative one stands for none
    public List<List<int>> petSkillMap = []; // those of the pet
    [Link<LanguageConfig>] public List<int> languageIds = []; // names
    public List<string> units = []; // written after the value; "*" stands for none

    protected override void Columns(IColumns c)
    {
        c.Add(ref attrIndexes); c.Add(ref values); c.Add(ref maxValues); c.Add(ref playerIndexMap); c.Add(ref petIndexMap);
        c.Add(ref playerSkillMap); c.Add(ref petSkillMap); c.Add(ref languageIds); c.Add(ref units);
    }
}
