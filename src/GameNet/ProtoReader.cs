/*
 * Decodes one message from a byte array in a single forward pass. ProtocolMessage.Read drives it:
 * FieldNumber reads a header, then the message's ReadField calls the typed method that fits the
 * field, or UnknownField skips the field and hands back its raw bytes. All of them share
 * m_Position and m_End, and m_Position never passes m_End; Message narrows m_End while a nested
 * message reads itself. The typed methods check the wire type that the last header left behind, so
 * FieldNumber must be called first.
 */
using System.Buffers.Binary;
using System.Text;

namespace Pobbles.GameNet;

/// <summary>
/// Reads fields in the Protocol Buffers wire format from untrusted input. Every length is checked against the available
/// bytes, and the memory and time that a message can consume are limited.
/// </summary>
public sealed class ProtoReader(byte[] a_Bytes, int a_Start = 0)
{
    const int MAX_GROUP_DEPTH = 64;

    // An empty message takes two bytes on the wire and hundreds in memory.
    const int MAX_MESSAGES = 100_000;

    // A repeated bytes field is appended by copying, so many small pieces would take quadratic time.
    const long MAX_BYTES_JOINED = 256L << 20;

    /// <summary>
    /// A start equal to the array's length is accepted and reads as an empty message.
    /// </summary>
    int m_Position = a_Start >= 0 && a_Start <= a_Bytes.Length ? a_Start : throw Malformed("there is nothing to read");
    /// <summary>
    /// Exclusive end of the innermost message being read, not necessarily of the array.
    /// </summary>
    int m_End = a_Bytes.Length;
    int m_FieldStart;
    int m_FieldNumber;
    WireType m_WireType;
    int m_Messages;
    long m_BytesJoined;

    enum WireType
    {
        Varint = 0,
        Fixed64 = 1,
        Length = 2,
        GroupStart = 3,
        GroupEnd = 4,
        Fixed32 = 5,
    }

    /// <summary>Reads the next field's header and returns its number, or 0 at the end of the message.</summary>
    internal int FieldNumber()
    {
        if (m_Position >= m_End)
            return 0;
        m_FieldStart = m_Position;
        Header();
        // SkipGroup consumes a group together with its end, so an end met here was never opened.
        if (m_WireType == WireType.GroupEnd)
            throw Malformed("a group end has no matching start");
        return m_FieldNumber;
    }

    internal bool Bool() => Number() != 0;

    /// <summary>
    /// A negative value arrives sign-extended to 64 bits; the cast keeps the low 32, which gives
    /// the number back.
    /// </summary>
    internal int Int32() => (int)Number();

    internal long Int64() => (long)Number();

    internal int Enum(EnumMembers a_Members) => a_Members.FromWire(Int32());

    /// <summary>
    /// Undoes the zigzag mapping, in which 0, 1, 2, 3 stand for 0, -1, 1, -2. For 3, the half is 1
    /// and the low bit gives -1, and 1 ^ -1 is -2.
    /// </summary>
    internal int SInt32()
    {
        uint value = (uint)Number();
        return (int)(value >> 1) ^ -(int)(value & 1);
    }

    internal ulong Fixed64()
    {
        Expect(WireType.Fixed64);
        return BinaryPrimitives.ReadUInt64LittleEndian(Take(8));
    }

    internal float Float()
    {
        Expect(WireType.Fixed32);
        return BinaryPrimitives.ReadSingleLittleEndian(Take(4));
    }

    internal string String()
    {
        Expect(WireType.Length);
        return Encoding.UTF8.GetString(Take(Length()));
    }

    /// <summary>Reads a bytes field and appends it to the value that the field already has.</summary>
    internal byte[] Bytes(byte[]? a_Before)
    {
        Expect(WireType.Length);
        ReadOnlySpan<byte> bytes = Take(Length());
        if (a_Before == null || a_Before.Length == 0)
            return bytes.ToArray();
        // Counts the bytes that are copied again, not those received: three pieces of 10 bytes add
        // 0, 10 and 20.
        m_BytesJoined += a_Before.Length;
        if (m_BytesJoined > MAX_BYTES_JOINED)
            throw Malformed("one value comes in too many pieces");
        return [.. a_Before, .. bytes];
    }

    internal T Message<T>(T a_Message)
        where T : ProtocolMessage
    {
        Expect(WireType.Length);
        // The count covers the whole input, since nested messages share this reader.
        if (++m_Messages > MAX_MESSAGES)
            throw Malformed("it holds too many messages");
        // Length has checked the size against the outer end, so the narrowed end lies within it.
        // The nested Read stops exactly there, and restoring m_End lets the outer message go on.
        int size = Length();
        int end = m_End;
        m_End = m_Position + size;
        a_Message.Read(this);
        m_End = end;
        return a_Message;
    }

    /// <summary>Skips the current field and returns its bytes, including the header.</summary>
    internal ReadOnlySpan<byte> UnknownField()
    {
        if (m_WireType == WireType.GroupStart)
            SkipGroup();
        else
            SkipValue();
        // m_FieldStart still marks the outermost header here, because SkipGroup calls Header and
        // not FieldNumber.
        return a_Bytes.AsSpan(m_FieldStart, m_Position - m_FieldStart);
    }

    void SkipValue()
    {
        switch (m_WireType)
        {
            case WireType.Varint:
                Varint();
                break;
            case WireType.Fixed64:
                Take(8);
                break;
            case WireType.Length:
                Take(Length());
                break;
            case WireType.Fixed32:
                Take(4);
                break;
        }
    }

    void SkipGroup()
    {
        // Numbers of the open groups, innermost on top, since each end must carry the number of
        // its start.
        Stack<int> open = new([m_FieldNumber]);
        while (open.Count > 0)
        {
            Header();
            if (m_WireType == WireType.GroupStart)
            {
                if (open.Count == MAX_GROUP_DEPTH)
                    throw Malformed("its groups are nested too deeply");
                open.Push(m_FieldNumber);
            }
            else if (m_WireType != WireType.GroupEnd)
            {
                SkipValue();
            }
            else if (open.Pop() != m_FieldNumber)
            {
                throw Malformed("a group end has no matching start");
            }
        }
    }

    void Header()
    {
        ulong header = Varint();
        m_FieldNumber = (int)(header >> 3);
        m_WireType = (WireType)(header & 7);
        // The field number sits above three bits of wire type: 0x12 is field 2 with type 2. Number
        // 0 is refused because FieldNumber returns 0 for the end of the message.
        if (header > uint.MaxValue || m_FieldNumber == 0 || m_WireType > WireType.Fixed32)
            throw Malformed("a field header is invalid");
    }

    ulong Number()
    {
        Expect(WireType.Varint);
        return Varint();
    }

    ulong Varint()
    {
        if (m_Position < m_End && a_Bytes[m_Position] < 0x80)
            return a_Bytes[m_Position++];
        // Each byte adds seven bits, lowest first: 0x96 0x01 gives 22 + (1 << 7) = 150.
        ulong value = 0;
        for (int shift = 0; shift < 70; shift += 7)
        {
            if (m_Position >= m_End)
                throw Malformed("it ends inside a number");
            byte next = a_Bytes[m_Position++];
            value |= (ulong)(next & 0x7F) << shift;
            if (next < 0x80)
                return value;
        }
        throw Malformed("a varint is longer than 10 bytes");
    }

    int Length()
    {
        ulong length = Varint();
        // Compared as ulong before the cast, so a huge length cannot turn into a negative int.
        return length <= (ulong)(m_End - m_Position) ? (int)length : throw Malformed("a length runs past its end");
    }

    ReadOnlySpan<byte> Take(int a_Size)
    {
        if (a_Size > m_End - m_Position)
            throw Malformed("it ends inside a value");
        m_Position += a_Size;
        return a_Bytes.AsSpan(m_Position - a_Size, a_Size);
    }

    void Expect(WireType a_Type)
    {
        if (m_WireType != a_Type)
            throw Malformed($"field {m_FieldNumber} has the wrong wire type");
    }

    static ProtocolException Malformed(string a_Reason) => new("The message cannot be read: " + a_Reason + ".");
}
