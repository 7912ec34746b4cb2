using System.Buffers;

namespace Pobbles.Engine;

/// <summary>
/// Plays a video with sound in its object's RawImage, using the system's ffmpeg. If ffmpeg or the video is missing, it logs a
/// warning and raises <see cref="Finished"/>.
/// </summary>
[Requires(typeof(RawImage)), Requires(typeof(AudioSource))]
public sealed class VideoPlayer : Component
{
    const float STALL_TIMEOUT_SECONDS = 20;

    VideoStream? m_Stream;
    Texture? m_Texture;
    int m_FramesShown;
    float m_Waited;

    /// <summary>Raised when the video ends or fails, but not by <see cref="Stop"/>.</summary>
    public event Action? Finished;

    /// <summary>Why the last video failed, or null.</summary>
    public string? Fault { get; private set; }

    public bool IsPlaying => m_Stream != null;
    public bool Paused { get; set; }

    /// <summary>Seconds from the beginning.</summary>
    public float Position { get; private set; }

    /// <summary>Plays a file, given by its full path, or an HTTP(S) URL.</summary>
    public void Play(string a_Source)
    {
        Stop();
        Fault = null;
        if (IsPlayable(a_Source))
            m_Stream = new(a_Source);
        else
            End($"there is no video '{a_Source}'");
    }

    static bool IsPlayable(string a_Source)
    {
        if (!Uri.TryCreate(a_Source, UriKind.Absolute, out Uri? address))
            return false;
        return address.IsFile ? File.Exists(address.LocalPath) : address.Scheme is "http" or "https";
    }

    public void Stop()
    {
        m_Stream?.Stop();
        m_Stream = null;
        m_Texture?.Dispose();
        m_Texture = null;
        m_FramesShown = 0;
        m_Waited = 0;
        Position = 0;
        Paused = false;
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
        while (m_FramesShown <= position * VideoStream.RATE && m_Stream.TryTake(out byte[]? frame))
        {
            if (next != null)
                ArrayPool<byte>.Shared.Return(next);
            next = frame;
            m_FramesShown++;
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
        // The sound and the position pause while the decoder is behind.
        if (m_FramesShown > a_Position * VideoStream.RATE)
        {
            Position = a_Position;
            m_Waited = 0;
            Sound.Resume();
            return;
        }
        Sound.Pause();
        m_Waited += Clock.UnscaledDelta;
        if (m_Waited > STALL_TIMEOUT_SECONDS)
            End("the stream has stalled");
    }

    void Show(byte[] a_Frame)
    {
        if (m_Texture == null)
        {
            Get<RawImage>()!.Texture = m_Texture = Texture.Blank(m_Stream!.Width, m_Stream.Height);
            Sound.Clip = m_Stream.Sound;
            Sound.Play();
        }
        a_Frame.AsSpan(0, m_Texture.Pixels!.Length).CopyTo(m_Texture.Pixels);
        m_Texture.Refresh();
        ArrayPool<byte>.Shared.Return(a_Frame);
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
