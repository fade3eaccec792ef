using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine;
using Framework;

namespace Game.Tests;

/// <summary>A web server on this machine that can fail in many ways.</summary>
sealed class TestServer : IDisposable
{
    public const string Table = "data/configs/a.bytes", Bundle = "a.bytes";

    readonly HttpListener listener;
    public readonly string Address;
    public readonly Dictionary<string, byte[]> Files = [];
    /// <summary>Answers that a path gets in place of its file, in turn; the last one stays.</summary>
    public readonly Dictionary<string, string[]> Faults = [];
    public readonly List<string> Requests = [];
    public string? PostedAs { get; private set; }
    static TestServer? current;

    /// <summary>Nobody need wait for an answer from this address.</summary>
    public static bool IsSilent(string url) => current is { } server && url.StartsWith(server.Address)
        && server.Faults.GetValueOrDefault(url[(server.Address.Length + 1)..]) is ["silence"];

    public TestServer()
    {
        listener = Listen(out Address);
        listener.BeginGetContext(Serve, null);
        current = this;
    }

    /// <summary>At a port that nobody uses.</summary>
    public static HttpListener Listen(out string address)
    {
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}";
        }
        var listener = new HttpListener { Prefixes = { address + "/" } };
        listener.Start();
        return listener;
    }

    void Serve(IAsyncResult result)
    {
        if (!listener.IsListening) return;
        HttpListenerContext context;
        try { context = listener.EndGetContext(result); }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { return; }
        listener.BeginGetContext(Serve, null);
        string path = context.Request.Url!.AbsolutePath[1..], fault = "";
        lock (Requests)
        {
            if (context.Request.HttpMethod == "POST")
            {
                path += " " + new StreamReader(context.Request.InputStream).ReadToEnd();
                PostedAs = context.Request.ContentType;
            }
            int before = Requests.Count(p => p == path);
            Requests.Add(path);
            if (Faults.TryGetValue(path, out var faults)) fault = faults[Math.Min(before, faults.Length - 1)];
        }
        if (fault == "silence") return;
        var answer = context.Response;
        try
        {
            byte[] body = fault == "nonsense" ? "<html>Welcome to the hotel</html>"u8.ToArray() : Files.GetValueOrDefault(path, []);
            answer.StatusCode = fault == "error" || !Files.ContainsKey(path) ? 500 : 200;
            answer.ContentLength64 = body.Length;
            answer.OutputStream.Write(body, 0, fault == "cut" ? body.Length / 2 : body.Length);
            if (fault == "cut") answer.Abort();
            else answer.Close();
        }
        catch (Exception e) when (e is HttpListenerException or InvalidOperationException or IOException) { } // the game hung up
    }

    /// <summary>Puts a version there whose one table holds its number.</summary>
    public void Publish(byte version)
    {
        string folder = Directory.CreateTempSubdirectory("publish-").FullName;
        string bundle = Path.Combine(folder, Bundle), list = Path.Combine(folder, "u.d");
        Engine.Bundle.Write(bundle, [("bytes", Table, [("bytes", [version])])]);
        var item = new ResourceItem { assetHash = NativeTool.LowerPathToHash(Table), bundleName = Bundle, fileMd5 = NativeTool.FileToMd5(bundle) };
        ResourceUtil.WriteResourceUpdateList(list, new ResourceUpdateList { items = { [item.assetHash] = item } });
        byte[] scrambled = File.ReadAllBytes(list);
        Util.E2(scrambled);

        byte[] record = Encoding.UTF8.GetBytes($$"""{"app_mini":{{version}},"res_url":"{{Address}}/res"}""");
        for (int i = 0; i < version; i++) Files[$"v0.0.{i}/Android/game.json"] = record;
        Files[$"res/v0.0.{version}/Android/u.d"] = scrambled;
        Files[$"res/v0.0.{version}/Android/{Bundle}"] = File.ReadAllBytes(bundle);
        Directory.Delete(folder, true);
    }

    public void Dispose() => listener.Close();
}

public class PatchTests : ShippedTest
{
    const string Table = TestServer.Table, Bundle = TestServer.Bundle;

    readonly TestServer server = new();
    HttpManager http = null!;
    PatchManager manager = null!;

    public PatchTests() => Restart();

    public override void Dispose()
    {
        base.Dispose();
        server.Dispose();
    }

    void Restart()
    {
        Runtime.Reset();
        CLogger.SetEnable(true);
        Errors.Clear();
        Log.Written += (level, text) => { if (level == Log.Level.Error) Errors.Add(text); };
        Engine.Platform.Folders.User = Folder;
        Setting.config = new SettingConfig { remoteUrl = server.Address };
        var o = new SceneObject("root");
        (http, manager) = (o.AddComponent<HttpManager>(), o.AddComponent<PatchManager>());
    }

    /// <summary>Starts the game as start-up does: was there an update, and which version of the table is used (0: none)?</summary>
    (bool Updated, int Version) Check()
    {
        (bool, ResourceUpdateList?)? answer = null;
        manager.CheckUpdate(http, (success, list) => answer = (success, list));
        StepUntil(() => answer != null);
        ResourceManager.Instance.LoadResourceItemInfo(answer!.Value.Item2);
        int version = -1;
        ResourceManager.Instance.LoadSync(Table, (_, info) => version = info.Require<BytesAsset>(null)!.Bytes[0], (_, _) => version = 0);
        StepUntil(() => version >= 0);
        return (answer.Value.Item1, version);
    }

    [Fact]
    public void NewContentArrivesAndStays()
    {
        Assert.Equal((false, 0), Check());
        server.Publish(1);
        Restart();
        Assert.Equal((true, 1), Check());
        Restart();
        server.Requests.Clear();
        Assert.Equal((false, 1), Check());
        Assert.DoesNotContain(server.Requests, path => path.EndsWith(Bundle));

        // Offline, nobody is asked.
        Restart();
        server.Requests.Clear();
        Setting.config.remoteUrl = "";
        Assert.Equal((false, 1), Check());
        Assert.Equal((0, 0), (server.Requests.Count, Errors.Count));

        // A file that has gone comes again; without the server the shipped content serves.
        File.Delete(Path.Combine(Folder, "data", Bundle));
        Restart();
        server.Files.Remove("v0.0.1/Android/game.json", out _);
        Assert.Equal((false, 0), Check());
        server.Publish(2);
        Restart();
        Assert.Equal((true, 2), Check());

        // A newer program brings newer content itself.
        Restart();
        Setting.config.app_minor = 1;
        Assert.Equal((false, 0), Check());
    }

    [Theory]
    [InlineData("v0.0.1/Android/game.json", "error")]
    [InlineData("v0.0.1/Android/game.json", "nonsense")]
    [InlineData("v0.0.1/Android/game.json", "silence")]
    [InlineData("res/v0.0.2/Android/u.d", "nonsense")]
    [InlineData("res/v0.0.2/Android/u.d", "silence")]
    [InlineData("res/v0.0.2/Android/a.bytes", "error")]
    [InlineData("res/v0.0.2/Android/a.bytes", "cut")]
    [InlineData("res/v0.0.2/Android/a.bytes", "nonsense")]
    [InlineData("res/v0.0.2/Android/a.bytes", "silence")]
    public void WhateverTheServerDoesTheInstalledVersionGoesOn(string path, string fault)
    {
        server.Publish(1);
        Check();
        server.Publish(2);
        Restart();
        server.Faults[path] = [fault];
        Assert.Equal((false, 1), Check());
        Restart();
        server.Faults.Clear();
        Assert.Equal((true, 2), Check());
    }

    [Theory]
    [InlineData(1)] // the old bundles had stepped aside, and there are no complete new ones
    [InlineData(2)] // there are
    public void AProgramKilledDuringTheExchangeFindsWholeContent(int version)
    {
        server.Publish(1);
        Check();
        string installed = Path.Combine(Folder, "data"), side = installed + ".new";
        if (version == 2)
        {
            Directory.Move(installed, side + "1");
            server.Publish(2);
            Restart();
            Check();
            Directory.Move(installed, side);
            Directory.Move(side + "1", installed);
        }
        Directory.Move(installed, installed + ".old");
        Restart();
        Setting.config.remoteUrl = "";
        Assert.Equal((false, version), Check());
        Assert.False(Directory.Exists(installed + ".old"));
    }

    [Fact]
    public void ANewerProgramIsBroughtButTheGameGoesOn()
    {
        server.Files["v0.0.0/Android/game.json"] = Encoding.UTF8.GetBytes($$"""{"app_minor":1,"app_url":"{{server.Address}}/program"}""");
        server.Files["Android/apk.json"] = """{"app_minor":1,"app_url":"https://example.org/new"}"""u8.ToArray();
        server.Files["program"] = new byte[1000];
        server.Faults["program"] = ["cut", "error", ""];
        Assert.Equal((false, 0), Check());
        StepUntil(() => Directory.GetFiles(Folder, "*.apk").Length > 0 && manager.APKUrl.Length > 0);
        Assert.Equal(1000, new FileInfo(Directory.GetFiles(Folder, "*.apk").Single()).Length);
        Assert.Equal(("https://example.org/new", true), (manager.APKUrl, manager.remoteAPkVers!.CheckAppicationUpdate(["0", "0", "99"])));
        Assert.Equal(3, server.Requests.Count(path => path == "program"));
        foreach (string address in (string[])["http://example.org", "file:///bin/true", "/bin/true", "example.org", ""])
            Assert.False(Engine.Platform.GameWindow.OpenAddress(address));
    }

    [Fact]
    public void FiveDownloadsAtATimeAndFiveAttemptsForEach()
    {
        server.Files["good"] = "车"u8.ToArray();
        server.Faults["bad"] = ["error"];
        server.Faults["slow"] = ["silence"];
        var results = new List<(bool, string?)>();
        for (int i = 0; i < 5; i++) http.Request(server.Address + (i == 0 ? "/bad" : "/slow"), (success, _, _, text) => results.Add((success, text)));
        http.Request(server.Address + "/good", (success, _, _, text) => results.Add((success, text)));
        StepUntil(() => results.Count == 2);
        Assert.Equal([(false, null), (true, "车")], results);
        lock (server.Requests) Assert.Equal(["bad", "bad", "bad", "bad", "bad", "good"], server.Requests.Where(path => path != "slow"));
        // Half a minute of silence ends an attempt, and the next one begins.
        Runtime.Steps(31 * 60);
        Assert.True(SpinWait.SpinUntil(() => { lock (server.Requests) return server.Requests.Count(path => path == "slow") > 4; }, 60_000));
    }

    [Theory]
    [InlineData("http://example.org/u.d")]
    [InlineData("")]
    public void OnlySafeAddressesAreAsked(string url)
    {
        bool? arrived = null;
        http.Request(url, (success, _, _, _) => arrived = success);
        Assert.Equal((false, 1), (arrived, Errors.Count));
    }

    [Fact]
    public void RecordsArePostedAndDataFetched()
    {
        var web = new SceneObject("web").AddComponent<WebRequestManager>();
        Log.Written += (_, text) => Assert.DoesNotContain("\"", text); // what is sent is nobody's business
        var record = new Dictionary<string, string> { ["id"] = "\"1\"" };
        object? failed = null;
        bool? arrived = null;
        (bool, string)? fetched = null;
        web.Post(server.Address + "/none", record, back => failed = back);
        server.Files["""list [{"a":"b"}]"""] = [];
        web.Post(server.Address + "/list", [new() { ["a"] = "b" }], ok => arrived = ok);
        server.Files["text"] = "hi"u8.ToArray();
        web.Request(server.Address + "/text", (ok, _, text) => fetched = (ok, text));
        StepUntil(() => failed != null && arrived != null && fetched != null);
        Assert.Equal((record, true, (true, "hi")), (failed, arrived, fetched!.Value));
        Assert.Contains("""none {"id":"\"1\""}""", server.Requests);
        Assert.Equal("application/json", server.PostedAs);
        web.Request("", (ok, _, text) => fetched = (ok, text));
        Assert.Equal((false, ""), fetched);
    }

    [Fact]
    public void TuningValuesComeFromTheServerOrStay()
    {
        Global.HttpManager = http;
        var remote = new SceneObject("remote").AddComponent<RemoteCfgManager>();
        var values = remote.RemoteConfig;
        Assert.Equal((50, 120, 100, 2), (values.interCdFromBattle, values.interCdFromOther, values.interCDAfterRv, values.sixStageDiamondNeed));
        server.Files["Android/remote_config.json"] = """{"sixStageDiamondNeed":5}"""u8.ToArray();
        remote.CheckUpdate();
        StepUntil(() => remote.RemoteConfig.sixStageDiamondNeed == 5);
        Assert.Equal(50, remote.RemoteConfig.interCdFromBattle);
    }

    [Fact]
    public void WithoutTuningValuesTheUsualOnesHold()
    {
        Global.HttpManager = http;
        var remote = new SceneObject("remote").AddComponent<RemoteCfgManager>();
        server.Files["Android/remote_config.json"] = [];
        server.Faults["Android/remote_config.json"] = ["nonsense"];
        remote.CheckUpdate();
        StepUntil(() => Errors.Count > 1);
        Assert.StartsWith("load remote config failed", Errors[^1]);
        Assert.Equal(2, remote.RemoteConfig.sixStageDiamondNeed);
        Setting.config.remoteUrl = "";
        remote.CheckUpdate();
        Runtime.Steps(10);
        Assert.Equal((1, 2), (server.Requests.Count, Errors.Count));
    }
}
