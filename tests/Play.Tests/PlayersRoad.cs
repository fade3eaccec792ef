/*
 * Plays the whole program twice over one user folder, through a Player that looks at the window
 * and taps it. The first run gives consent, plays the matches with PlayOne, clears windows away
 * with BackHome and visits the lottery; then it checks that graphics memory was given back and no
 * error was logged. The second run checks that the progress was saved. Pictures are taken along
 * the way.
 */
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using Game;

namespace Play.Tests;

/// <summary>A newcomer's first evening: consent, six matches with all that comes up between them, and the next start.</summary>
[Collection("the window")]
public class PlayersRoad
{
    const int Matches = 6;

    /// <summary>What may lie over the main window, and the button that leads on.</summary>
    static readonly (string Window, string Button)[] onTheWay =
    [
        ("ui_get_key", "closeBtn"),
        ("ui_confirm", "orangeButton"),
        ("ui_break", ""),
        ("ui_game_boxrewards", "btn_close"),
        ("ui_game_level_road", "close_button"),
        ("ui_game_car_trial", "closeBtn"),
        ("ui_game_player_levelup", "btn_close"),
        ("ui_game_player_info", "btn_close"),
        ("ui_game_car_info", "btn_close"),
        ("ui_select_car", "CloseAnchor"),
        ("ui_login_prize", "btn_close"),
    ];

    /// <summary>What matches have shown: textures and meshes.</summary>
    readonly HashSet<object> seen = [];

    /// <summary>
    /// Climbs from the given folder until it finds the solution file. Above the root of the drive
    /// the folder is null, and Path.Combine throws.
    /// </summary>
    static string Root(string folder) => File.Exists(Path.Combine(folder, "Quartzbay.slnx")) ? folder : Root(Path.GetDirectoryName(folder)!);

    [Fact]
    public void FromTheFirstStartToTheNextEvening()
    {
        string root = Root(AppContext.BaseDirectory), pictures = Path.Combine(root, "build", "pictures");
        // New and empty, so the first run asks for consent; the second gets the same folder, and
        // with it the saved game.
        string folder = Directory.CreateTempSubdirectory("play-").FullName;
        Folders.Shipped = Environment.GetEnvironmentVariable("GAME_CONTENT") ?? Path.Combine(root, "build", "content");
        int cups, gold;
        using (var player = new Player(folder, pictures))
        {
            player.WaitFor("the question for consent", () => Player.IsOpen("Btn_agree"));
            player.Wait(4);
            player.TakePicture("01-consent");
            player.TapWhenThere("Btn_agree");
            player.TapWhenThere("btn_gamestart");
            player.WaitFor("home", () => Player.IsOpen("ui_main"));
            player.Wait(2);
            player.TakePicture("02-home");
            for (int match = 1; match <= Matches; match++) PlayOne(player, match);
            BackHome(player, "after the last match");
            player.TakePicture("09-home");
            LeaveTheLottery(player);
            GC.Collect(); // so that bundles learn who has gone
            player.Wait(15);
            // The set keeps the objects themselves alive, so their ids can still be read after the
            // graphics card has let go. What home shows now may stay there.
            seen.ExceptWith(Shown());
            // Else each match would fill the graphics card a little more.
            Assert.DoesNotContain(seen, static thing => thing is Texture { gpuId: > 0 } or Mesh { vao: > 0 });
            Assert.Equal(Matches, Global.GameDataManager.BattleTotalNum);
            (cups, gold) = (Global.GameDataManager.cup, (int)Global.GameDataManager.gold);
            Assert.True(cups > 0);
            Assert.Empty(player.Errors);
        }
        using (var player = new Player(folder, pictures))
        {
            player.TapWhenThere("btn_gamestart"); // nobody asks for consent twice
            player.WaitFor("home", () => Player.IsOpen("ui_main"));
            player.Wait(2);
            player.TakePicture("10-next-start");
            // Matches and cups must be exactly the same; gold may have grown, but not shrunk.
            Assert.Equal((Matches, cups), (Global.GameDataManager.BattleTotalNum, Global.GameDataManager.cup));
            Assert.True(Global.GameDataManager.gold >= gold);
            Assert.Empty(player.Errors);
        }
        // Reached only when all went well: a failed run leaves its folder behind.
        Directory.Delete(folder, true);
    }

    /// <summary>A test drive that he wins there, and refuses, has brought home behind the window of his prizes.</summary>
    static void LeaveTheLottery(Player player)
    {
        BattleManager.KeepOldRoom();
        Global.UIManager.SendEvent(EUIOption.Hide, DefineUIName.UI_GAME_MAIN);
        Global.UIManager.SendEvent(EUIOption.Show, DefineUIName.UI_GAME_GACHA);
        player.WaitFor("the lottery", () => Player.IsOpen("ui_game_gacha"));
        player.Wait(2);
        Global.BattleManager.ChangeState(EBattleState.Home, null);
        player.Wait(5); // home has long been seen
        // The player makes no step between these two calls; a step without any window can count as
        // an error.
        Global.UIManager.SendEvent(EUIOption.Hide, DefineUIName.UI_GAME_GACHA);
        Global.BattleManager.GoHome([], fromBattle: false);
        player.WaitFor("home", () => Player.IsOpen("ui_main"));
    }

    /// <summary>
    /// Lazy, so it must be used up before the next step changes the scene. Textures of the mesh
    /// renderers are not in it.
    /// </summary>
    static IEnumerable<object> Shown()
    {
        foreach (var root in World.Roots)
        {
            foreach (var renderer in root.GetComponentsInChildren<MeshRenderer>()) if (renderer.Mesh is { } mesh) yield return mesh;
            foreach (var image in root.GetComponentsInChildren<Image>()) if (image.Sprite is { } sprite) yield return sprite.Texture;
            foreach (var image in root.GetComponentsInChildren<RawImage>()) if (image.Texture is { } texture) yield return texture;
        }
    }

    void PlayOne(Player player, int match)
    {
        BackHome(player, $"before match {match}");
        // Later the first touch shows what can be chosen, and the second starts.
        for (int i = 0; i < 3 && Player.IsOpen("ui_main"); i++)
        {
            // A tap that cannot reach the button is tried again in the next round. If the main
            // window stays, PlayMatch fails after waiting 60 seconds for the match.
            player.Tap("StartGame");
            player.Wait(1);
            if (Player.IsOpen("ui_confirm"))
            {
                player.TakePicture("07-boxes-full");
                player.Tap("ui_confirm/orangeButton"); // to the match all the same
                player.Wait(1);
            }
            if (match == Matches && i == 0) player.TakePicture("08-choice");
        }
        bool isTaken = false;
        player.PlayMatch(time =>
        {
            // Called at each step: the first one at 9 seconds or later takes the picture, and a
            // shorter match adds nothing to the set.
            if (isTaken || time < 9) return;
            isTaken = true;
            seen.UnionWith(Shown());
            player.TakePicture($"03-match-{match}");
        });
        player.TakePicture($"04-result-{match}");
        player.WaitFor("home", () =>
        {
            if (Player.IsOpen("ui_game_over")) player.Tap("btn_close");
            return Player.IsOpen("ui_main");
        });
        // BackHome returns as soon as none of its windows is open, so those that come late need
        // this time to appear.
        player.Wait(4);
    }

    static void BackHome(Player player, string when)
    {
        for (int i = 0; i < 60; i++)
        {
            // With nothing open this gives the default pair, whose window is null. Each round
            // searches anew, as another window may follow the closed one; ui_break has no button
            // and is just waited out.
            var (window, button) = onTheWay.FirstOrDefault(each => Player.IsOpen(each.Window));
            if (window == null) return;
            player.TakePicture($"05-{window}");
            if (button.Length > 0) player.Tap($"{window}/{button}");
            player.Wait(1);
        }
        player.TakePicture("stuck");
        Assert.Fail($"no way home {when}");
    }
}
