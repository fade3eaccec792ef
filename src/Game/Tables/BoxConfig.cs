namespace Game;

public sealed class BoxConfig(string path = "data/configs/boxconfig.bytes") : Table<BoxConfigItem>(path);

public sealed class BoxConfigItem : ConfigItem
{
    // id: box id
    [Link<LanguageConfig>] public int name; // name text
    public int level; // box level; offline box replaced only by higher level
    public int carPieceCount; // car-piece rewards handed out; ≤ 0 none
    public int carPieceMin; // pieces per car reward [min,max)
    public int carPieceMax; // upper bound, excluded
    public int playerPieceCount; // soldier-piece rewards handed out
    public int playerPieceMin; // pieces per soldier reward [min,max)
    public int playerPieceMax; // upper bound, excluded
    public int otherCount; // extra draws: a key, else one piece reward
    public int otherMin; // pieces of extra draw [min,max)
    public int otherMax; // upper bound, excluded
    public int goldMin; // gold [min,max) plus cup-rank bonus
    public int goldMax; // upper bound, excluded
    public int diamondMin; // diamonds [min,max)
    public int diamondMax; // upper bound, excluded
    [Positive] public float time; // seconds of unlock countdown
    [Positive] public float digTime; // seconds of digging it out
    [Link<ModelConfig>] public int modelId; // box model and show controller

    protected override void Columns(IColumns c)
    {
        c.Add(ref name); c.Add(ref level); c.Add(ref carPieceCount); c.Add(ref carPieceMin); c.Add(ref carPieceMax);
        c.Add(ref playerPieceCount); c.Add(ref playerPieceMin); c.Add(ref playerPieceMax); c.Add(ref otherCount);
        c.Add(ref otherMin); c.Add(ref otherMax); c.Add(ref goldMin); c.Add(ref goldMax); c.Add(ref diamondMin);
        c.Add(ref diamondMax); c.Add(ref time); c.Add(ref digTime); c.Add(ref modelId);
    }
}
