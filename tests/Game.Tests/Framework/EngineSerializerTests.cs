/*
 * Pins down the stored byte form of each value type the serializer handles here, so that data
 * already written stays readable. Each row of Forms holds the expected bytes in hex, a write, a
 * read and the value that must come back. One serializer does both, since writing appends at the
 * end while reading moves its own index. A second test mixes the two on a given array.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game.Tests;

public sealed class EngineSerializerTests
{
    /// <summary>
    /// Numbers are stored lowest byte first, so 1 is 01000000. Strings take a four-byte length and
    /// one byte per character: Ł (0141) keeps only 41 and returns as A. A null string comes back
    /// empty, but a null byte array has length -1 and stays distinct from an empty one. Single-byte
    /// integers are clamped, 300 to 255 and -5 to 0, instead of wrapping round.
    /// </summary>
    public static TheoryData<string, Action<EngineSerializer>, Func<EngineSerializer, object?>, object?> Forms =>
        new()
        {
            { "01", a_Writer => a_Writer.Serialize(true), a_Reader => a_Reader.DeserializeBool(), true },
            { "01000000", a_Writer => a_Writer.Serialize(1), a_Reader => a_Reader.DeserializeInt(), 1 },
            { "FFFFFFFF", a_Writer => a_Writer.Serialize(-1), a_Reader => a_Reader.DeserializeInt(), -1 },
            { "FEFF", a_Writer => a_Writer.Serialize((short)-2), a_Reader => a_Reader.DeserializeShort(), (short)-2 },
            { "0000803F", a_Writer => a_Writer.Serialize(1f), a_Reader => a_Reader.DeserializeFloat(), 1f },
            {
                "0000803F0000004000004040",
                a_Writer => a_Writer.Serialize(new Vector3(1, 2, 3)),
                a_Reader => a_Reader.DeserializeVector3(),
                new Vector3(1, 2, 3)
            },
            { "03000000616263", a_Writer => a_Writer.Serialize("abc"), a_Reader => a_Reader.DeserializeString(), "abc" },
            { "02000000E941", a_Writer => a_Writer.Serialize("éŁ"), a_Reader => a_Reader.DeserializeString(), "éA" },
            { "00000000", a_Writer => a_Writer.Serialize((string?)null), a_Reader => a_Reader.DeserializeString(), "" },
            { "FFFFFFFF", a_Writer => a_Writer.Serialize((byte[]?)null), a_Reader => a_Reader.DeserializeByteArray(), null },
            {
                "00000000",
                a_Writer => a_Writer.Serialize(Array.Empty<byte>()),
                a_Reader => a_Reader.DeserializeByteArray(),
                Array.Empty<byte>()
            },
            { "0A0000000102", a_Writer => a_Writer.Serialize(TenBits()), a_Reader => a_Reader.DeserializeBitArray(), TenBits() },
            {
                "00000000",
                a_Writer => a_Writer.Serialize(new BitArray(0)),
                a_Reader => a_Reader.DeserializeBitArray(),
                new BitArray(0)
            },
            {
                "0040E4470222C148",
                a_Writer => a_Writer.Serialize(s_Millennium),
                a_Reader => a_Reader.DeserializeDateTime(),
                s_Millennium
            },
            {
                "10000000506F62626C65732E47616D652E457261",
                a_Writer => a_Writer.Serialize(typeof(Era)),
                a_Reader => a_Reader.DeserializeType(),
                typeof(Era)
            },
            { "00000000", a_Writer => a_Writer.Serialize((Type?)null), a_Reader => a_Reader.DeserializeType(), null },
            { "FF", a_Writer => a_Writer.SerializeIntAsSingleByte(300), a_Reader => a_Reader.DeserializeIntAsSingleByte(), 255 },
            { "00", a_Writer => a_Writer.SerializeIntAsSingleByte(-5), a_Reader => a_Reader.DeserializeIntAsSingleByte(), 0 },
        };

    /// <summary>
    /// UTC keeps the stored bytes independent of the time zone of the machine running the test.
    /// </summary>
    static readonly DateTime s_Millennium = new(2000, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Ten bits need two bytes. Bit 0 gives 01 in the first and bit 9 is bit 1 of the second,
    /// giving 02, which fixes the bit order across the boundary.
    /// </summary>
    static BitArray TenBits() => new(10) { [0] = true, [9] = true };

    /// <summary>
    /// The rows contain delegates, which xUnit cannot serialize, so they are not enumerated during
    /// discovery.
    /// </summary>
    [Theory]
    [MemberData(nameof(Forms), DisableDiscoveryEnumeration = true)]
    public void WritesTheStoredFormAndReadsItBack(
        string a_Bytes,
        Action<EngineSerializer> a_Write,
        Func<EngineSerializer, object?> a_Read,
        object? a_Value
    )
    {
        EngineSerializer serializer = new();
        a_Write(serializer);
        Assert.Equal(a_Bytes, Convert.ToHexString(serializer.ByteArray));
        Assert.Equal(a_Value, a_Read(serializer));
        // Index is the read position; at the end it shows that the read consumed exactly what was
        // written.
        Assert.Equal(serializer.ByteArray.Length, serializer.Index);
    }

    [Fact]
    public void WritesAfterReadsAreSeenAndLeaveTheCallersArrayAlone()
    {
        byte[] given = [7, 8];
        // Reading starts at index 1, so the first byte read is 8, not 7.
        EngineSerializer serializer = new(given, 1);
        Assert.Equal(8, serializer.DeserializeByte());
        serializer.Serialize(9);
        Assert.Equal(9, serializer.DeserializeInt());
        Assert.Equal([7, 8], given);
        // The int is appended behind the given bytes as 9, 0, 0, 0, in a buffer separate from the
        // caller's array.
        Assert.Equal([7, 8, 9, 0, 0, 0], serializer.ByteArray);
        // With nothing left to read, a byte array comes back empty rather than failing.
        Assert.Empty(serializer.DeserializeByteArray()!);
    }
}
