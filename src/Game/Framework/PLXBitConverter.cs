/*
 * Converts ushort and long values to new byte arrays and back, lowest byte first, so 0x0102
 * becomes 02 01.
 */
using System.Buffers.Binary;

namespace Pobbles.Game;

/// <summary>Little-endian bytes of numbers, whatever the byte order of the machine.</summary>
public static class PLXBitConverter
{
    public static byte[] GetBytes(ushort a_Value)
    {
        byte[] bytes = new byte[2];
        BinaryPrimitives.WriteUInt16LittleEndian(bytes, a_Value);
        return bytes;
    }

    public static byte[] GetBytes(long a_Value)
    {
        byte[] bytes = new byte[8];
        BinaryPrimitives.WriteInt64LittleEndian(bytes, a_Value);
        return bytes;
    }

    /// <summary>
    /// Reads two bytes from the index on and ignores the rest; fewer than two left throws
    /// ArgumentOutOfRangeException.
    /// </summary>
    public static ushort ToUInt16(byte[] a_Bytes, int a_Index) => BinaryPrimitives.ReadUInt16LittleEndian(a_Bytes.AsSpan(a_Index));

    public static long ToInt64(byte[] a_Bytes, int a_Index) => BinaryPrimitives.ReadInt64LittleEndian(a_Bytes.AsSpan(a_Index));
}
