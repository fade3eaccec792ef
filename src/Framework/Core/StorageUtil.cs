using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.IO.Hashing;
using System.Text;
using Engine;
using Engine.Platform;
using Google.Protobuf;
using SDK;

namespace Framework;

/// <summary>
/// The player's save file "f.bytes" (4 bytes length, then the scrambled message), and masked preference values.
/// A save is written beside the old one, brought to the disk and swapped in; the last good one stays as "f.bak".
/// An unreadable file is put aside, never overwritten.
/// </summary>
public static class StorageUtil
{
    static byte[] cacheBuffer = new byte[10_240];
    static byte[]? _token;
    static readonly MemoryStream memoryStream = new(cacheBuffer);
    static readonly object writing = new();
    static byte[]? waiting;
    static long quietUntil;
    static Task writer = Task.CompletedTask;

    static StorageUtil() => Runtime.AtReset(() =>
    {
        CloseMessageStream();
        (_token, SaveFailed, quietUntil) = (null, null, 0);
    });

    static string SaveFile => Path.Combine(Folders.User, "f.bytes");
    static string BackupFile => Path.Combine(Folders.User, "f.bak");

    static byte[] Token => _token ?? throw new InvalidOperationException("InitToken has not run");

    /// <summary>The installation's id keys everything here. It must come first.</summary>
    public static void InitToken() => _token = Encoding.UTF8.GetBytes(DeviceHelper.GetDeviceId());

    // ---- the save file

    /// <summary>True: there is no save, a new player starts. Otherwise the save has been merged into the message.</summary>
    /// <exception cref="InvalidDataException">There were saves, and all are damaged.</exception>
    /// <exception cref="IOException">A save cannot be opened, so nobody knows what is in it.</exception>
    /// <exception cref="UnauthorizedAccessException">The same.</exception>
    public static bool LoadMessage<T>(ref T message) where T : class, IMessage<T>, new()
    {
        CloseMessageStream();
        message ??= new T();
        bool isDamaged = false;
        foreach (string file in (string[])[SaveFile, BackupFile])
        {
            if (!File.Exists(file)) continue;
            var bytes = ReadFile(file);
            if ((Read<T>(file, bytes) ?? ReadWithOtherId<T>(file, bytes)) is { } saved)
            {
                DeviceHelper.ConfirmId();
                message.MergeFrom(saved);
                if (file != SaveFile) CLogger.Log(ELoggerLevel.Error, "The save was restored from {0}", Path.GetFileName(file));
                return false;
            }
            bool isEmpty = bytes is [0, 0, 0, 0]; // a length of nothing: it never held progress
            if (!isEmpty) isDamaged = true;
            PutAside(file);
        }
        if (isDamaged) throw new InvalidDataException("no copy of the save can be read");
        return true;
    }

    static byte[] ReadFile(string file)
    {
        using var stream = SafeFile.Open(file);
        var bytes = new byte[stream.Length];
        try { stream.ReadExactly(bytes); }
        catch (IOException) { return []; } // the disk is damaged there
        return bytes;
    }

    /// <summary>The bytes that say how long the message is.</summary>
    const int LengthSize = 4;

    /// <summary>
    /// A message ends with the checksum of all before it, as one more field (2047, 32 bits) that other readers pass over.
    /// Without it a changed byte would go unnoticed, and soon be in the backup too.
    /// </summary>
    const int CheckSize = 6;
    static ReadOnlySpan<byte> CheckTag => [0xFD, 0x7F];

    static void Sign(Span<byte> message)
    {
        CheckTag.CopyTo(message[^CheckSize..]);
        BinaryPrimitives.WriteUInt32LittleEndian(message[^4..], Crc32.HashToUInt32(message[..^CheckSize]));
    }

    /// <summary>Takes the checksum off. Older saves have none.</summary>
    static bool IsWhole(ref ReadOnlySpan<byte> message)
    {
        if (message.Length < CheckSize || !message[^CheckSize..^4].SequenceEqual(CheckTag)) return true;
        uint check = BinaryPrimitives.ReadUInt32LittleEndian(message[^4..]);
        message = message[..^CheckSize];
        return check == Crc32.HashToUInt32(message);
    }

    static T? Read<T>(string file, byte[] bytes) where T : class, IMessage<T>, new()
    {
        try
        {
            int length = bytes.Length >= LengthSize ? BinaryPrimitives.ReadInt32LittleEndian(bytes) : 0;
            if (length <= 0 || length != bytes.Length - LengthSize)
            {
                CLogger.Log(ELoggerLevel.Error, "The game data load failed!!!");
                return null;
            }
            var payload = bytes[LengthSize..];
            Util.D1(payload, length, Token);
            ReadOnlySpan<byte> body = payload;
            if (!IsWhole(ref body)) throw new InvalidDataException("its checksum differs");
            var message = new T();
            message.MergeFrom(body);
            return message;
        }
        catch (Exception e) when (e is InvalidProtocolBufferException or InvalidDataException)
        {
            CLogger.Log(ELoggerLevel.Error, "{0} cannot be read: {1}", Path.GetFileName(file), e.Message);
            return null;
        }
    }

    static T? ReadWithOtherId<T>(string file, byte[] bytes) where T : class, IMessage<T>, new()
    {
        if (!DeviceHelper.TryOtherId()) return null;
        InitToken();
        if (Read<T>(file, bytes) is { } saved) return saved;
        DeviceHelper.TryOtherId();
        InitToken();
        return null;
    }

    static void PutAside(string file)
    {
        string name = Path.Combine(Folders.User, $"f.unreadable-{DateTime.UtcNow:yyyyMMdd-HHmmss}"), free = name + ".bytes";
        for (int i = 2; File.Exists(free); i++) free = $"{name}-{i}.bytes";
        try { File.Move(file, free); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            CLogger.Log(ELoggerLevel.Error, "the unreadable save stays where it is: {0}", e.Message);
        }
    }

    /// <summary>Encodes now, writes beside the game's own step. Of saves that come quickly one after another only the last is written.</summary>
    public static void SaveMessage<T>(T? message) where T : class, IMessage<T>
    {
        if (message == null) return;
        int size = message.CalculateSize();
        if (size == 0)
        {
            Log.Error("save game data the length is zero ");
            return;
        }
        var payload = new byte[size + CheckSize];
        message.WriteTo(payload.AsSpan(0, size));
        Sign(payload);
        Util.E1(payload, payload.Length, Token);
        var file = new byte[LengthSize + payload.Length];
        BinaryPrimitives.WriteInt32LittleEndian(file, payload.Length);
        payload.CopyTo(file, LengthSize);
        lock (writing)
        {
            waiting = file;
            if (writer.IsCompleted) writer = Task.Run(WriteWaiting);
        }
    }

    static void WriteWaiting()
    {
        while (true)
        {
            byte[]? file;
            lock (writing)
            {
                (file, waiting) = (waiting, null);
                if (file == null)
                {
                    writer = Task.CompletedTask;
                    return;
                }
            }
            try
            {
                DeviceHelper.KeepDeviceId();
                SafeFile.Write(SaveFile, file, keepOldAs: BackupFile);
                quietUntil = 0;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (Environment.TickCount64 < quietUntil) continue;
                quietUntil = Environment.TickCount64 + 60_000;
                MainThreadDispatcher.PostTask(() =>
                {
                    CLogger.Log(ELoggerLevel.Error, "the save could not be written: {0}", e.Message);
                    SaveFailed?.Invoke(e.Message);
                });
            }
        }
    }

    /// <summary>The disk is full or read-only: the player should know. Told once a minute until it works again; the old save is still there.</summary>
    public static event Action<string>? SaveFailed;

    /// <summary>Returns when everything is on the disk.</summary>
    public static void CloseMessageStream()
    {
        Task running;
        lock (writing) running = writer;
        running.Wait();
    }

    // ---- masked preference values

    public static void SaveInt32(string? key, int value) { if (!string.IsNullOrEmpty(key)) Store(key, RapidBitConverter.GetBytes(value, ref cacheBuffer)); }
    public static void SaveSingle(string? key, float value) { if (!string.IsNullOrEmpty(key)) Store(key, RapidBitConverter.GetBytes(value, ref cacheBuffer)); }
    public static void SaveString(string? key, string? value)
    {
        if (!string.IsNullOrEmpty(key)) Store(key, RapidBitConverter.GetBytes(value, ref cacheBuffer));
    }

    static void Store(string key, int length)
    {
        Util.E1(cacheBuffer, length, Token);
        Preferences.Set(key, RapidBitConverter.ToBase64String(cacheBuffer, 0, length));
    }

    static bool Has([NotNullWhen(true)] string? key) => !string.IsNullOrEmpty(key) && Preferences.Has(key);

    public static bool LoadInt32(string? key, ref int value)
    {
        if (!Has(key)) return false;
        LoadValue(key);
        value = RapidBitConverter.ToInt32(cacheBuffer, 0);
        return true;
    }

    public static bool LoadSingle(string? key, ref float value)
    {
        if (!Has(key)) return false;
        LoadValue(key);
        value = RapidBitConverter.ToSingle(cacheBuffer, 0);
        return true;
    }

    public static bool LoadString(string? key, ref string value)
    {
        if (!Has(key)) return false;
        value = RapidBitConverter.ToString(cacheBuffer, Math.Max(0, LoadValue(key)));
        return true;
    }

    /// <summary>Brings the bytes under the key into the shared buffer and returns how many there are.</summary>
    public static int LoadValue(string key)
    {
        if (!Has(key)) return 0;
        int length = RapidBitConverter.FromBase64String(Preferences.GetText(key), ref cacheBuffer);
        Util.D1(cacheBuffer, length, Token);
        return length;
    }

    public static int LoadValue(string key, out BinaryReader? reader)
    {
        int length = LoadValue(key);
        memoryStream.Position = 0;
        reader = length > 0 ? new BinaryReader(memoryStream, Encoding.UTF8, leaveOpen: true) : null;
        return length;
    }

    public static void GetWriter(out BinaryWriter writer)
    {
        memoryStream.Position = 0;
        writer = new BinaryWriter(memoryStream, Encoding.UTF8, leaveOpen: true);
    }

    public static void SaveCurrentMemory(string? key) { if (!string.IsNullOrWhiteSpace(key)) Store(key, (int)memoryStream.Position); }

    public static IStream? CreateValueItemInstance(EProtoValueType type)
    {
        switch (type)
        {
            case EProtoValueType.Int: return new IntValueItem();
            case EProtoValueType.Float: return new FloatValueItem();
            case EProtoValueType.String: return new StringValueItem();
        }
        Log.Error("CreateValueItemInstance The proto value type is undefine " + type);
        return null;
    }
}

/// <summary>Objects as plain JSON in a caller's buffer: reading never runs foreign code.</summary>
public static class LocalStorage
{
    static byte[]? memBuffer;

    public static void Initialize(byte[]? buffer = null) => memBuffer = buffer ?? new byte[10_240];

    public static void SaveData(object value, ref byte[] bytes, out int length)
    {
        length = 0;
        if (memBuffer == null) return;
        var json = System.Text.Json.JsonSerializer.SerializeToUtf8Bytes(value);
        json.CopyTo(bytes, 0);
        length = json.Length;
    }

    public static T? ReadData<T>(byte[] bytes, int length) =>
        memBuffer == null || length <= 0 ? default : System.Text.Json.JsonSerializer.Deserialize<T>(bytes.AsSpan(0, length));
}
