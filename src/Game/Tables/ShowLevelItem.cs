namespace Game;

/// <summary>A row of the soldiers' or the cars' table of shown attributes: one entry an attribute in each list.</summary>
public abstract class ShowLevelItem : ConfigItem
{
    // id: soldier id × 1000 + show level
    public List<int> attrIndexes = []; // listed show attributes in order (EShowPlayerAttribute)
    public List<float> values = []; // displayed value per listed attribute at this level
    public List<float> maxValues = []; // full-bar value, from level-1 row; missing = 1
    public List<List<int>> playerIndexMap = []; // per attribute: soldier attributes that rise with it
    public List<List<int>> petIndexMap = []; // per attribute: pet attributes that rise with it
    public List<List<int>> playerSkillMap = []; // per attribute: soldier skill indexes that rise; negative skipped
    public List<List<int>> petSkillMap = []; // per attribute: pet skill indexes that rise; negative skipped
    [Link<LanguageConfig>] public List<int> languageIds = []; // attribute names
    public List<string> units = []; // unit text written after each value

    protected override void Columns(IColumns c)
    {
        c.Add(ref attrIndexes); c.Add(ref values); c.Add(ref maxValues); c.Add(ref playerIndexMap); c.Add(ref petIndexMap);
        c.Add(ref playerSkillMap); c.Add(ref petSkillMap); c.Add(ref languageIds); c.Add(ref units);
    }
}
