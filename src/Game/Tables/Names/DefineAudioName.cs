/*
 * Keeps the two kinds of audio key side by side: entries with a folder and extension are music
 * paths, bare words are clip names, and one kind cannot stand in for the other.
 */
namespace Game;

/// <summary>Music is played by path, sounds by clip name.</summary>
public static class DefineAudioName
{
    public const string GAME_PREPARE = "countdown";
    public static readonly string[] GAME_HOLL_MUSIC = ["data/music/home01.mp3"];
    /// <summary>
    /// Two pairs; index [1][0] gives "yadashi3".
    /// </summary>
    public static readonly string[][] DUCK_MASTER_AUDIOS = [["yadashi1", "yadashi2"], ["yadashi3", "yadashi4"]];
    public const string GAME_PLAYER_MERGE_NORMAL = "data/music/homecharacter01.mp3";
    public const string GAME_PLAYER_MERGE_MERGE = "data/music/homecharacter02.mp3";
    public const string GAME_CAR_FIX_NORMAL = "data/music/homecar01.mp3";
    public const string GAME_CAR_FIX_FIXING = "data/music/homecar02.mp3";
    public const string GAME_CAR_FIX_SPEED = "data/music/heirentaiguan.mp3";
    public const string GAME_BOX_CAVE = "data/music/homebox01.mp3";
}
