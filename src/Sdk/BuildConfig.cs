/*
 * Reads which store a build is for and answers questions about channel and version.
 * BuildConfig.Load fills the public fields by reflection from lines of name and value, and GUtil
 * keeps the result until the runtime is reset. VersionInfo takes its numbers from the game's
 * settings instead.
 */
using System.Globalization;
using System.Reflection;
using Engine;
using Framework;

namespace BuildConfigSDK
{
    /// <summary>For which store this build is. A file "BuildConfig" beside the built-in content may say so: a field and its value a line.</summary>
    public sealed class BuildConfig
    {
        public string _Channel = "Taproo";
        /// <summary>Players have to prove their age.</summary>
        public bool IsAntiAdd;

        public static BuildConfig? Load()
        {
            // No file gives null, which callers must expect; the field defaults apply only when a
            // file exists.
            if (BuiltIn.Load<BytesAsset>(nameof(BuildConfig)) is not { } file) return null;
            var config = new BuildConfig();
            foreach (string line in Util.UTF8Encoding.GetString(file.Bytes).Split('\n'))
            {
                // Split at the first "=" only, so "name=a=b" gives the value "a=b". Trimming also
                // removes the "\r" of Windows line ends.
                var parts = line.Split('=', 2, StringSplitOptions.TrimEntries);
                // Names must match a public field exactly, case included; other lines are skipped.
                // A value that doesn't convert to the field's type throws.
                if (parts.Length == 2 && typeof(BuildConfig).GetField(parts[0], BindingFlags.Public | BindingFlags.Instance) is { } field)
                    field.SetValue(config, Convert.ChangeType(parts[1], field.FieldType, CultureInfo.InvariantCulture));
            }
            return config;
        }
    }
}

namespace SDK
{
    using BuildConfigSDK;

    public enum ChannelType { None, iOS, TapRoo, HaoLiKuaida, MoMoLi, KuKuLan, C4127, YouXinDuo }

    public static class GUtil
    {
        static BuildConfig? channel;

        static GUtil() => Runtime.AtReset(() => channel = null);

        /// <summary>
        /// Only a config that was found is kept; without a file each call looks again.
        /// </summary>
        public static BuildConfig? GetBuildConfig() => channel ??= BuildConfig.Load();

        /// <summary>
        /// Without a file the result is None, while a file that doesn't set _Channel gives TapRoo,
        /// by the field's default.
        /// </summary>
        public static ChannelType GetChannelType() => BuildConfig.Load()?._Channel switch
        {
            "IOS" => ChannelType.iOS,
            "Taproo" => ChannelType.TapRoo,
            "KuaiDa" => ChannelType.HaoLiKuaida,
            "MoMoLi" => ChannelType.MoMoLi,
            "KuKuLan" => ChannelType.KuKuLan,
            "4127" => ChannelType.C4127,
            "Youxinduo" => ChannelType.YouXinDuo,
            _ => ChannelType.None,
        };

        public static void DelayCall(float delaySec, Action handler, bool ingnoreTS) => Tasks.After(delaySec, handler, unscaled: ingnoreTS);
    }

    /// <summary>The program's version as other services want it.</summary>
    public static class VersionInfo
    {
        static SettingConfig Build => Setting.config;

        public static string GetAppCode() => "quartzbay";
        public static string GetAppVersion() => $"{Build.app_major}.{Build.app_minor}.{Build.app_mini}";
        /// <summary>
        /// Version 1.2.3 gives 123. The numbers keep the order of versions as long as minor and
        /// mini stay below 10.
        /// </summary>
        public static int GetAppVersionNum() => Build.app_major * 100 + Build.app_minor * 10 + Build.app_mini;
    }
}
