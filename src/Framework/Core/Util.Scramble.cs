/*
 * Scrambles bytes and integers reversibly, in three pairs of methods where D undoes E. E1 and D1
 * use the caller's key and a running sum; StorageUtil uses them with its token. E2 and D2 apply a
 * fixed keystream that is generated once, and E3 and D3 apply the four bytes of g to an integer.
 * Changing a constant here makes values scrambled with the old one unreadable.
 */
using System.Buffers.Binary;

namespace Framework;

// Three small scramblers for what the game stores. They hide, they don't protect.
public static partial class Util
{
    const uint KeystreamSeed = 0x51A7B33D, KeystreamFactor = 1664525, KeystreamStep = 1013904223;

    static readonly byte[] g = [0x5A, 0xC3, 0x19, 0x7E], converArr = new byte[4];
    static byte[]? _unknow;

    /// <summary>The keystream of E2 and D2.</summary>
    public static byte[] unknow
    {
        get
        {
            if (_unknow != null) return _unknow;
            _unknow = new byte[128];
            uint seed = KeystreamSeed;
            for (int i = 0; i < _unknow.Length; i++) _unknow[i] = RandomEx(ref seed);
            return _unknow;
        }
    }

    public static byte RandomEx(ref uint seed)
    {
        // Wraps at 32 bits. The new state goes back through ref, so the next call continues the
        // sequence.
        seed = seed * KeystreamFactor + KeystreamStep;
        return (byte)(seed >> 16);
    }

    /// <summary>Each byte depends on all before it.</summary>
    public static void E1(byte[] data, int length, byte[] key)
    {
        CheckKey(key);
        byte sum = 0;
        for (int i = 0; i < length; i++)
        {
            // Wraps at 256. With the one-byte key 1, the data 5, 5 becomes 4, 8.
            sum += (byte)(data[i] ^ key[i % key.Length]);
            data[i] = sum;
        }
    }

    public static void D1(byte[] data, int length, byte[] key)
    {
        CheckKey(key);
        byte before = 0;
        for (int i = 0; i < length; i++)
        {
            byte now = data[i];
            // Subtracting the previous scrambled byte undoes the sum: 4, 8 gives 4, 4, and the key
            // 1 turns that into 5, 5.
            data[i] = (byte)((byte)(now - before) ^ key[i % key.Length]);
            before = now;
        }
    }

    static void CheckKey(byte[] key)
    {
        if (key.Length == 0) throw new ArgumentException("the key is empty", nameof(key));
    }

    public static void E2(byte[] data)
    {
        for (int i = 0; i < data.Length; i++) data[i] ^= unknow[i % unknow.Length];
    }

    /// <summary>
    /// XOR with the same keystream twice restores the data.
    /// </summary>
    public static void D2(byte[] data) => E2(data);

    public static int E3(int value)
    {
        // One scratch array serves all calls, so they must not overlap.
        var bytes = converArr;
        I2B(value, ref bytes);
        for (int i = 0; i < 4; i++) bytes[i] ^= g[i];
        return B2I(ref bytes);
    }

    public static int D3(int value) => E3(value);
    public static void I2B(int value, ref byte[] bytes) => BinaryPrimitives.WriteInt32LittleEndian(bytes, value);
    public static int B2I(ref byte[] bytes) => BinaryPrimitives.ReadInt32LittleEndian(bytes);
}
