using System.Buffers;
using System.Runtime.InteropServices;
using System.Threading.Channels;
using FFMpegCore;
using FFMpegCore.Pipes;

namespace Pobbles.Engine;

/// <summary>Decodes a video's frames and sound with the system's ffmpeg in the background, a few frames ahead.</summary>
sealed class VideoStream
{
    public const int RATE = 25;
    const int BUFFERED_FRAMES = 6,
        MAX_WIDTH = 1280,
        MAX_HEIGHT = 720;

    /// <summary>The sound is decoded into memory in one piece, so it is cut off at this length.</summary>
    const int MAX_SOUND_SECONDS = 15 * 60;

    readonly Channel<byte[]> m_Frames = System.Threading.Channels.Channel.CreateBounded<byte[]>(BUFFERED_FRAMES);
    readonly CancellationTokenSource m_Cancellation = new();
    readonly Uri m_Source;

    public VideoStream(string a_Source)
    {
        m_Source = new(a_Source);
        MainThread.RunInBackground(Run);
    }

    // Set before the first frame is queued; read them only after taking a frame.
    public int Width { get; private set; }
    public int Height { get; private set; }
    public AudioClip? Sound { get; private set; }

    /// <summary>Why decoding failed, or null.</summary>
    public string? Fault { get; private set; }
    public bool HasEnded => m_Frames.Reader.Completion.IsCompleted;
    public int FrameBytes => Width * Height * 4;

    /// <summary>Takes the next frame, if one is ready. Return its buffer to the shared ArrayPool.</summary>
    public bool TryTake(out byte[]? a_Frame) => m_Frames.Reader.TryRead(out a_Frame);

    public void Stop() => m_Cancellation.Cancel();

    async Task Run()
    {
        try
        {
            IMediaAnalysis analysis = m_Source.IsFile
                ? await FFProbe.AnalyseAsync(Input, null, m_Cancellation.Token, ProtocolWhitelist)
                : await FFProbe.AnalyseAsync(m_Source, null, m_Cancellation.Token, ProtocolWhitelist);
            if (analysis.PrimaryVideoStream is not { Width: > 0, Height: > 0 } picture)
                throw new InvalidDataException("it has no video stream");
            float scale = Math.Min(1, Math.Min(MAX_WIDTH / (float)picture.Width, MAX_HEIGHT / (float)picture.Height));
            Width = Math.Max(1, (int)(picture.Width * scale));
            Height = Math.Max(1, (int)(picture.Height * scale));
            if (analysis.PrimaryAudioStream != null)
                Sound = await ReadSound();
            await Read(new Sink(ReadFrames), $"-an -r {RATE} -s {Width}x{Height} -pix_fmt rgba -f rawvideo");
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            if (!m_Cancellation.IsCancellationRequested)
                Fault = e.Message;
        }
        m_Frames.Writer.TryComplete();
    }

    // Ffmpeg does not decode a file's URL: a path with a space, or one of Windows, must be passed as it is.
    string Input => m_Source.IsFile ? m_Source.LocalPath : m_Source.AbsoluteUri;

    // A source may be a playlist. A local one must not reach the network, and a remote one must not read local files.
    string ProtocolWhitelist => "-protocol_whitelist " + (m_Source.IsFile ? "file" : "http,https,tcp,tls");

    async Task<AudioClip> ReadSound()
    {
        using MemoryStream bytes = new();
        await Read(
            new Sink((a_Stream, a_Token) => a_Stream.CopyToAsync(bytes, a_Token)),
            $"-vn -t {MAX_SOUND_SECONDS} -ac 1 -ar {AudioMixer.RATE} -f s16le"
        );
        return new(Input, MemoryMarshal.Cast<byte, short>(bytes.GetBuffer().AsSpan(0, (int)bytes.Length & ~1)).ToArray());
    }

    Task Read(Sink a_Sink, string a_OutputArguments) =>
        FFMpegArguments
            .FromFileInput(Input, false, o => o.WithCustomArgument(ProtocolWhitelist))
            .OutputToPipe(a_Sink, o => o.WithCustomArgument(a_OutputArguments))
            .CancellableThrough(m_Cancellation.Token)
            .ProcessAsynchronously();

    async Task ReadFrames(Stream a_Stream, CancellationToken a_Token)
    {
        while (true)
        {
            byte[] picture = ArrayPool<byte>.Shared.Rent(FrameBytes);
            if (await a_Stream.ReadAtLeastAsync(picture.AsMemory(0, FrameBytes), FrameBytes, false, a_Token) < FrameBytes)
                return;
            await m_Frames.Writer.WriteAsync(picture, m_Cancellation.Token);
        }
    }

    sealed class Sink(Func<Stream, CancellationToken, Task> a_Read) : IPipeSink
    {
        public Task ReadAsync(Stream inputStream, CancellationToken cancellationToken) => a_Read(inputStream, cancellationToken);

        public string GetFormat() => "";
    }
}
