using System.Numerics;
using Engine;
using Framework;

namespace Game;

public sealed class SceneConfig(string path = "data/configs/sceneconfig.bytes") : Table<SceneConfigItem>(path)
{
    public override void Handler() => dataLst.ForEach(row => row.FormateData());
}

public sealed class SceneConfigItem : ConfigItem
{
    // id: scene id
    [Link<ModelConfig>] public int modelId; // its resource is the scene asset
    public string dataPath = ""; // resource path of the scene map file
    public float gameMapWidth; // half width; x from −value to +value
    public float gameMapHeight; // half depth; z from −value to +value
    public Vector3 scale; // local scale of scene object after map load
    public Vector3 rotation; // local Euler degrees of scene object after map load
    public float scaleTime; // seconds between two cuts of the map
    public List<float> scaleLengths = []; // widths of the cuts; first entry = width of the first
    public float scaleLengthDelta; // added to the width for each later cut (≥ 0 result)
    public List<string> sceneBgm = []; // music asset paths; one drawn at random per match
    public int sliceCount; // cuts per match; negative = no limit
    public int rookie; // not read
    [Link<SoldierConfig>(Entry = 0)] public List<List<int>> randomPriority = []; // pairs [soldier id, weight] of free soldiers
    public List<int> rankID = []; // not read
    public int peopleCount; // free soldiers placed at match start; ≤ 0 none
    public int countdownNum; // end countdown starts at this many cars or fewer
    public float countdown; // end countdown seconds
    [Link<LanguageConfig>] public int textID; // scene display name
    public Color backColor; // camera background colour in match

    protected override void Columns(IColumns c)
    {
        c.Add(ref modelId); c.Add(ref dataPath); c.Add(ref gameMapWidth); c.Add(ref gameMapHeight); c.Add(ref scale);
        c.Add(ref rotation); c.Add(ref scaleTime); c.Add(ref scaleLengths); c.Add(ref scaleLengthDelta); c.Add(ref sceneBgm);
        c.Add(ref sliceCount); c.Add(ref rookie); c.Add(ref randomPriority); c.Add(ref rankID); c.Add(ref peopleCount);
        c.Add(ref countdownNum); c.Add(ref countdown); c.Add(ref textID); c.Add(ref backColor);
    }

    readonly Dictionary<int, int> randomPriorityDic = [];
    MapInfo? map;
    ModelConfigItem? modelRow;

    public ModelConfigItem? model => modelRow ??= Global.ConfigManager.modelConfig.GetItem(modelId);
    public float GetScaleLengthByIndex(int index) => index >= 0 && index < scaleLengths.Count ? scaleLengths[index] : 0;
    public int GetRandomPriority(int soldierId) => randomPriorityDic.GetValueOrDefault(soldierId);

    /// <summary>Answers inside the call once the map is there, else in a later step; without a map when its file is missing or damaged.</summary>
    public void LoadMapInfo(Action<MapInfo?>? callback)
    {
        if (map != null)
        {
            callback?.Invoke(map);
            return;
        }
        ResourceManager.Instance.LoadSync(dataPath, (_, info) =>
        {
            if (info.Require<BytesAsset>(null) is { } file) map ??= ReadMap(file.Bytes);
            info.Release();
            callback?.Invoke(map);
        }, (_, _) => callback?.Invoke(null));
    }

    MapInfo? ReadMap(byte[] file)
    {
        try
        {
            var read = new MapInfo();
            read.Load(new TableReader(file));
            return read;
        }
        catch (InvalidDataException e)
        {
            Log.Error($"{dataPath}: {e.Message}");
            return null;
        }
    }

    public void FormateData()
    {
        foreach (var pair in randomPriority)
        {
            if (pair.Count >= 2) randomPriorityDic.TryAdd(pair[0], pair[1]);
            else Log.Error($"SceneConfigItem {id}: an entry of randomPriority is no pair");
        }
    }
}
