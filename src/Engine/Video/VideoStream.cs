using System.Buffers;
using System.Runtime.InteropServices;
using System.Threading.Channels;
using FFMpegCore;
using FFMpegCore.Pipes;

namespace Pobbles.Engine;

/// <summary>The pictures and the sound of a video, brought by the system's ffmpeg on other threads, a few pictures ahead.</summary>
sealed class VideoStream
{
    public const int RATE = 25;
    const int AHEAD = 6,
        LARGEST_WIDTH = 1280,
        LARGEST_HEIGHT = 720;

    /// <summary>Longer sound is cut off: it is kept whole.</summary>
    const int LONGEST_SOUND = 15 * 60;

    readonly Channel<byte[]> m_Pictures = System.Threading.Channels.Channel.CreateBounded<byte[]>(AHEAD);
    readonly CancellationTokenSource m_End = new();
    readonly string m_Source;

    public VideoStream(string a_Source)
    {
        m_Source = a_Source;
        MainThread.RunInBackground(Run);
    }

    // Written before the first picture, read after it.
    public int Width { get; private set; }
    public int Height { get; private set; }
    public AudioClip? Sound { get; private set; }

    /// <summary>Why it ended before its time.</summary>
    public string? Fault { get; private set; }
    public bool HasEnded => m_Pictures.Reader.Completion.IsCompleted;
    public int PictureSize => Width * Height * 4;

    /// <summary>The next picture, from a pool; false while there is none.</summary>
    public bool TryTake(out byte[]? a_Picture) => m_Pictures.Reader.TryRead(out a_Picture);

    public void Stop() => m_End.Cancel();

    async Task Run()
    {
        try
        {
            IMediaAnalysis facts = await FFProbe.AnalyseAsync(new Uri(m_Source), null, m_End.Token, Allowed);
            if (facts.PrimaryVideoStream is not { Width: > 0, Height: > 0 } picture)
                throw new InvalidDataException("it has no pictures");
            float scale = Math.Min(1, Math.Min(LARGEST_WIDTH / (float)picture.Width, LARGEST_HEIGHT / (float)picture.Height));
            (Width, Height) = (Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
            if (facts.PrimaryAudioStream != null)
                Sound = await ReadSound();
            await Read(new Sink(ReadPictures), $"-an -r {RATE} -s {Width}x{Height} -pix_fmt rgba -f rawvideo");
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            if (!m_End.IsCancellationRequested)
                Fault = e.Message;
        }
        m_Pictures.Writer.TryComplete();
    }

    // A file may be a list that names others: one from here leads nowhere else, one from the web never to a file.
    string Allowed => "-protocol_whitelist " + (new Uri(m_Source).IsFile ? "file" : "http,https,tcp,tls");

    async Task<AudioClip> ReadSound()
    {
        using MemoryStream bytes = new();
        await Read(
            new Sink((a_Stream, a_Token) => a_Stream.CopyToAsync(bytes, a_Token)),
            $"-vn -t {LONGEST_SOUND} -ac 1 -ar {AudioMixer.RATE} -f s16le"
        );
        return new(m_Source, MemoryMarshal.Cast<byte, short>(bytes.GetBuffer().AsSpan(0, (int)bytes.Length & ~1)).ToArray());
    }

    Task Read(Sink a_Sink, string a_Form) =>
        FFMpegArguments
            .FromUrlInput(new(m_Source), o => o.WithCustomArgument(Allowed))
            .OutputToPipe(a_Sink, o => o.WithCustomArgument(a_Form))
            .CancellableThrough(m_End.Token)
            .ProcessAsynchronously();

    async Task ReadPictures(Stream a_Stream, CancellationToken a_Token)
    {
        while (true)
        {
            byte[] picture = ArrayPool<byte>.Shared.Rent(PictureSize);
            if (await a_Stream.ReadAtLeastAsync(picture.AsMemory(0, PictureSize), PictureSize, false, a_Token) < PictureSize)
                return;
            await m_Pictures.Writer.WriteAsync(picture, m_End.Token);
        }
    }

    sealed class Sink(Func<Stream, CancellationToken, Task> a_Read) : IPipeSink
    {
        public Task ReadAsync(Stream inputStream, CancellationToken cancellationToken) => a_Read(inputStream, cancellationToken);

        public string GetFormat() => "";
    }
}
