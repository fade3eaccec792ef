/*
 * Shows a list of games, fetched from the web or else read from the copy on disk. GetInstance
 * makes a single panel, hidden and kept across scenes. Started wires its buttons and runs
 * LoadSession, which copies ItemTemplate for each game and lets UIQTVGameItem fill the row. Each
 * row then gets its own two pictures, from the disk if they are there. The loading runs as
 * coroutines that yield while they wait, so the game keeps moving.
 */
using System.Collections;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace SDK;

/// <summary>A panel with the maker's other games. Their list and pictures are fetched once and kept.</summary>
public sealed class QTVCanvas : Component
{
    const string ListName = "game-list.json";
    const float Patience = 5;
    /// <summary>Each game brings two pictures, which stay on the disk.</summary>
    const int Most = 100;

    static QTVCanvas? instance;

    static QTVCanvas() => Runtime.AtReset(() => instance = null);

    Button? CloseBtn, NextTipBtn;
    Text? NextTipText;
    SceneObject? ListViewContent, ItemTemplate;

    static string Cache => Path.Combine(Folders.User, "qtv_game_list.json");

    public static QTVCanvas? GetInstance()
    {
        if (instance.Exists()) return instance;
        if (BuiltIn.Open("QTVCanvas") is not { } made) return null;
        instance = made.GetComponent<QTVCanvas>();
        made.KeepAcrossScenes();
        made.SetActive(false);
        return instance;
    }

    public static void Show() => GetInstance()?.Object.SetActive(true);
    public static void Hide() { if (instance.Exists()) instance.Object.SetActive(false); }

    /// <summary>
    /// Unlike Hide, this gives the panel up: the next GetInstance makes a new one, which loads its
    /// list again.
    /// </summary>
    public static void Close()
    {
        if (instance.Exists()) instance.Object.Destroy();
        instance = null;
    }

    /// <summary>
    /// The template is only there to be copied; LoadSession switches each copy on.
    /// </summary>
    protected override void Created() => Util.SetActive(ItemTemplate, false);

    protected override void Started()
    {
        Util.AddButtonClickEventListener(CloseBtn, Hide);
        Util.AddButtonClickEventListener(NextTipBtn, static () => GameWindow.OpenAddress(QTVDef.MakerPage));
        Run(LoadSession());
    }

    IEnumerator LoadSession()
    {
        // Hidden until all rows are in, so the player doesn't see the list grow.
        Util.SetActive(ListViewContent, false);
        yield return null;
        string? text = null;
        // Without an address nothing is requested, and the copy on disk is used straight away.
        if (QTVDef.RootUrl.Length > 0)
        {
            using var request = WebRequest.Get(QTVDef.RootUrl + ListName, timeLimit: Patience);
            while (!request.IsDone) yield return null;
            if (request is { Error: null, Data: { } received }) text = Util.UTF8Encoding.GetString(received);
            else Log.Error($"QTV Get game-list.json Error! {request.Error}");
        }
        // Noted before the copy can fill text, so that only a fetched list is written back at the
        // end.
        bool isNew = text != null;
        if (text == null && File.Exists(Cache)) text = File.ReadAllText(Cache);
        var games = (text == null ? null : QTVGameList.Parse(text))?.GameList;
        if (games is not { Count: > 0 } || ItemTemplate == null)
        {
            // Logged only if there was a text to read. With neither an answer nor a copy, the list
            // just stays hidden.
            if (text != null) Log.Error("QTV UnJsonData Error!");
            yield break;
        }
        foreach (var game in games.Take(Most))
        {
            var row = ItemTemplate.Copy(ListViewContent);
            row.SetActive(true);
            // The newest game is the one whose Seq equals the length of the whole list: number 12
            // of 12. Most limits the rows alone, so with 120 games there are 100 rows and the text
            // below announces number 121.
            row.GetComponent<UIQTVGameItem>()?.RefreshUI(game, game.Seq == games.Count);
            yield return null;
        }
        Util.SetText(NextTipText, StringHelper.Format("第{0}期制作中，敬请期待。点击了解我们!", games.Count + 1));
        Util.SetActive(ListViewContent, true);
        // Reached only after the text gave at least one game, so a broken answer can't replace a
        // good copy.
        if (isNew) File.WriteAllText(Cache, text); // last: a full disk costs no more than this copy
    }
}

/// <summary>One game in the list.</summary>
public sealed class UIQTVGameItem : Component
{
    Button? ItemBtn;
    RawImage? IconImage, BannerImage;
    Text? SeqText, NameText;
    SceneObject? StateNewGo, StateUpdateGo;
    /// <summary>
    /// The row owns the textures it loads and disposes of them when it is destroyed.
    /// </summary>
    readonly List<Texture> pictures = [];

    protected override void Destroyed() => pictures.ForEach(static picture => picture.Dispose());

    public void RefreshUI(QTVGameItemInfo info, bool isNewest)
    {
        Util.SetText(NameText, info.Name ?? "");
        Util.SetText(SeqText, StringHelper.Format("第{0}期:", info.Seq));
        bool isOwn = info.Code == VersionInfo.GetAppCode();
        // The running game is marked only when the list has a higher version, say 7 against 5, and
        // it is never marked as new.
        Util.SetActive(StateUpdateGo, isOwn && VersionInfo.GetAppVersionNum() < info.Version);
        Util.SetActive(StateNewGo, !isOwn && isNewest);
        Run(LoadPicture(IconImage, info.GetIconUrl(), info.GetIconLocalFilePath()));
        Run(LoadPicture(BannerImage, info.GetBannerUrl(), info.GetBannerLocalFilePath()));
        Util.AddButtonClickEventListener(ItemBtn, () => GameWindow.OpenAddress(info.StorePage), clear: true);
    }

    IEnumerator LoadPicture(RawImage? image, string url, string file)
    {
        if (image == null) yield break;
        // Transparent until the picture is in; the last line makes it visible. After a failure it
        // stays unseen, with no blank box.
        image.SetAlpha(0);
        yield return null;
        if (!File.Exists(file))
        {
            // The answer goes straight into the file, which a later run finds and doesn't fetch
            // again.
            using var request = WebRequest.Get(url, file, 30);
            while (!request.IsDone) yield return null;
            if (request.Error != null) yield break;
        }
        try { pictures.Add(image.Texture = Texture.FromFile(file, File.ReadAllBytes(file))); }
        catch (InvalidDataException) // the sign-in page of a public network, perhaps
        {
            // Otherwise the unreadable file would be found each time and the picture never fetched
            // again.
            File.Delete(file);
            yield break;
        }
        image.Color = Color.White;
    }
}
