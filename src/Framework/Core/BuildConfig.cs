using System.Globalization;
using System.Reflection;
using Engine;
using Framework;

namespace BuildConfigSDK
{
    /// <summary>
    /// For which store a build is, and its outside services with their addresses and keys. They stand in content/builtin/BuildConfig.local.txt,
    /// a field and its value a line, which is never committed. Without that file there are no services, and nobody is asked.
    /// A build with services needs another text in content/builtin/PrivacyPolicy.xml: the present one promises players that nothing is sent.
    /// </summary>
    public sealed class BuildConfig
    {
        public string _Channel = "Taproo";
        /// <summary>Players have to prove their age.</summary>
        public bool IsAntiAdd;

        /// <summary>Takes the game's events; the key signs them.</summary>
        public string eventAddress = "", eventKey = "";
        /// <summary>The two hosts of the real-name check, and the game's name and secret there.</summary>
        public string accountHost = "", timeHost = "", game_id = "", game_secret = "";
        /// <summary>A host that tells the time, with or without a port.</summary>
        public string timeServer = "";
        /// <summary>Where the list of the maker's games lies, with the last slash, and the maker's web site.</summary>
        public string gameListAddress = "", makerAddress = "";
        /// <summary>The maker's own pages in two stores; builds for others, and without a page, show his web site.</summary>
        public string makerTapRoo = "", makerKuaiDa = "";
        /// <summary>The service that fetches ads: the game's id and key there, and its placements for rewarded videos and interstitials.</summary>
        public string adAppId = "", adAppKey = "", rewardPlacement = "", interstitialPlacement = "";
        /// <summary>The game's page in this build's store: there a newer program is offered.</summary>
        public string storePage = "";
        /// <summary>Where the newest test build lies: a button of the developers' panel opens it.</summary>
        public string testBuild = "";
        public string buildNumber = "0";

        public static BuildConfig? Load()
        {
            if (BuiltIn.Load<BytesAsset>(nameof(BuildConfig)) is not { } file) return null;
            var config = new BuildConfig();
            foreach (string line in Util.UTF8Encoding.GetString(file.Bytes).Split('\n'))
            {
                if (line.Split('#')[0].Split('=', 2, StringSplitOptions.TrimEntries) is not [var name, var value]) continue;
                if (typeof(BuildConfig).GetField(name, BindingFlags.Public | BindingFlags.Instance) is not { } field) continue;
                if (IsSafe(value)) field.SetValue(config, Convert.ChangeType(value, field.FieldType, CultureInfo.InvariantCulture));
                else Log.Error($"{name}: only https addresses are asked");
            }
            return config;
        }

        /// <summary>Only https: what is sent names players, and what comes changes the game. A service on this very machine may do without.</summary>
        public static bool IsSafe(string value)
        {
            if (!value.Contains("://")) return true; // no address at all
            return Uri.TryCreate(value, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);
        }
    }
}

namespace SDK
{
    using BuildConfigSDK;

    public enum ChannelType { None, iOS, TapRoo, HaoLiKuaida, MoMoLi, KuKuLan, C4127, YouXinDuo }

    public static class GUtil
    {
        internal static BuildConfig? channel;

        static GUtil() => Runtime.AtReset(() => channel = null);

        public static BuildConfig? GetBuildConfig() => channel ??= BuildConfig.Load();

        public static ChannelType GetChannelType() => GetBuildConfig()?._Channel switch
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
        public static string GetBuildNumber() => (GUtil.GetBuildConfig() ?? new()).buildNumber;
        public static string GetAppFullVerisonInfo() => $"App:{GetAppVersion()}Build:{GetBuildNumber()}";
        public static int GetAppVersionNum() => Build.app_major * 100 + Build.app_minor * 10 + Build.app_mini;
    }
}
