namespace Game;

public sealed class AbtestConfig(string path = "data/configs/abtestconfig.bytes") : Table<AbtestConfigItem>(path);

public sealed class AbtestConfigItem : ConfigItem
{
    // id: 1 box limit, 2 AI level, 3 box output, 4 interstitial ads
    [AtLeast(1)] public List<float> weights = []; // draw weights; entry i belongs to group i + 1
    public int influenceOldUser; // fixed group of old players; row 4: of everyone unless 0
    public int close; // 1: choose again at every start; non-0: weights for everyone

    protected override void Columns(IColumns c)
    {
        c.Add(ref weights); c.Add(ref influenceOldUser); c.Add(ref close);
    }
}
