using System.Buffers.Binary;
using System.Collections;
using System.Numerics;
using System.Text;

namespace Pobbles.Game;

public sealed partial class EngineSerializer
{
    public bool DeserializeBool() => Take(1)[0] != 0;

    public byte DeserializeByte() => Take(1)[0];

    public int DeserializeIntAsSingleByte() => Take(1)[0];

    public short DeserializeShort() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    public ushort DeserializeUshort() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));

    public int DeserializeInt() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    /// <summary>The largest number of entries that a list may have.</summary>
    public int MaxEntries { get; init; } = int.MaxValue;

    /// <summary>Reads the number of a list's entries. Throws <see cref="InvalidDataException"/> if there are too many.</summary>
    public int DeserializeCount()
    {
        int count = DeserializeInt();
        return count <= MaxEntries ? count : throw new InvalidDataException($"There are too many entries: {count}.");
    }

    public long DeserializeLong() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public ulong DeserializeUlong() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    public float DeserializeFloat() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public double DeserializeDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    public Vector2 DeserializeVector2() => new(DeserializeFloat(), DeserializeFloat());

    public Vector3 DeserializeVector3() => new(DeserializeFloat(), DeserializeFloat(), DeserializeFloat());

    public Quaternion DeserializeQuaternion() =>
        new(DeserializeFloat(), DeserializeFloat(), DeserializeFloat(), DeserializeFloat());

    public Colour DeserializeColor32() => new(DeserializeByte(), DeserializeByte(), DeserializeByte(), DeserializeByte());

    /// <summary>Null if the game's assembly has no such type.</summary>
    public Type? DeserializeType()
    {
        // Not Type.GetType, because an untrusted type name could make it load other assemblies.
        string name = DeserializeString();
        return Array.Find(typeof(EngineSerializer).Assembly.GetTypes(), a_Type => a_Type.FullName == name);
    }

    public string DeserializeString()
    {
        int length = DeserializeInt();
        return length <= 0 ? "" : Encoding.Latin1.GetString(Take(length));
    }

    /// <summary>Null if null was written. Empty if the data has already ended, as it does in older records.</summary>
    public byte[]? DeserializeByteArray()
    {
        if (Index >= m_Length)
            return [];
        int length = DeserializeInt();
        return length == -1 ? null : Take(length).ToArray();
    }

    public BitArray? DeserializeBitArray()
    {
        int count = DeserializeInt();
        if (count == -1)
            return null;
        // Computed as a long, because a count near int.MaxValue would overflow.
        long bytes = count < 0 ? -1 : (count + 7L) / 8;
        return new BitArray(Take(bytes).ToArray()) { Length = count };
    }

    /// <summary>Added to each time that is read. A missing one stays <see cref="DateTime.MinValue"/>.</summary>
    public TimeSpan TimeShift { get; init; }
    public bool HasMovedTimes { get; private set; }

    public DateTime DeserializeDateTime() => Date(DateTime.FromBinary, DeserializeLong());

    /// <summary>Saves of early versions hold dates as days since 1899-12-30.</summary>
    public DateTime DeserializeDateTimeOADate() => Date(DateTime.FromOADate, DeserializeDouble());

    /// <summary>Seconds since 1970; 0 if there is none.</summary>
    public int DeserializeUnixTime()
    {
        int seconds = DeserializeInt();
        if (seconds == 0)
            return 0;
        HasMovedTimes |= TimeShift != default;
        return int.CreateSaturating(seconds + TimeShift.TotalSeconds);
    }

    DateTime Date<T>(Func<T, DateTime> a_Convert, T a_Stored)
    {
        try
        {
            DateTime time = a_Convert(a_Stored);
            if (TimeShift == default || time - DateTime.MinValue < TimeShift.Duration())
                return time;
            HasMovedTimes = true;
            return time + TimeShift;
        }
        catch (ArgumentException)
        {
            throw new InvalidDataException($"The record holds a date that does not exist ({a_Stored}).");
        }
    }

    ReadOnlySpan<byte> Take(long a_Count)
    {
        if (a_Count < 0 || Index < 0 || a_Count > m_Length - (long)Index)
        {
            throw new InvalidDataException($"The record ends at {m_Length}, {a_Count} bytes were expected from {Index}.");
        }
        ReadOnlySpan<byte> bytes = m_ByteStream.AsSpan(Index, (int)a_Count);
        Index += (int)a_Count;
        return bytes;
    }
}
