using System.Buffers.Binary;
using System.Text;

namespace Framework;

/// <summary>Plain values to bytes and back inside a buffer of the caller's, and Base64 into it. Little-endian.</summary>
public static class RapidBitConverter
{
    public const int BOOLEAN_BIT = 1, SHORT_BIT = 2, INT_BIT = 4, LONG_BIT = 8;

    public static readonly bool isLittleEndian = BitConverter.IsLittleEndian;
    static readonly UTF8Encoding utf8Encoder = new(false, throwOnInvalidBytes: true);

    public static int GetBytes(bool value, ref byte[] buffer) { buffer[0] = value ? (byte)1 : (byte)0; return BOOLEAN_BIT; }
    public static int GetBytes(char value, ref byte[] buffer) => GetBytes((short)value, ref buffer);
    public static int GetBytes(short value, ref byte[] buffer) { BinaryPrimitives.WriteInt16LittleEndian(buffer, value); return SHORT_BIT; }
    public static int GetBytes(int value, ref byte[] buffer) { BinaryPrimitives.WriteInt32LittleEndian(buffer, value); return INT_BIT; }
    public static int GetBytes(long value, ref byte[] buffer) { BinaryPrimitives.WriteInt64LittleEndian(buffer, value); return LONG_BIT; }
    public static int GetBytes(ushort value, ref byte[] buffer) => GetBytes((short)value, ref buffer);
    public static int GetBytes(uint value, ref byte[] buffer) => GetBytes((int)value, ref buffer);
    public static int GetBytes(ulong value, ref byte[] buffer) => GetBytes((long)value, ref buffer);
    public static int GetBytes(float value, ref byte[] buffer) => GetBytes(BitConverter.SingleToInt32Bits(value), ref buffer);
    public static int GetBytes(double value, ref byte[] buffer) => GetBytes(BitConverter.DoubleToInt64Bits(value), ref buffer);
    public static int GetBytes(string? value, ref byte[] buffer) => string.IsNullOrEmpty(value) ? 0 : utf8Encoder.GetBytes(value, buffer);

    public static bool ToBoolean(byte[] buffer, int start) => buffer[start] != 0;
    public static char ToChar(byte[] buffer, int start) => (char)ToInt16(buffer, start);
    public static short ToInt16(byte[] buffer, int start) => BinaryPrimitives.ReadInt16LittleEndian(buffer.AsSpan(start));
    public static int ToInt32(byte[] buffer, int start) => BinaryPrimitives.ReadInt32LittleEndian(buffer.AsSpan(start));
    public static long ToInt64(byte[] buffer, int start) => BinaryPrimitives.ReadInt64LittleEndian(buffer.AsSpan(start));
    public static ushort ToUInt16(byte[] buffer, int start) => (ushort)ToInt16(buffer, start);
    public static uint ToUInt32(byte[] buffer, int start) => (uint)ToInt32(buffer, start);
    public static ulong ToUInt64(byte[] buffer, int start) => (ulong)ToInt64(buffer, start);
    public static float ToSingle(byte[] buffer, int start) => BitConverter.Int32BitsToSingle(ToInt32(buffer, start));
    public static double ToDouble(byte[] buffer, int start) => BitConverter.Int64BitsToDouble(ToInt64(buffer, start));

    public static string ToString(byte[] buffer, int length) => utf8Encoder.GetString(buffer, 0, length);
    public static string ToString(byte[] buffer) => ToString(buffer, buffer.Length);
    /// <summary>The bytes as hexadecimal digits: 0A-FF-00.</summary>
    public static string ToString(byte[] buffer, int start, int count) => count == 0 || buffer.Length == 0 ? "" : BitConverter.ToString(buffer, start, count);
    public static char GetHexValue(int index) => "0123456789ABCDEF"[index];

    public static string ToBase64String(byte[] buffer, int start, int count) => Convert.ToBase64String(buffer, start, count);

    /// <summary>Clears the buffer, then decodes into it. Returns the number of bytes, or -1 when they do not fit.</summary>
    public static int FromBase64String(string text, ref byte[] buffer)
    {
        if (text == null) throw new ArgumentNullException(nameof(text), "input string is null");
        Array.Clear(buffer);
        int padding = text.AsSpan().Count('=');
        if (padding >= 3) throw new FormatException($"FromBase64ComputeResultLength the padding is invalid {padding}");

        // Four digits of 6 bits each make three bytes.
        int written = 0, digits = 0, bits = 0;
        for (int i = 0; i < text.Length; i++)
        {
            char c = text[i];
            if (IsBlank(c)) continue;
            if (c == '=') return WriteLastBytes(text.AsSpan(i), buffer, written, digits, bits);
            bits = (bits << 6) | c switch
            {
                >= 'A' and <= 'Z' => c - 'A',
                >= 'a' and <= 'z' => c - 'a' + 26,
                >= '0' and <= '9' => c - '0' + 52,
                '+' => 62,
                '/' => 63,
                _ => throw new FormatException("FromBase64Decode decode failed"),
            };
            if (++digits < 4) continue;
            if (written + 3 > buffer.Length) return -1;
            (buffer[written], buffer[written + 1], buffer[written + 2]) = ((byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
            (written, digits, bits) = (written + 3, 0, 0);
        }
        return digits == 0 ? written : throw new FormatException("FromBase64Decode the char array length is invalid");
    }

    static bool IsBlank(char c) => c is ' ' or '\t' or '\n' or '\r';

    /// <summary>The last group has fewer than four digits; signs that only fill it up follow.</summary>
    static int WriteLastBytes(ReadOnlySpan<char> rest, byte[] buffer, int written, int digits, int bits)
    {
        int padding = 0;
        foreach (char c in rest)
            if (c == '=') padding++;
            else if (!IsBlank(c)) throw new FormatException("FromBase64Decode '=' is not ok at places other than the end");
        if (digits + padding != 4 || digits < 2) throw new FormatException("FromBase64Decode the char array length is invalid");
        int count = digits - 1;
        if (written + count > buffer.Length) return -1;
        bits <<= 6 * padding;
        buffer[written] = (byte)(bits >> 16);
        if (count == 2) buffer[written + 1] = (byte)(bits >> 8);
        return written + count;
    }
}
