/*
 * Builds a message in one growing buffer, of which the first m_Length bytes are written. The
 * generated WriteFields methods call one typed method per value, and each puts a varint header
 * before the value. Reserve makes room without moving m_Length, so its caller advances m_Length
 * after writing. Strings and nested messages, whose encoded size is not known beforehand, are
 * enclosed by BeginSized and EndSized.
 */
using System.Buffers.Binary;
using System.Text;

namespace Pobbles.GameNet;

/// <summary>Appends fields in the Protocol Buffers wire format. A header is the field number and the wire type in one number.</summary>
public sealed class ProtoWriter
{
    const int MAX_VARINT = 10;

    byte[] m_Buffer = new byte[1024];
    int m_Length;

    /// <summary>
    /// A view of the buffer, not a copy; take it after the last write, since growth replaces the
    /// buffer.
    /// </summary>
    public ReadOnlySpan<byte> Written => m_Buffer.AsSpan(0, m_Length);

    internal void Bool(int a_Header, bool a_Value) => Number(a_Header, a_Value ? 1UL : 0UL);

    /// <summary>
    /// Sign-extends, so -1 takes ten bytes on the wire.
    /// </summary>
    internal void Int32(int a_Header, int a_Value) => Number(a_Header, (ulong)(long)a_Value);

    internal void Int64(int a_Header, long a_Value) => Number(a_Header, (ulong)a_Value);

    /// <summary>
    /// Zigzag keeps small negative numbers short: -2 becomes -4 ^ -1 = 3, a single byte.
    /// </summary>
    internal void SInt32(int a_Header, int a_Value) => Number(a_Header, (uint)((a_Value << 1) ^ (a_Value >> 31)));

    internal void Enum(int a_Header, int a_Value, EnumMembers a_Members) => Int32(a_Header, a_Members.ToWire(a_Value, m_Length));

    internal void Fixed64(int a_Header, ulong a_Value)
    {
        Varint((uint)a_Header);
        BinaryPrimitives.WriteUInt64LittleEndian(Reserve(8), a_Value);
        m_Length += 8;
    }

    internal void Float(int a_Header, float a_Value)
    {
        Varint((uint)a_Header);
        BinaryPrimitives.WriteSingleLittleEndian(Reserve(4), a_Value);
        m_Length += 4;
    }

    internal void String(int a_Header, string a_Value)
    {
        int start = BeginSized(a_Header);
        m_Length += Encoding.UTF8.GetBytes(a_Value, Reserve(Encoding.UTF8.GetMaxByteCount(a_Value.Length)));
        EndSized(start);
    }

    internal void Bytes(int a_Header, byte[] a_Value)
    {
        Varint((uint)a_Header);
        Varint((uint)a_Value.Length);
        Raw(a_Value);
    }

    internal void Message(int a_Header, ProtocolMessage a_Message)
    {
        int start = BeginSized(a_Header);
        a_Message.Write(this);
        EndSized(start);
    }

    internal void Raw(ReadOnlySpan<byte> a_Bytes)
    {
        a_Bytes.CopyTo(Reserve(a_Bytes.Length));
        m_Length += a_Bytes.Length;
    }

    /// <summary>
    /// Reserves one byte for the length, enough for most values. <see cref="EndSized"/> moves the value if more are needed.
    /// </summary>
    int BeginSized(int a_Header)
    {
        Varint((uint)a_Header);
        Reserve(1);
        return ++m_Length;
    }

    /// <summary>
    /// A value of 200 bytes needs a two-byte length, so it moves up by one before the length is
    /// written at a_Start - 1. A nested message is closed before its parent, so the parent's size
    /// includes such moves.
    /// </summary>
    void EndSized(int a_Start)
    {
        int size = m_Length - a_Start;
        int more = VarintSize((uint)size) - 1;
        if (more > 0)
        {
            Reserve(more);
            Buffer.BlockCopy(m_Buffer, a_Start, m_Buffer, a_Start + more, size);
        }
        m_Length = a_Start - 1;
        Varint((uint)size);
        m_Length += size;
    }

    void Number(int a_Header, ulong a_Value)
    {
        Varint((uint)a_Header);
        Varint(a_Value);
    }

    void Varint(ulong a_Value)
    {
        Span<byte> buffer = Reserve(MAX_VARINT);
        if (a_Value < 0x80)
        {
            buffer[0] = (byte)a_Value;
            m_Length++;
            return;
        }
        int size = 0;
        // Low seven bits first, with the top bit set while more follow: 300 gives 0xAC 0x02.
        for (; a_Value >= 0x80; a_Value >>= 7)
            buffer[size++] = (byte)(a_Value | 0x80);
        buffer[size++] = (byte)a_Value;
        m_Length += size;
    }

    static int VarintSize(uint a_Value)
    {
        int size = 1;
        for (; a_Value >= 0x80; a_Value >>= 7)
            size++;
        return size;
    }

    /// <summary>
    /// May replace m_Buffer, so a span from an earlier call must not be used afterwards.
    /// </summary>
    Span<byte> Reserve(int a_Size)
    {
        if (m_Buffer.Length - m_Length < a_Size)
            Array.Resize(ref m_Buffer, Math.Max(m_Buffer.Length * 2, m_Length + a_Size));
        return m_Buffer.AsSpan(m_Length);
    }
}
