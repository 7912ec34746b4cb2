using System.Buffers;

namespace Pobbles.Engine;

/// <summary>
/// Plays a video with its sound into the raw image of its object, as far as the system's ffmpeg can. Where there is none,
/// or no video, it says so and reports its end.
/// </summary>
[Requires(typeof(RawImage)), Requires(typeof(AudioSource))]
public sealed class VideoPlayer : Component
{
    const float LONGEST_WAIT = 20;

    VideoStream? m_Stream;
    Texture? m_Picture;
    int m_Shown;
    float m_Waited;

    /// <summary>The last picture was shown, or there is none. Not told when somebody stops it.</summary>
    public event Action? Finished;

    /// <summary>Why the last video could not be shown, if it could not.</summary>
    public string? Fault { get; private set; }

    public bool IsPlaying => m_Stream != null;
    public bool Paused { get; set; }

    /// <summary>Seconds from the beginning.</summary>
    public float Position { get; private set; }

    /// <summary>Plays a file, by its full path, or a video of the web.</summary>
    public void Play(string a_Source)
    {
        Stop();
        Fault = null;
        if (
            Uri.TryCreate(a_Source, UriKind.Absolute, out Uri? address)
            && (address.IsFile ? File.Exists(address.LocalPath) : address.Scheme is "http" or "https")
        )
        {
            m_Stream = new(a_Source);
        }
        else
        {
            End($"there is no video '{a_Source}'");
        }
    }

    public void Stop()
    {
        m_Stream?.Stop();
        m_Stream = null;
        m_Picture?.Dispose();
        m_Picture = null;
        (m_Shown, m_Waited, Position, Paused) = (0, 0, 0, false);
        Sound.Stop();
        Get<RawImage>()!.Texture = null;
    }

    protected internal override void OnDisabled() => Stop();

    protected internal override void OnFrame()
    {
        if (m_Stream == null)
            return;
        if (Paused)
        {
            Sound.Pause();
            return;
        }
        byte[]? next = null;
        float position = Position + Clock.UnscaledDelta;
        while (m_Shown <= position * VideoStream.RATE && m_Stream.TryTake(out byte[]? picture))
        {
            if (next != null)
                ArrayPool<byte>.Shared.Return(next);
            next = picture;
            m_Shown++;
        }
        if (next != null)
            Show(next);
        if (m_Stream.HasEnded)
            End(m_Stream.Fault);
        else
            Advance(position);
    }

    AudioSource Sound => Get<AudioSource>()!;

    void Advance(float a_Position)
    {
        // Sound and time stand still while pictures are missing.
        if (m_Shown > a_Position * VideoStream.RATE)
        {
            Position = a_Position;
            m_Waited = 0;
            Sound.Resume();
            return;
        }
        Sound.Pause();
        m_Waited += Clock.UnscaledDelta;
        if (m_Waited > LONGEST_WAIT)
            End("it does not go on");
    }

    void Show(byte[] a_Picture)
    {
        if (m_Picture == null)
        {
            Get<RawImage>()!.Texture = m_Picture = Texture.Blank(m_Stream!.Width, m_Stream.Height);
            Sound.Clip = m_Stream.Sound;
            Sound.Play();
        }
        a_Picture.AsSpan(0, m_Picture.Pixels!.Length).CopyTo(m_Picture.Pixels);
        m_Picture.Refresh();
        ArrayPool<byte>.Shared.Return(a_Picture);
    }

    void End(string? a_Fault)
    {
        Stop();
        Fault = a_Fault;
        if (a_Fault != null)
            Log.Warning($"A video cannot be shown: {a_Fault}", this);
        Finished.Raise();
    }
}
