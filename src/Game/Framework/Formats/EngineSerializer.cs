/*
 * Builds a record by appending values to a growing byte buffer and hands it out as bytes or
 * Base64. The Serialize overloads get a span of the needed size from Append and fill it, or write
 * a compound value as a run of simpler ones. Strings and arrays start with an int length, which
 * the reader needs to find their end. Writing continues at m_Length while reading advances Index,
 * so the two positions are independent.
 */
using System.Buffers.Binary;
using System.Collections;
using System.Numerics;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Writes and reads the game's binary record format. The stream has no tags or versions, so values must be read in the order in
/// which they were written. Numbers are little-endian. Reading past the end throws <see cref="InvalidDataException"/>.
/// </summary>
public sealed partial class EngineSerializer
{
    // Appending reallocates first, so an array passed to the constructor is never modified.
    byte[] m_ByteStream;
    /// <summary>
    /// The number of bytes in use. m_ByteStream may be longer, and the rest is spare room.
    /// </summary>
    int m_Length;

    public EngineSerializer()
        : this([]) { }

    /// <summary>
    /// The whole array counts as used, so writes go after its last byte whatever a_Index is.
    /// </summary>
    public EngineSerializer(byte[] a_Bytes, int a_Index = 0)
    {
        m_ByteStream = a_Bytes;
        m_Length = a_Bytes.Length;
        Index = a_Index;
    }

    public EngineSerializer(string? a_Base64, int a_Index = 0)
        : this(Convert.FromBase64String(a_Base64 ?? ""), a_Index) { }

    /// <summary>The reading cursor; writing does not move it.</summary>
    public int Index { get; set; }

    public byte[] ByteArray
    {
        get
        {
            // Trims the spare room. The caller gets the buffer itself, but it is now full, so the
            // next write moves to a new array and leaves this one unchanged.
            Array.Resize(ref m_ByteStream, m_Length);
            return m_ByteStream;
        }
    }

    public string ByteArrayAsString => Convert.ToBase64String(m_ByteStream, 0, m_Length);

    public void Serialize(bool a_Value) => Append(1)[0] = a_Value ? (byte)1 : (byte)0;

    public void Serialize(byte a_Value) => Append(1)[0] = a_Value;

    public void Serialize(short a_Value) => BinaryPrimitives.WriteInt16LittleEndian(Append(2), a_Value);

    public void Serialize(ushort a_Value) => BinaryPrimitives.WriteUInt16LittleEndian(Append(2), a_Value);

    public void Serialize(int a_Value) => BinaryPrimitives.WriteInt32LittleEndian(Append(4), a_Value);

    public void Serialize(long a_Value) => BinaryPrimitives.WriteInt64LittleEndian(Append(8), a_Value);

    public void Serialize(ulong a_Value) => BinaryPrimitives.WriteUInt64LittleEndian(Append(8), a_Value);

    public void Serialize(float a_Value) => BinaryPrimitives.WriteSingleLittleEndian(Append(4), a_Value);

    public void Serialize(double a_Value) => BinaryPrimitives.WriteDoubleLittleEndian(Append(8), a_Value);

    public void Serialize(Vector2 a_Value)
    {
        Serialize(a_Value.X);
        Serialize(a_Value.Y);
    }

    public void Serialize(Vector3 a_Value)
    {
        Serialize(a_Value.X);
        Serialize(a_Value.Y);
        Serialize(a_Value.Z);
    }

    public void Serialize(Quaternion a_Value)
    {
        Serialize(a_Value.X);
        Serialize(a_Value.Y);
        Serialize(a_Value.Z);
        Serialize(a_Value.W);
    }

    public void Serialize(Colour a_Value) => ((ReadOnlySpan<byte>)[a_Value.R, a_Value.G, a_Value.B, a_Value.A]).CopyTo(Append(4));

    /// <summary>Writes the type's full name.</summary>
    public void Serialize(Type? a_Value) => Serialize(a_Value?.FullName);

    /// <summary>Writes only the low 8 bits of each character. Existing saves depend on this.</summary>
    public void Serialize(string? a_Value)
    {
        string text = a_Value ?? "";
        Serialize(text.Length);
        Span<byte> bytes = Append(text.Length);
        for (int i = 0; i < text.Length; i++)
            bytes[i] = (byte)text[i];
    }

    public void Serialize(byte[]? a_Value)
    {
        // A length of -1 stands for null, so that an empty array can be told apart from it.
        Serialize(a_Value?.Length ?? -1);
        a_Value?.CopyTo(Append(a_Value.Length));
    }

    public void Serialize(BitArray? a_Value)
    {
        // The length counts bits, because the last byte may be partly used: 9 bits take (9 + 7) /
        // 8 = 2 bytes.
        Serialize(a_Value?.Length ?? -1);
        if (a_Value != null)
        {
            byte[] bytes = new byte[(a_Value.Length + 7) / 8];
            a_Value.CopyTo(bytes, 0);
            bytes.CopyTo(Append(bytes.Length));
        }
    }

    public void Serialize(DateTime a_Value) => Serialize(a_Value.ToBinary());

    public void SerializeIntAsSingleByte(int a_Value)
    {
        if (a_Value is < 0 or > 255)
        {
            Log.Warning(
                "Warning! Serializing an int as a byte, but it is outside of the range of a byte! "
                    + $"it will be clamped between 0 and 255! Value was [{a_Value}]."
            );
        }
        // Without the clamp the cast would wrap: 300 would become 44 instead of 255.
        Serialize((byte)Math.Clamp(a_Value, 0, 255));
    }

    /// <summary>
    /// Fill the returned span before the next call, which may move the buffer and leave the span on
    /// the old array.
    /// </summary>
    Span<byte> Append(int a_Count)
    {
        int start = m_Length;
        m_Length = checked(start + a_Count);
        if (m_Length > m_ByteStream.Length)
        {
            // Doubling saves a copy on each small write: the first byte allocates 64, and growing
            // to 65 allocates 130. The long factor keeps the doubling from overflowing.
            Array.Resize(ref m_ByteStream, (int)Math.Clamp(2L * m_Length, 64, Array.MaxLength));
        }
        return m_ByteStream.AsSpan(start, a_Count);
    }
}
