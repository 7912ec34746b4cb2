using System.Buffers;
using System.Buffers.Binary;

namespace Pobbles.Servers;

/// <summary>
/// Reads length-prefixed requests, and limits what unfinished ones can cost, because their senders are not yet authenticated.
/// At a limit it drops the oldest or the largest of them rather than refusing new ones: the game's own requests are small and
/// arrive at once, so they always get through.
/// </summary>
sealed class RequestReader
{
    const int MAX_MESSAGE = 0xFFFFFF;
    const int MAX_UNFINISHED = 256;
    const int CHUNK_BYTES = 16 << 10;
    const int MAX_CHUNKS = (32 << 20) / CHUNK_BYTES;

    sealed class Request(Stream a_Stream)
    {
        public Stream Stream { get; } = a_Stream;
        public List<byte[]> Chunks { get; } = [];
    }

    /// <summary>Oldest first.</summary>
    readonly List<Request> m_Unfinished = [];

    /// <summary>Returns the message without its prefix. Dropping the request closes the stream, so that reading throws.</summary>
    public async Task<byte[]> Read(Stream a_Stream, CancellationToken a_Cancel)
    {
        Request request = Begin(a_Stream);
        try
        {
            byte[] prefix = new byte[4];
            await a_Stream.ReadExactlyAsync(prefix, a_Cancel);
            uint length = BinaryPrimitives.ReadUInt32BigEndian(prefix);
            if (length > MAX_MESSAGE)
                throw new IOException("The request is too long.");
            for (int left = (int)length; left > 0; left -= CHUNK_BYTES)
                await a_Stream.ReadExactlyAsync(AddChunk(request), 0, Math.Min(left, CHUNK_BYTES), a_Cancel);
            return Join(request.Chunks, (int)length);
        }
        finally
        {
            lock (m_Unfinished)
                m_Unfinished.Remove(request);
            request.Chunks.ForEach(a_Chunk => ArrayPool<byte>.Shared.Return(a_Chunk));
        }
    }

    Request Begin(Stream a_Stream)
    {
        Request request = new(a_Stream);
        lock (m_Unfinished)
        {
            if (m_Unfinished.Count == MAX_UNFINISHED)
                Drop(m_Unfinished[0]);
            m_Unfinished.Add(request);
        }
        return request;
    }

    byte[] AddChunk(Request a_Request)
    {
        byte[] chunk = ArrayPool<byte>.Shared.Rent(CHUNK_BYTES);
        lock (m_Unfinished)
        {
            a_Request.Chunks.Add(chunk);
            if (m_Unfinished.Sum(a_Other => a_Other.Chunks.Count) > MAX_CHUNKS)
                Drop(m_Unfinished.MaxBy(a_Other => a_Other.Chunks.Count)!);
        }
        return chunk;
    }

    void Drop(Request a_Request)
    {
        m_Unfinished.Remove(a_Request);
        a_Request.Stream.Dispose();
    }

    static byte[] Join(List<byte[]> a_Chunks, int a_Length)
    {
        byte[] message = new byte[a_Length];
        for (int start = 0; start < a_Length; start += CHUNK_BYTES)
            Array.Copy(a_Chunks[start / CHUNK_BYTES], 0, message, start, Math.Min(a_Length - start, CHUNK_BYTES));
        return message;
    }
}
