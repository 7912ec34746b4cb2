namespace Pobbles.Game;

/// <summary>
/// LZF compression: literal runs of up to 32 bytes, and back references. The output must be deterministic, because unchanged
/// saves are detected by comparing bytes.
/// </summary>
internal static class Lzf
{
    /// <summary>The maximum expansion ratio: a 3-byte reference yields at most 264 bytes.</summary>
    public const int MAX_EXPANSION = MAX_MATCH / 3;

    const int MAX_RUN = 32;
    const int MAX_MATCH = 264;
    const int MIN_MATCH = 3;
    const int MAX_DISTANCE = 8192;
    const int HASH_BITS = 14;

    public static byte[] Compress(ReadOnlySpan<byte> a_Input)
    {
        // For each hash of three bytes, the index of its last occurrence plus one (0 means none).
        int[] seen = new int[1 << HASH_BITS];
        byte[] output = new byte[a_Input.Length + a_Input.Length / MAX_RUN + 1];
        int written = 0;
        int literalStart = 0;
        int index = 0;
        while (index + MIN_MATCH <= a_Input.Length)
        {
            ref int slot = ref seen[Hash(a_Input[index..])];
            int earlier = slot - 1;
            slot = index + 1;
            int length =
                earlier < 0 || index - earlier > MAX_DISTANCE ? 0 : a_Input[index..].CommonPrefixLength(a_Input[earlier..]);
            if (length < MIN_MATCH)
            {
                index++;
                continue;
            }

            length = Math.Min(length, MAX_MATCH);
            written += WriteRuns(a_Input[literalStart..index], output.AsSpan(written));
            written += WriteReference(length - 2, index - earlier - 1, output.AsSpan(written));
            index += length;
            literalStart = index;
        }
        written += WriteRuns(a_Input[literalStart..], output.AsSpan(written));
        return output[..written];
    }

    /// <summary>
    /// Decompresses and returns the number of bytes written, or 0 if the output is too small or a reference points before the
    /// start. Throws <see cref="InvalidDataException"/> if the stream is truncated.
    /// </summary>
    public static int Expand(ReadOnlySpan<byte> a_Stream, Span<byte> a_Output)
    {
        int read = 0;
        int written = 0;
        while (read < a_Stream.Length)
        {
            int control = Next(a_Stream, ref read);
            if (control < MAX_RUN)
            {
                int run = control + 1;
                if (run > a_Stream.Length - read)
                {
                    throw new InvalidDataException("The compressed data ends within a run.");
                }
                if (run > a_Output.Length - written)
                    return 0;
                a_Stream.Slice(read, run).CopyTo(a_Output[written..]);
                read += run;
                written += run;
                continue;
            }

            int length = control >> 5;
            length += 2 + (length == 7 ? Next(a_Stream, ref read) : 0);
            int from = written - ((control & 31) << 8 | Next(a_Stream, ref read)) - 1;
            if (from < 0 || length > a_Output.Length - written)
                return 0;
            // Copy byte by byte, because the source and the destination may overlap.
            for (int end = written + length; written < end; written++, from++)
                a_Output[written] = a_Output[from];
        }
        return written;
    }

    static int Hash(ReadOnlySpan<byte> a_Bytes)
    {
        uint three = (uint)(a_Bytes[0] << 16 | a_Bytes[1] << 8 | a_Bytes[2]);
        return (int)(three * 2654435761u >> 32 - HASH_BITS);
    }

    static int WriteRuns(ReadOnlySpan<byte> a_Bytes, Span<byte> a_Output)
    {
        int written = 0;
        while (!a_Bytes.IsEmpty)
        {
            int run = Math.Min(a_Bytes.Length, MAX_RUN);
            a_Output[written] = (byte)(run - 1);
            a_Bytes[..run].CopyTo(a_Output[(written + 1)..]);
            a_Bytes = a_Bytes[run..];
            written += run + 1;
        }
        return written;
    }

    static int WriteReference(int a_Length, int a_Distance, Span<byte> a_Output)
    {
        int written = 0;
        a_Output[written++] = (byte)(Math.Min(a_Length, 7) << 5 | a_Distance >> 8);
        if (a_Length >= 7)
            a_Output[written++] = (byte)(a_Length - 7);
        a_Output[written++] = (byte)a_Distance;
        return written;
    }

    static byte Next(ReadOnlySpan<byte> a_Stream, ref int a_Read) =>
        a_Read < a_Stream.Length
            ? a_Stream[a_Read++]
            : throw new InvalidDataException("The compressed data ends within a reference.");
}
