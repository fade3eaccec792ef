namespace Game;

public sealed class AudioConfig(string path = "data/configs/audioconfig.bytes") : Table<AudioConfigItem>(path);

public sealed class AudioConfigItem : ConfigItem
{
    // id: sound id
    [Sound] public string name = ""; // clip name in loaded sound assets; blank plays nothing
    public float volume; // loudness factor × player's volume; ≤ 0 plays nothing
    public float minDistance; // 3D distance of full volume
    public float maxDistance; // 3D distance beyond which fading stops

    protected override void Columns(IColumns c)
    {
        c.Add(ref name); c.Add(ref volume); c.Add(ref minDistance); c.Add(ref maxDistance);
    }
}
