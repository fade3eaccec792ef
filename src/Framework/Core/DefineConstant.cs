/*
 * Holds fixed file names as constants and works out folder paths from Folders at each read, so
 * they follow whatever Folders gives at that moment; a bundle path is the shipped or the user's
 * folder with "/data" behind it.
 */
using Engine.Platform;

namespace Framework;

/// <summary>Names of the delivery files, and the two folders that hold bundles.</summary>
public static class DefineConstant
{
    public const string GAME_CONFIG_FILE_NAME = "game.json";
    public const string GAME_CONFIG_APK_NAME = "apk.json";
    public const string REMOTE_CONFIG = "remote_config.json";
    public const string RESOURCE_INFO_FILE_NAME = "r.bytes";
    public const string RESOURCE_COMBINE_FILE_NAME = "main.d";
    public const string RESOURCE_UPDATE_FILE_NAME = "u.d";

    public static string streammingAssetPath => Folders.Shipped;
    public static string persistentAssetPath => Folders.User;
    public static string packageBundlePath => StringHelper.Format("{0}/{1}", streammingAssetPath, "data");
    public static string persistentBundlePath => StringHelper.Format("{0}/{1}", persistentAssetPath, "data");
}
