/*
 * Opens the game's first scene against a temporary folder and checks that the managers wait for
 * the player's consent. The constructor redirects Folders and writes the two windows that the boot
 * needs; a test then adds or deletes a bundle, opens the scene and advances it by steps. xUnit
 * makes a new instance for each case, so none sees another's folder. Folders.Shipped is static and
 * has to be restored in Dispose.
 */
using System.Text;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Game.Tests.Start;

/// <summary>From the logo through the player's consent to start-up, with screens that hold the least.</summary>
public class BootTests : GameTest
{
    /// <summary>
    /// Field initialisers run before the constructor body, so this holds the shipped path from
    /// before the redirect.
    /// </summary>
    readonly string shippedBefore = Folders.Shipped, folder = Directory.CreateTempSubdirectory("boot-").FullName;

    public BootTests()
    {
        Folders.User = folder;
        Folders.Shipped = Path.Combine(folder, "shipped");
        Ship("ui/ui_loading_boot", """
            <window class="Canvas">
              <rect name="window" class="UILoadingBoot" btn_gamestart="start">
                <rect name="Progress"><image name="Front" kind="filled" /></rect>
                <image name="Car" />
                <button name="start" active="false" />
              </rect>
            </window>
            """);
        Ship("PrivacyPolicy", """
            <window active="false">
              <button name="Btn_agree" />
              <button name="Btn_disagree" />
              <rect name="tip" />
            </window>
            """);
    }

    void Ship(string name, string window)
    {
        string file = Path.Combine(Folders.Shipped, "builtin", name + ".bundle");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        Bundle.Write(file, [("window", name, [("window.xml", Encoding.UTF8.GetBytes(window))])]);
    }

    public override void Dispose()
    {
        // The base class tears down while the temporary folder still exists; the folder goes last.
        base.Dispose();
        Folders.Shipped = shippedBefore;
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Looked up afresh on each use, because Runtime.Reset and a second start leave an earlier
    /// reference stale.
    /// </summary>
    static SceneObject Consent => World.FindComponent<UILoadingBoot>()!.Object.Find("PrivacyPolicy")!;
    static void Click(string button) => Consent.Find(button)!.GetComponent<Button>()!.OnPointerClick(default!);

    [Theory]
    [InlineData("CanvasGroup")]
    [InlineData("")] // a damaged logo must not keep the game from starting
    [InlineData(null)] // nor a missing one
    public void NothingStartsBeforeThePlayerAgreesAndHeIsAskedOnce(string? canvasGroup)
    {
        // Null ships no logo bundle at all, while an empty class leaves the logo window without
        // its CanvasGroup.
        if (canvasGroup != null)
            Ship("ui/ui_panel_logo", $"""
                <window class="Canvas {canvasGroup} UILogo"><raw name="img_brisklow" /><raw name="img_taproo" /></window>
                """);
        Launcher.OpenFirstScene();
        Runtime.Steps(60 * 5);
        Assert.True(Consent.IsActive);
        Assert.False(Global.IsUILogoShowing);
        Assert.Null(Global.HttpManager); // the root is there, and waits

        var tip = Consent.Find("tip")!;
        Click("Btn_disagree");
        Runtime.Steps(60);
        Click("Btn_disagree");
        Assert.True(tip.IsActive);
        // This makes 75 steps since the first tap but 15 since the second, so a second tap must
        // not prolong the tip.
        Runtime.Steps(15);
        Assert.False(tip.IsActive); // 1.2 seconds from the first tap
        Click("Btn_agree");
        Runtime.Steps(5);
        Assert.False(Consent.IsActive);
        Assert.NotNull(Global.HttpManager);

        // The second run gets no click: the managers can appear only if the earlier consent was
        // kept.
        Runtime.Reset();
        Launcher.OpenFirstScene();
        Runtime.Steps(60 * 5);
        Assert.False(Consent.IsActive);
        Assert.NotNull(Global.HttpManager);
    }

    [Theory]
    [InlineData("ui/ui_loading_boot")]
    [InlineData("PrivacyPolicy")]
    public void WhenNobodyCanAskHimTheGameEndsWithAMessage(string missing)
    {
        File.Delete(Path.Combine(Folders.Shipped, "builtin", missing + ".bundle"));
        // Overwrites a message left by an earlier test, which could otherwise satisfy the
        // assertion below.
        GameWindow.Fail("");
        Launcher.OpenFirstScene();
        Runtime.Steps(5);
        Assert.Contains("install the game again", GameWindow.Failure);
        Assert.False(Global.ArgeePrivacyPolicy);
    }
}
