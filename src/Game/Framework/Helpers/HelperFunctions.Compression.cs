using System.Buffers.Binary;

namespace Pobbles.Game;

public static partial class HelperFunctions
{
    const int MAX_DECOMPRESSED_BYTES = 64 << 20;

    /// <summary>
    /// Returns the 4-byte original length followed by the LZF stream, or by the raw bytes if both have the same length.
    /// </summary>
    public static byte[] Compress(byte[] a_Bytes)
    {
        if (a_Bytes.Length == 0)
        {
            Log.Error("Couldn't compress the input bytes! Input length = [0]. Returning input bytes directly.");
            return a_Bytes;
        }

        // Decompress treats a payload of exactly the original length as uncompressed.
        byte[] stream = Lzf.Compress(a_Bytes);
        byte[] payload = stream.Length == a_Bytes.Length ? a_Bytes : stream;
        byte[] container = new byte[4 + payload.Length];
        BinaryPrimitives.WriteInt32LittleEndian(container, a_Bytes.Length);
        payload.CopyTo(container, 4);
        return container;
    }

    /// <summary>
    /// Corrupt data returns fewer bytes than the header states; truncated data throws <see cref="InvalidDataException"/>.
    /// </summary>
    public static byte[] Decompress(byte[] a_Container)
    {
        int length = a_Container.Length < 4 ? -1 : BinaryPrimitives.ReadInt32LittleEndian(a_Container);
        if (length < 0)
        {
            throw new InvalidDataException("The compressed data has no valid length.");
        }

        ReadOnlySpan<byte> payload = a_Container.AsSpan(4);
        if (payload.Length == length)
            return payload.ToArray();

        // The length is untrusted (it can come from another player's save), so cap the allocation.
        byte[] output = new byte[Math.Min(Math.Min(length, MAX_DECOMPRESSED_BYTES), (long)payload.Length * Lzf.MAX_EXPANSION)];
        int count = Lzf.Expand(payload, output);
        if (count != length)
        {
            Log.Error($"Error - didn't get the right amount of bytes from decompressed. Expected [{length}] but got [{count}].");
        }
        return output[..count];
    }

    public static bool IsSame<T>(T[]? a_First, T[]? a_Second) =>
        a_First == a_Second || a_First != null && a_Second != null && a_First.AsSpan().SequenceEqual(a_Second, null);
}
