using System.Buffers.Binary;

namespace Pobbles.Game;

public static partial class HelperFunctions
{
    const int LARGEST_DATA = 64 << 20;

    /// <summary>The length of the bytes, then the bytes as an LZF stream, or as they are where that is exactly as long.</summary>
    public static byte[] Compress(byte[] a_Bytes)
    {
        if (a_Bytes.Length == 0)
        {
            Log.Error("Couldnt compress the input bytes! Input length = [0]. Returning input bytes directly.");
            return a_Bytes;
        }

        // A payload as long as the data is read as stored data, whatever it holds.
        byte[] stream = Lzf.Compress(a_Bytes);
        byte[] payload = stream.Length == a_Bytes.Length ? a_Bytes : stream;
        byte[] container = new byte[4 + payload.Length];
        BinaryPrimitives.WriteInt32LittleEndian(container, a_Bytes.Length);
        payload.CopyTo(container, 4);
        return container;
    }

    /// <summary>Damaged data gives fewer bytes than it promises, or throws <see cref="InvalidDataException"/> where it breaks off.</summary>
    public static byte[] Decompress(byte[] a_Container)
    {
        if (a_Container.Length < 4 || BinaryPrimitives.ReadInt32LittleEndian(a_Container) is var length && length < 0)
        {
            throw new InvalidDataException("The compressed data has no valid length.");
        }

        ReadOnlySpan<byte> payload = a_Container.AsSpan(4);
        if (payload.Length == length)
            return payload.ToArray();

        // The length may lie, and comes from other players too: no more room than the payload can fill, or any island needs.
        byte[] output = new byte[Math.Min(Math.Min(length, LARGEST_DATA), (long)payload.Length * Lzf.LARGEST_EXPANSION)];
        int count = Lzf.Expand(payload, output);
        if (count != length)
        {
            Log.Error($"Error - didnt get the right amount of bytes from decompressed. Expected [{length}] but got [{count}].");
        }
        return output[..count];
    }

    public static bool IsSame<T>(T[]? a_First, T[]? a_Second) =>
        a_First == a_Second || a_First != null && a_Second != null && a_First.AsSpan().SequenceEqual(a_Second, null);
}
