using System.Buffers.Binary;
using System.Text;

namespace Pobbles.GameNet;

/// <summary>Appends fields in the Protocol Buffers wire format. A header is the field number and the wire type in one number.</summary>
public sealed class ProtoWriter
{
    private const int MAX_VARINT = 10;

    private byte[] m_buffer = new byte[256];
    private int m_length;

    public ReadOnlySpan<byte> Written => m_buffer.AsSpan(0, m_length);

    internal void Bool(int a_header, bool a_value) => Number(a_header, a_value ? 1UL : 0UL);
    internal void Int32(int a_header, int a_value) => Number(a_header, (ulong)(long)a_value);
    internal void Int64(int a_header, long a_value) => Number(a_header, (ulong)a_value);
    internal void SInt32(int a_header, int a_value) => Number(a_header, (uint)((a_value << 1) ^ (a_value >> 31)));
    internal void Enum(int a_header, int a_value, EnumMembers a_members) => Int32(a_header, a_members.ToWire(a_value, m_length));

    internal void Fixed64(int a_header, ulong a_value)
    {
        Varint((uint)a_header);
        BinaryPrimitives.WriteUInt64LittleEndian(Room(8), a_value);
        m_length += 8;
    }

    internal void Float(int a_header, float a_value)
    {
        Varint((uint)a_header);
        BinaryPrimitives.WriteSingleLittleEndian(Room(4), a_value);
        m_length += 4;
    }

    internal void String(int a_header, string a_value)
    {
        Varint((uint)a_header);
        int size = Encoding.UTF8.GetByteCount(a_value);
        Varint((uint)size);
        m_length += Encoding.UTF8.GetBytes(a_value, Room(size));
    }

    internal void Bytes(int a_header, byte[] a_value)
    {
        Varint((uint)a_header);
        Varint((uint)a_value.Length);
        Raw(a_value);
    }

    internal void Message(int a_header, ProtocolMessage a_message)
    {
        Varint((uint)a_header);
        // Most messages are short: one byte is kept for the length, and a long message moves up for the others.
        int start = m_length + 1;
        Room(1);
        m_length = start;
        a_message.Write(this);
        int size = m_length - start;
        int more = VarintSize((uint)size) - 1;
        if (more > 0)
        {
            Room(more);
            Buffer.BlockCopy(m_buffer, start, m_buffer, start + more, size);
        }
        m_length = start - 1;
        Varint((uint)size);
        m_length += size;
    }

    internal void Raw(ReadOnlySpan<byte> a_bytes)
    {
        a_bytes.CopyTo(Room(a_bytes.Length));
        m_length += a_bytes.Length;
    }

    private void Number(int a_header, ulong a_value)
    {
        Varint((uint)a_header);
        Varint(a_value);
    }

    private void Varint(ulong a_value)
    {
        Span<byte> room = Room(MAX_VARINT);
        int size = 0;
        for (; a_value >= 0x80; a_value >>= 7) room[size++] = (byte)(a_value | 0x80);
        room[size++] = (byte)a_value;
        m_length += size;
    }

    private static int VarintSize(uint a_value)
    {
        int size = 1;
        for (; a_value >= 0x80; a_value >>= 7) size++;
        return size;
    }

    private Span<byte> Room(int a_size)
    {
        if (m_buffer.Length - m_length < a_size) Array.Resize(ref m_buffer, Math.Max(m_buffer.Length * 2, m_length + a_size));
        return m_buffer.AsSpan(m_length);
    }
}
