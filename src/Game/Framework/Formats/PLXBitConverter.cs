/*
 * Converts between single values and bytes in an order that does not depend on the processor.
 * Writing and reading both pass through InOrder, so a value written on one machine reads back the
 * same on another.
 */
using System.Runtime.InteropServices;

namespace Pobbles.Game;

/// <summary>Like <see cref="BitConverter"/>, but always little-endian.</summary>
public static class PLXBitConverter
{
    public static byte[] GetBytes<T>(T a_Value)
        where T : unmanaged => InOrder(MemoryMarshal.AsBytes([a_Value]).ToArray());

    /// <summary>
    /// Any non-zero byte counts as true.
    /// </summary>
    public static bool ToBoolean(byte[] a_Bytes, int a_Index) => a_Bytes[a_Index] != 0;

    public static char ToChar(byte[] a_Bytes, int a_Index) => Read<char>(a_Bytes, a_Index);

    public static short ToInt16(byte[] a_Bytes, int a_Index) => Read<short>(a_Bytes, a_Index);

    public static ushort ToUInt16(byte[] a_Bytes, int a_Index) => Read<ushort>(a_Bytes, a_Index);

    public static int ToInt32(byte[] a_Bytes, int a_Index) => Read<int>(a_Bytes, a_Index);

    public static uint ToUInt32(byte[] a_Bytes, int a_Index) => Read<uint>(a_Bytes, a_Index);

    public static long ToInt64(byte[] a_Bytes, int a_Index) => Read<long>(a_Bytes, a_Index);

    public static ulong ToUInt64(byte[] a_Bytes, int a_Index) => Read<ulong>(a_Bytes, a_Index);

    public static float ToSingle(byte[] a_Bytes, int a_Index) => Read<float>(a_Bytes, a_Index);

    public static double ToDouble(byte[] a_Bytes, int a_Index) => Read<double>(a_Bytes, a_Index);

    /// <summary>
    /// AsSpan throws if fewer than sizeof(T) bytes remain at the index. ToArray makes a copy, so
    /// that a reversal leaves the caller's array untouched.
    /// </summary>
    static unsafe T Read<T>(byte[] a_Bytes, int a_Index)
        where T : unmanaged => MemoryMarshal.Read<T>(InOrder(a_Bytes.AsSpan(a_Index, sizeof(T)).ToArray()));

    /// <summary>
    /// Reverses in place and returns the same array, so pass only an array that nobody else uses.
    /// The int 1 is stored as 01 00 00 00.
    /// </summary>
    static byte[] InOrder(byte[] a_Bytes)
    {
        if (!BitConverter.IsLittleEndian)
            Array.Reverse(a_Bytes);
        return a_Bytes;
    }
}
