/*
 * Runs the real-name check against a local HTTP server that plays both the account service and the
 * time service. Each case fixes the two account answers and the device's clock, then compares the
 * resulting state. The test also looks at the first request sent and at the files left in a
 * temporary user folder.
 */
using System.Net;
using System.Text;
using Engine.Platform;
using SDK;

namespace Game.Tests.Sdk;

public class RealNameTests : GameTest
{
    readonly string folder = Directory.CreateTempSubdirectory("realname-").FullName;
    readonly HttpListener server;

    public RealNameTests()
    {
        Folders.User = folder;
        server = TestServer.Listen(out string host);
        AntiAddictionSDK.Instance.Init(new() { accountHost = host, timeHost = host });
    }

    public override void Dispose()
    {
        base.Dispose();
        // Closing the server makes the pending GetContextAsync fail, which ends the loop that the
        // test started.
        server.Close();
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
    }

    /// <param name="local">A weekday and a time on this computer; the service for the time does not answer.</param>
    [Theory]
    [InlineData("""{"code":0}""", """{"obj":{"age":18}}""", "2026-03-04T12:00", StateCode.Success)]
    [InlineData("""{"code":0}""", """{"obj":{"age":12}}""", "2026-03-04T20:15", StateCode.IsChild)]
    [InlineData("""{"code":0}""", """{"obj":{"age":12}}""", "2026-03-07T20:15", StateCode.Success)]
    [InlineData("""{"code":0}""", """{"obj":{}}""", "2026-03-07T21:00", StateCode.IsChild)]
    [InlineData("""{"code":7}""", "", "2026-03-04T12:00", StateCode.Paramerror)]
    [InlineData("nonsense", "", "2026-03-04T12:00", StateCode.Jsonerror)]
    [InlineData(null, "", "2026-03-04T12:00", StateCode.Neterror)]
    public void WhoMayPlay(string? auth, string status, string local, StateCode expected)
    {
        // The time is read as UTC and the clock's offset is zero, so local time is exactly what
        // the case says. 4 March 2026 is a Wednesday and 7 March a Saturday: at 20:15 a child of
        // 12 is refused on the first and let in on the second.
        var now = DateTimeOffset.Parse(local + "Z", System.Globalization.CultureInfo.InvariantCulture);
        var clock = new Progress.TestClock { Offset = TimeSpan.Zero, Utc = now };
        SyncSystem.Source = clock;
        var sent = new List<string>();
        _ = Task.Run(async () =>
        {
            while (server.IsListening)
            {
                var context = await server.GetContextAsync();
                // Read before the answer goes out, so sent[0] exists by the time the game reports
                // a state, even after a 500.
                sent.Add(await new StreamReader(context.Request.InputStream).ReadToEndAsync());
                // Paths other than these two, and a null auth, get a 500.
                string? answer = context.Request.RawUrl!.EndsWith("/auth") ? auth : context.Request.RawUrl.EndsWith("/status") ? status : null;
                if (answer == null) context.Response.StatusCode = 500;
                else context.Response.OutputStream.Write(Encoding.UTF8.GetBytes(answer));
                context.Response.Close();
            }
        });
        var answers = new List<StateCode>();
        AntiAddictionSDK.Instance.Realname("小明", "110101", "id", answers.Add);
        AntiAddictionSDK.Instance.Realname("小明", "110101", "id", answers.Add); // pressed twice
        StepUntil(() => answers.Count > 0);
        Assert.Equal([expected], answers);
        Assert.Contains("\"idname\":\"小明\"", sent[0]);
        // The name must reach the service, but the identity number must not stand readable in a
        // saved file.
        Assert.DoesNotContain("110101", string.Concat(Directory.GetFiles(folder).Select(File.ReadAllText)));
    }
}
