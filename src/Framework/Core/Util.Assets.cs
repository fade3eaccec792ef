using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Engine.Ui;

namespace Framework;

// Pictures that are set when their asset has arrived, and the notice.
public static partial class Util
{
    static readonly UIParam noticeParam = UIParam.Require("content", "");

    // What each image waits for: an answer that comes late must not show in a list cell that has meanwhile got another picture.
    static readonly ConditionalWeakTable<Graphic, string> wanted = [];

    /// <param name="part">What the image shows of an atlas; null when the path is a picture by itself.</param>
    static void LoadPicture(Graphic? image, string? path, string? part, Action<ResourceInfo> show, Action? failed = null)
    {
        if (!image.Exists() || string.IsNullOrEmpty(path)) return;
        string wish = path + "|" + part;
        wanted.AddOrUpdate(image, wish);
        bool IsWanted() => image.Exists() && wanted.TryGetValue(image, out string? now) && now == wish;
        ResourceManager.Instance.LoadSync(path, (_, info) =>
        {
            if (IsWanted()) show(info);
            else info.Release();
        }, (_, _) => { if (IsWanted()) failed?.Invoke(); });
    }

    public static void SetSprite(string? atlasPath, Image? image, string? spriteName, Action? callback = null)
    {
        if (string.IsNullOrEmpty(spriteName)) return;
        LoadPicture(image, atlasPath, spriteName, info =>
        {
            image!.Sprite = info.Require<SpriteAtlas>(image)?.Get(spriteName);
            callback?.Invoke();
        });
    }

    public static void SetSpriteNativeSize(string? atlasPath, Image? image, string? spriteName) =>
        SetSprite(atlasPath, image, spriteName, () => image!.SetNativeSize());

    /// <summary>Out of sight until the picture is there.</summary>
    public static void SetTexture(RawImage? image, string? path) => SetTexture(image, path, null);

    internal static void SetTexture(RawImage? image, string? path, Action? failed)
    {
        if (!image.Exists() || string.IsNullOrEmpty(path)) return;
        image.SetAlpha(0);
        LoadPicture(image, path, null, info =>
        {
            if (info.Require<Texture>(image) is { } texture)
            {
                image.Texture = texture;
                image.SetAlpha(1);
            }
            else failed?.Invoke();
        }, failed);
    }

    public static void SetTexture(Image? image, string? path) => LoadPicture(image, path, null, info =>
    {
        if (info.Require<Texture>(image!) is { } texture)
            image!.Sprite = new Sprite { Name = texture.Name, Texture = texture, Area = new Vector4(0, 0, texture.Width, texture.Height) };
    });

    public static void SetTextureNativeSize(RawImage? image, string? path) => LoadPicture(image, path, null, info =>
    {
        image!.Texture = info.Require<Texture>(image);
        image.SetNativeSize();
    });

    public static void ShowNotice(string text)
    {
        noticeParam.Set("content", text);
        Host.UIManager().OnShowWindow("data/ui/ui_game_notice.prefab", noticeParam);
    }
}
