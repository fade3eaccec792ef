using System.Buffers.Binary;
using System.Net.Sockets;
using System.Security.Cryptography;
using Engine;
using Game;

namespace NTP;

/// <summary>Asks a time server what time it is, beside the game.</summary>
public static class NetworkTime
{
    const int Port = 123, PacketSize = 48;
    /// <summary>Where the time stamps lie in a packet: the sender's own, and in an answer the one that it repeats.</summary>
    const int SentStamp = 40, RepeatedStamp = 24, StampSize = 8;
    static readonly DateTime epoch = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    internal static TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>A host, with or without a port; empty as long as a build names none.</summary>
    public static string TIME_SERVER_URL => SDK.GUtil.GetBuildConfig()?.timeServer ?? "";

    /// <param name="onResult">Told once, in a later step: the server's time, or the device's when the state is no success.</param>
    public static void SyncNetworkTime(Action<DateTime, ESyncRemoteState> onResult) => Beside.Run(TIME_SERVER_URL, async () =>
    {
        var (time, state) = (SyncSystem.Source.GetUtcNow().UtcDateTime, ESyncRemoteState.Success);
        try { time = await Ask(TIME_SERVER_URL); }
        catch (Exception e)
        {
            state = e is SocketException { SocketErrorCode: SocketError.NetworkUnreachable or SocketError.HostUnreachable }
                ? ESyncRemoteState.NetNotReachable : ESyncRemoteState.Failed;
            Log.Warning($"the time server does not answer: {e.Message}");
        }
        MainThreadDispatcher.PostTask(() => onResult(time, state));
    });

    static async Task<DateTime> Ask(string server)
    {
        using var end = new CancellationTokenSource(Patience);
        var address = new Uri("ntp://" + server);
        using var socket = new UdpClient();
        // Connected, it takes nothing from anybody else.
        await socket.Client.ConnectAsync(address.DnsSafeHost, address.Port > 0 ? address.Port : Port, end.Token);
        var question = new byte[PacketSize];
        question[0] = 0x1B; // version 3, a client
        // The server repeats our time stamp. A random one shows that the answer is not made up by a stranger.
        RandomNumberGenerator.Fill(question.AsSpan(SentStamp));
        await socket.SendAsync(question, end.Token);
        while (true)
        {
            var answer = (await socket.ReceiveAsync(end.Token)).Buffer;
            if (IsAnswer(answer, question)) return Time(answer.AsSpan(SentStamp));
        }
    }

    /// <summary>From a server that knows the time, and to this question.</summary>
    static bool IsAnswer(byte[] answer, byte[] question)
    {
        if (answer.Length < PacketSize) return false;
        bool isServer = (answer[0] & 7) == 4, knowsTime = answer[0] >> 6 != 3 && answer[1] is > 0 and < 16;
        return isServer && knowsTime && answer.AsSpan(RepeatedStamp, StampSize).SequenceEqual(question.AsSpan(SentStamp))
            && answer.AsSpan(SentStamp, StampSize).ContainsAnyExcept((byte)0);
    }

    /// <summary>Seconds since 1900 and a fraction. The seconds start again at 0 in 2036.</summary>
    static DateTime Time(ReadOnlySpan<byte> stamp)
    {
        ulong seconds = BinaryPrimitives.ReadUInt32BigEndian(stamp), fraction = BinaryPrimitives.ReadUInt32BigEndian(stamp[4..]);
        if (seconds < 1UL << 31) seconds += 1UL << 32;
        return epoch.AddMilliseconds(seconds * 1000 + (fraction * 1000 >> 32));
    }
}
