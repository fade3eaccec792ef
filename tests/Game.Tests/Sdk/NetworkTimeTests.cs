/*
 * Checks the network time against a small NTP server on the loopback address. Each test sets what
 * the server says, lets the game ask, and steps the runtime until the callback has put an answer
 * into a list. Server address, time source, check switch and patience are static, so the
 * constructor sets them for each test, and Dispose puts the patience back.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using NTP;
using SDK;

namespace Game.Tests.Sdk;

/// <summary>Tells the time as it is told to.</summary>
sealed class TimeServer : IDisposable
{
    readonly UdpClient socket = new(new IPEndPoint(IPAddress.Loopback, 0));

    public string Address => socket.Client.LocalEndPoint!.ToString()!;
    public DateTime Time;
    public bool IsSilent;
    /// <summary>Makes of an answer what somebody else sends before it, with another time.</summary>
    public Action<byte[]>? Spoil;

    public TimeServer(DateTime time)
    {
        Time = time;
        _ = Serve();
    }

    /// <summary>
    /// Nobody awaits this loop. It ends when Dispose closes the socket and the pending receive
    /// fails.
    /// </summary>
    async Task Serve()
    {
        while (true)
        {
            var question = await socket.ReceiveAsync();
            var answer = new byte[48];
            (answer[0], answer[1]) = (0x1C, 2);
            // The client's transmit time, bytes 40 to 47, comes back in bytes 24 to 31; this echo
            // ties an answer to its question.
            question.Buffer.AsSpan(40).CopyTo(answer.AsSpan(24));
            // Keeps the low 32 bits of the seconds since 1900, which start again at zero in
            // February 2036. The fraction after them, 1u << 31 of 2^32, adds 500 ms.
            BinaryPrimitives.WriteUInt32BigEndian(answer.AsSpan(40), (uint)(ulong)(Time - new DateTime(1900, 1, 1)).TotalSeconds);
            BinaryPrimitives.WriteUInt32BigEndian(answer.AsSpan(44), 1u << 31);
            if (IsSilent) continue;
            if (Spoil != null)
            {
                byte[] other = [.. answer];
                // Flips bit 16 of the seconds, a shift of 65536 s or about 18 hours, so that a
                // test notices when this answer is taken for the real one.
                other[41] ^= 1;
                Spoil(other);
                await socket.SendAsync(other, question.RemoteEndPoint);
            }
            await socket.SendAsync(answer, question.RemoteEndPoint);
        }
    }

    public void Dispose() => socket.Dispose();
}

public class NetworkTimeTests : GameTest
{
    static readonly DateTime now = new(2026, 3, 2, 8, 0, 0, DateTimeKind.Utc);

    readonly TimeServer server = new(now);
    readonly TimeSpan patienceBefore = NetworkTime.Patience;

    public NetworkTimeTests()
    {
        GUtil.channel = new() { timeServer = server.Address };
        SyncSystem.Source = new Progress.TestClock { Utc = now };
        SyncSystem.isOpenServerCheck = true;
        // Long enough that a slow machine does not turn a good answer into a timeout.
        NetworkTime.Patience = TimeSpan.FromMinutes(1);
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
        NetworkTime.Patience = patienceBefore;
        GC.SuppressFinalize(this);
    }

    static T Wait<T>(List<T> answers)
    {
        StepUntil(() => answers.Count > 0);
        return Assert.Single(answers);
    }

    [Fact]
    public void TellsTheServersTimeToTheMillisecondAlsoAfterItsCounterStartsAgain()
    {
        // 365 * 12 days after March 2026 is February 2038, past the restart of the 32-bit counter.
        foreach (int years in (int[])[0, 12])
        {
            server.Time = now.AddDays(365 * years);
            var answers = new List<(DateTime, ESyncRemoteState)>();
            NetworkTime.SyncNetworkTime((time, state) => answers.Add((time, state)));
            Assert.Equal((server.Time.AddMilliseconds(500), ESyncRemoteState.Success), Wait(answers));
        }
    }

    /// <summary>
    /// Each entry breaks one field: the echoed time, the mode (low three bits, 4 for a server, 3
    /// for a client), the leap bits (both set), the stratum (0) or the transmit time (zero).
    /// </summary>
    public static TheoryData<string, Action<byte[]>> Strangers => new()
    {
        { "to another question", static answer => answer[24] ^= 1 },
        { "from a client", static answer => answer[0] = 0x1B },
        { "from a clock that is not set", static answer => answer[0] |= 0xC0 },
        { "go away", static answer => answer[1] = 0 },
        { "no time", static answer => answer.AsSpan(40).Clear() },
    };

    [Theory, MemberData(nameof(Strangers))]
    public void OtherAnswersCountAsNone(string kind, Action<byte[]> spoil)
    {
        var answers = new List<(DateTime, ESyncRemoteState)>();
        server.Spoil = spoil;
        NetworkTime.SyncNetworkTime((time, state) => answers.Add((time, state)));
        Assert.True((now.AddMilliseconds(500), ESyncRemoteState.Success) == Wait(answers), kind);
    }

    [Fact]
    public void WithoutAnAnswerTheDevicesTimeServes()
    {
        var answers = new List<(DateTime, ESyncRemoteState)>();
        server.IsSilent = true;
        NetworkTime.Patience = TimeSpan.FromMilliseconds(50);
        NetworkTime.SyncNetworkTime((time, state) => answers.Add((time, state)));
        Assert.Equal((now, ESyncRemoteState.Failed), Wait(answers));
    }

    /// <summary>
    /// The limit lies between 4 and 6 minutes. Without the check the answer comes during the call
    /// itself, hence the count of 1 before any step.
    /// </summary>
    [Theory]
    [InlineData(4, true, ESyncRemoteState.Success)]
    [InlineData(-6, true, ESyncRemoteState.TimeError)]
    [InlineData(-6, false, ESyncRemoteState.Success)]
    public void TheDevicesClockMayBeALittleOff(double minutes, bool isChecked, ESyncRemoteState expected)
    {
        SyncSystem.isOpenServerCheck = isChecked;
        var answers = new List<ESyncRemoteState>();
        server.Time = now.AddMinutes(minutes);
        SyncSystem.SyncServerTime(answers.Add);
        Assert.Equal(isChecked ? 0 : 1, answers.Count);
        Assert.Equal(expected, Wait(answers));
    }
}
