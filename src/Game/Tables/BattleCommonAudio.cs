/*
 * Keeps audio rows in static fields, so that battle code needs no lookup by id for each sound.
 * LoadAudio fills them from the audio table of Global.ConfigManager and has to run again if that
 * table's rows are replaced, as the fields keep the old ones.
 */
using Engine;

namespace Game;

/// <summary>The rows of the sounds that a battle plays all the time.</summary>
public static class BattleCommonAudio
{
    public static AudioConfigItem? upAudio, downAudio, repaireAudio, bombAudio, otherHitAudio, selfHitAudio, crashAudio, roadBlockAudio,
        umbrellaDefenceAudio, openUmbrellaAudio, airShootAudio, groundAudio, cheerAudio;

    /// <summary>
    /// A reset repeats the lookups on a newly constructed table, which drops the rows held from the
    /// previous one.
    /// </summary>
    static BattleCommonAudio() => Runtime.AtReset(() => Load(new AudioConfig()));

    public static void LoadAudio() => Load(Global.ConfigManager.audioConfig);

    static void Load(AudioConfig table)
    {
        // The ids don't follow the order of the fields.
        repaireAudio = table.GetItem(1001);
        upAudio = table.GetItem(1002);
        bombAudio = table.GetItem(1003);
        otherHitAudio = table.GetItem(1004);
        selfHitAudio = table.GetItem(1005);
        downAudio = table.GetItem(1006);
        crashAudio = table.GetItem(1007);
        roadBlockAudio = table.GetItem(1008);
        umbrellaDefenceAudio = table.GetItem(1009);
        openUmbrellaAudio = table.GetItem(1010);
        airShootAudio = table.GetItem(1011);
        groundAudio = table.GetItem(1012);
        cheerAudio = table.GetItem(2001);
    }
}
