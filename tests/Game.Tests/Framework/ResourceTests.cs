/*
 * Checks the resource manager against small bundles that Ship puts in place: shared loads,
 * reference counts, unloading, dependencies, refusal of bad data, scene changes and late sprites.
 * A typical test requests a path, advances the game with Runtime.Step or Steps, and then looks at
 * callbacks, refCount or IsLoaded. First loads are answered only as steps pass, so a check made
 * too early sees nothing. A request adds to the asset's count, and a bundle can go only when the
 * counts are given back and the copies made from it are destroyed.
 */
using System.IO.Compression;
using Engine;
using Engine.Ui;
using Framework;

namespace Game.Tests;

/// <summary>Assets from the request to the moment at which their bundle goes.</summary>
public class ResourceTests : ShippedTest
{
    const string Window = "data/ui/ui_a.prefab", Bytes = "data/configs/a.bytes";

    static ResourceManager Manager => ResourceManager.Instance;

    /// <summary>
    /// Allows ten steps for the answer. No failure callback is passed, so a load that fails ends
    /// here as FileNotFoundException. The count taken by the request stays with the caller, who has
    /// to give it back.
    /// </summary>
    static ResourceInfo Load(string path)
    {
        ResourceInfo? loaded = null;
        Manager.LoadSync(path, (_, info) => loaded = info);
        for (int i = 0; i < 10 && loaded == null; i++) Runtime.Step();
        return loaded ?? throw new FileNotFoundException(path);
    }

    /// <summary>
    /// Looks past the manager, so that the question itself is no request that would keep the bundle
    /// alive.
    /// </summary>
    static bool IsLoaded(string path) => Assets.Find<object>(path) != null;

    /// <summary>
    /// Three requests, one of them in capitals and with a callback that throws, join one load. The
    /// callbacks run last first, and the exception is logged without keeping the other answers
    /// back.
    /// </summary>
    [Fact]
    public void RequestsForOnePathShareOneLoad()
    {
        Ship(("bytes", Bytes, [1, 2, 3]));
        var answers = new List<(int, ResourceInfo)>();
        Manager.LoadSync(Bytes, (_, info) => answers.Add((1, info)));
        Manager.LoadAsync(Bytes.ToUpperInvariant(), (_, info) => throw new InvalidOperationException("a caller's mistake"));
        Manager.LoadAsync(Bytes, (_, info) => answers.Add((2, info)));
        Runtime.Step();
        // One step is too few: the answers come with the second.
        Assert.Empty(answers);
        Runtime.Step();
        var info = answers[0].Item2;
        Assert.Equal([(2, info), (1, info)], answers);
        Assert.Equal([1, 2, 3], info.Require<BytesAsset>(null)!.Bytes);
        // The asset is there by now, so the answer comes inside the call, without a step. The
        // count of 4 matches the four requests, including the one whose callback threw; Require
        // with a null owner has given none back.
        Manager.LoadSync(Bytes, (_, again) => answers.Add((3, again)));
        Assert.Equal((3, 4), (answers.Count, info.refCount));
        Assert.Contains("a caller's mistake", Errors.Single());
    }

    /// <summary>
    /// The numbers rest on 60 steps a second, so five seconds are 300 steps. A live copy holds its
    /// bundle even when the count is 0, and an unreleased count holds it without any copy.
    /// </summary>
    [Fact]
    public void ABundleGoesFiveSecondsAfterItsLastUser()
    {
        Ship(("window", Window, "<window/>"u8.ToArray()), ("bytes", Bytes, [1]));
        var info = Load(Window);
        SceneObject one = info.Instantiate()!, two = info.Instantiate()!; // two copies from one load
        Assert.Equal(0, info.refCount);
        Assert.Null(Load(Window).Require<Texture>(one)); // another kind than it is: the count is given back, too
        var held = Load(Bytes);
        one.Destroy();
        // 400 steps are well past the wait, so only the second copy and the held count can explain
        // that both are still loaded.
        Runtime.Steps(400);
        Assert.True(IsLoaded(Window) && IsLoaded(Bytes));
        two.Destroy();
        held.Release();
        // The window's count went back over 400 steps ago, so it goes as soon as its last copy
        // does. The bytes were released just now and still have their wait ahead.
        Runtime.Steps(2);
        Assert.Equal((false, true), (IsLoaded(Window), IsLoaded(Bytes)));
        // 2 + 295 = 297 steps after the release is just short of 300; the five that follow make
        // 302.
        Runtime.Steps(295);
        Assert.True(IsLoaded(Bytes));
        Runtime.Steps(5);
        Assert.False(IsLoaded(Bytes));
        // A bundle that has gone can be loaded afresh.
        Assert.Equal([1], Load(Bytes).Require<BytesAsset>(null)!.Bytes);
    }

    [Fact]
    public void WhatABundleNeedsComesFirstAndStaysWithIt()
    {
        var list = Ship(("window", Window, "<window/>"u8.ToArray()), ("bytes", Bytes, [1]));
        uint needed = NativeTool.LowerPathToHash(Bytes);
        // 77 belongs to no shipped asset: an unknown dependency must not stop the window from
        // loading.
        list[NativeTool.LowerPathToHash(Window)].dependencis = [needed, 77];
        Manager.LoadResourceItemInfo(new ResourceUpdateList { items = list });
        var order = new List<string>();
        Manager.LoadSync(Window, (path, info) =>
        {
            order.Add(path);
            info.Instantiate();
        });
        // Requested second but answered first, because the window has to wait for it. Both
        // callbacks give their counts back, so from here only the window's dependency keeps the
        // bytes loaded.
        Manager.Load(Bytes, needed, false, (path, info) =>
        {
            order.Add(path);
            info.Release();
        }, null);
        Runtime.Steps(4);
        Assert.Equal([Bytes, Window], order);
        Runtime.Steps(400);
        Assert.True(IsLoaded(Bytes));
        // Destroys the only copy of the window. Its bundle goes, and with it the last reason to
        // keep the bytes.
        World.FindComponent<UiRect>()!.Object.Destroy();
        Runtime.Steps(400);
        Assert.False(IsLoaded(Window) || IsLoaded(Bytes));
    }

    /// <summary>
    /// The downloaded entry for the window replaces the built-in one in the list, but its file is
    /// no bundle. The load must fall back to the shipped bundle and still succeed, with one error
    /// logged.
    /// </summary>
    [Fact]
    public void WhatWasDownloadedAndDoesNotOpenGivesWayToWhatTheGameCameWith()
    {
        Engine.Platform.Folders.Shipped = Path.Combine(Folder, "shipped");
        string builtIn = Path.Combine(Folder, "shipped", "builtin"), data = Path.Combine(Folder, "shipped", "data");
        foreach (string folder in (string[])[builtIn, data]) Directory.CreateDirectory(folder);
        uint window = NativeTool.LowerPathToHash(Window), bytes = NativeTool.LowerPathToHash(Bytes);
        Bundle.Write(Path.Combine(data, "w"), [("window", Window, [("window.xml", "<window/>"u8.ToArray())])]);
        Bundle.Write(Path.Combine(data, "b"), [("bytes", Bytes, [("bytes", [1])])]);
        // Only the built-in entry names the bytes as a dependency. That they are loaded at the end
        // therefore shows that the fallback used the built-in entry with its dependencies, not
        // just its file name.
        File.WriteAllBytes(Path.Combine(builtIn, "r.bytes"), ResourceUtil.ToBuiltInFile(
        [
            new() { assetHash = window, bundleName = "w", dependencis = [bytes] },
            new() { assetHash = bytes, bundleName = "b" },
        ]));
        File.WriteAllText(Path.Combine(Folder, "data", "new"), "torn");
        var torn = new ResourceItem { assetHash = window, bundleName = "new", location = ResourceLocation.Persistent };
        Manager.LoadResourceItemInfo(new() { items = { [window] = torn } });
        Assert.NotNull(Load(Window).Instantiate());
        Assert.True(IsLoaded(Bytes)); // the new one had not needed it
        Assert.Single(Errors);
    }

    [Fact]
    public void ABundleThatWouldUnfoldIsRefused() // a small one could fill the memory
    {
        string file = Path.Combine(Folder, "data", "packed");
        // The block must end before Bundle.Open, since the archive's directory is written on
        // disposal. The list entry is closed first because an archive being created allows one
        // open entry at a time.
        using (var zip = ZipFile.Open(file, ZipArchiveMode.Create))
        {
            using (var list = new StreamWriter(zip.CreateEntry("assets", CompressionLevel.NoCompression).Open())) list.Write("bytes " + Bytes);
            using var asset = zip.CreateEntry("0/bytes").Open();
            // 1 << 20 is 1,048,576 zero bytes, which pack into a tiny fraction of that. The list
            // is stored unpacked, so this entry is the one that unfolds.
            asset.Write(new byte[1 << 20]);
        }
        Assert.Null(Bundle.Open(file).Main);
        Assert.Single(Errors);
    }

    /// <summary>
    /// A failure must not be remembered as a load still under way, or the second request for the
    /// same path would wait for ever. Each request is made from inside the failure callback of the
    /// one before.
    /// </summary>
    [Fact]
    public void FailedLoadsAreAnsweredEachTime()
    {
        var list = Ship(("bytes", Bytes, [1]));
        // Changes the entry in place, without handing the list over again. The wrong checksum
        // makes a bundle that exists fail with -1, while a path that is in no list gives -2.
        list[NativeTool.LowerPathToHash(Bytes)].crc = 1;
        var codes = new List<int>();
        void Again(string path, int code)
        {
            codes.Add(code);
            // The count already includes the current answer: after one code "data/none" is asked
            // for again, after two and three it is Bytes, and after four the chain ends.
            if (codes.Count < 4) Manager.LoadSync(codes.Count < 2 ? "data/none" : Bytes, null, Again);
        }
        Manager.LoadSync("data/none", null, Again);
        Runtime.Steps(20);
        Assert.Equal([-2, -2, -1, -1], codes);
    }

    [Fact]
    public void ListsKeepTheirFormAndAreCheckedBeforeUse()
    {
        // The values are chosen to break a careless format: 1UL << 40 does not fit into 32 bits,
        // and the character in dataMd5 takes more than one byte in UTF-8.
        var item = new ResourceItem
        {
            assetHash = 5, bundleName = "a.bundle", dataMd5 = "车", fileMd5 = "x", crc = 9, offset = 1UL << 40, dependencis = [1, 2],
        };
        var read = ResourceUtil.ReadResourceInfos(ResourceUtil.ToBuiltInFile([item]))[5];
        Assert.Equal(
            (item.bundleName, item.dataMd5, item.crc, item.offset, ResourceLocation.Original),
            (read.bundleName, read.dataMd5, read.crc, read.offset, read.location));
        Assert.Equal([1, 2], read.dependencis);

        const string digits = "900150983cd24fb0d6963f7d28e17f72"; // of "abc"
        string file0 = Path.Combine(Folder, "abc");
        File.WriteAllText(file0, "abc");
        // The arguments 1 and 4 are a start and an exclusive end, which cut "abc" out of "_abc".
        // The 32 digits come back padded with NUL to 40, and a missing file gives an empty string.
        string[] sums = [NativeTool.FileToMd5(file0), NativeTool.BufferToMd5("_abc"u8.ToArray(), 1, 4), NativeTool.FileToMd5(file0 + "0")];
        Assert.Equal([digits.PadRight(40, '\0'), digits.PadRight(40, '\0'), ""], sums);

        // Names that are empty, climb out of the folder, start at the root or contain a backslash
        // are refused while the list is read, before a path is built from them.
        foreach (string name in (string[])["../f.bytes", "/etc/passwd", "..", "a\\b", ""])
            Assert.Throws<InvalidDataException>(() => ResourceUtil.ReadResourceInfos(ResourceUtil.ToBuiltInFile([new() { bundleName = name }])));
        var file = ResourceUtil.ToBuiltInFile([item]);
        Util.D2(file);
        for (int i = 0; i < 4; i++)
        {
            // Neither a count of thousands of millions nor a negative one takes all memory.
            byte[] broken = [.. file];
            (broken[0], broken[3]) = ((byte)(i + 2), (byte)(i * 85));
            Util.E2(broken);
            Assert.Throws<InvalidDataException>(() => ResourceUtil.ReadResourceInfos(broken));
        }
    }

    [Fact]
    public void TheNextSceneTakesThePlaceOfTheLast()
    {
        const string a = "data/scenes/a.prefab", b = "data/scenes/b.prefab";
        Ship(("window", a, "<rect name=\"a\" />"u8.ToArray()), ("window", b, "<rect name=\"b\" />"u8.ToArray()));
        var o = new SceneObject("scenes");
        // The scene manager's own object has to outlive the change of scenes that it carries out.
        o.KeepAcrossScenes();
        var scenes = o.AddComponent<SceneManager>();
        var log = new List<string>();
        var progress = new List<float>();
        void Go(string path) => scenes.LoadScene(path, () => log.Add("loaded " + path), progress.Add, () => log.Add("shown"));
        Go(b);
        Runtime.Steps(2);
        // Two steps later the load of b is still under way. Its "loaded" callback must not run,
        // and its bundle must go although no scene ever used it.
        Go(a); // instead of the other one
        float start = Clock.Time;
        StepUntil(() => log.Contains("shown"));
        Assert.Equal(["loaded " + a, "shown"], log);
        // Showing a scene takes two seconds, counted from the second request. Progress starts at
        // 0.5, does not fall and ends near 1.
        Assert.Equal(2, Clock.Time - start, 0.1f);
        Assert.Equal(progress.Order(), progress);
        Assert.Equal((0.5f, true), (progress[0], progress[^1] is > 0.99f and < 1.01f));
        Runtime.Steps(400);
        Assert.Equal((true, true, false), (World.Find("a").Exists(), IsLoaded(a), IsLoaded(b)));
        Go(b);
        // Two entries are there from the first scene; b adds "loaded" and "shown".
        StepUntil(() => log.Count == 4);
        Runtime.Steps(300);
        Assert.Equal((false, true, false), (World.Find("a").Exists(), World.Find("b").Exists(), IsLoaded(a)));
    }

    /// <summary>
    /// Each call for a cell replaces the one before, so an answer that comes late must be dropped
    /// while its count is still given back.
    /// </summary>
    [Fact]
    public void ALatePictureDoesNotShowInACellThatHasAnother()
    {
        const string atlas = "data/atlas/a.png", other = "data/atlas/b.png", third = "data/atlas/c.png";
        Ship(("bytes", atlas, [1]), ("bytes", other, [1]), ("bytes", third, [1]));
        var image = new SceneObject("cell").AddComponent<Image>();
        var shown = new List<string>();
        Util.SetSprite(atlas, image, "old", () => shown.Add("old"));
        Util.SetSprite(other, image, "new", () => shown.Add("new"));
        // An empty sprite name is passed over: its callback does not run, and it does not take the
        // cell from "new".
        Util.SetSprite(other, image, "", () => shown.Add("none"));
        Runtime.Steps(3);
        Assert.Equal(["new"], shown);

        // The counts are back, whether the picture was shown, late, or for somebody who has gone.
        Util.SetSprite(third, image, "gone", () => shown.Add("gone"));
        image.Object.Destroy();
        Runtime.Steps(400);
        Assert.Equal((1, false, false, false), (shown.Count, IsLoaded(atlas), IsLoaded(other), IsLoaded(third)));
    }
}
