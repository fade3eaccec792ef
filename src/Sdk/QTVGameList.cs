using System.Text.Json;
using Engine.Platform;
using Framework;

namespace SDK;

public static class QTVDef
{
    /// <summary>Where the maker's list of games lies; empty as long as there is none.</summary>
    public static string RootUrl => GUtil.GetBuildConfig()?.gameListAddress ?? "";
    public static string MakerSite => GUtil.GetBuildConfig()?.makerAddress ?? "";

    /// <summary>The maker's page in this build's store.</summary>
    public static string MakerPage => OrMakerSite(GUtil.GetChannelType() switch
    {
        ChannelType.TapRoo or ChannelType.iOS => GUtil.GetBuildConfig()?.makerTapRoo,
        ChannelType.HaoLiKuaida => GUtil.GetBuildConfig()?.makerKuaiDa,
        _ => null,
    });

    internal static string OrMakerSite(string? page) => string.IsNullOrEmpty(page) ? MakerSite : page;
}

public sealed class QTVGameList
{
    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    public List<QTVGameItemInfo> GameList = [];

    /// <summary>The newest issue first.</summary>
    public void SortBySeq() => GameList?.Sort(static (a, b) => b.Seq.CompareTo(a.Seq));

    public static QTVGameList? Parse(string text)
    {
        try
        {
            var list = JsonSerializer.Deserialize<QTVGameList>(text, format);
            list?.GameList?.RemoveAll(static game => game == null);
            list?.SortBySeq();
            return list;
        }
        catch (JsonException) { return null; }
    }
}

public sealed class QTVGameItemInfo
{
    public string? Code, Name, TapRooUrl, IosStoreUrl, KuaiDaUrl, MoMoLiUrl, KuKuLanUrl, C4127Url, YouXinDuoUrl;
    public int Seq, Version;

    // The code names files: anything but letters, digits and dashes must not get into a path.
    string SafeCode => string.Concat((Code ?? "").Where(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_'));

    /// <summary>Where the game is in the store of this build.</summary>
    public string StorePage => QTVDef.OrMakerSite(GUtil.GetChannelType() switch
    {
        ChannelType.iOS => IosStoreUrl,
        ChannelType.TapRoo => TapRooUrl,
        ChannelType.HaoLiKuaida => KuaiDaUrl,
        ChannelType.MoMoLi => MoMoLiUrl,
        ChannelType.KuKuLan => KuKuLanUrl,
        ChannelType.C4127 => C4127Url,
        ChannelType.YouXinDuo => YouXinDuoUrl,
        _ => null,
    });

    public string GetIconUrl() => QTVDef.RootUrl + Code + "-icon.png";
    public string GetIconLocalFilePath() => Path.Combine(Folders.User, StringHelper.Format("{0}-icon{1}.png", SafeCode, Seq));
    public string GetBannerUrl() => QTVDef.RootUrl + Code + "-banner.png";
    public string GetBannerLocalFilePath() => Path.Combine(Folders.User, StringHelper.Format("{0}-banner{1}.png", SafeCode, Seq));
}
