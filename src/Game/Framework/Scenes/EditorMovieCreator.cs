namespace Pobbles.Game;

/// <summary>
/// Saves each frame as a PNG, for recording videos. Game time advances by a fixed step per frame while recording.
/// </summary>
public sealed class EditorMovieCreator : Component
{
    /// <summary>A folder in the user data folder. A number is appended for each recording.</summary>
    [Authored]
    string m_OutputFolder = "EditorMovieCreatorOutput_";

    [Authored]
    int m_RecordFrameRate = 25;

    /// <summary>The window takes this size, times the multiplier, for the recording.</summary>
    [Authored]
    int m_HRes = 1920,
        m_VRes = 1080,
        m_SizeMultiplier = 1;

    [Authored]
    int m_FirstRecordFrame;

    /// <summary>-1 means no limit.</summary>
    [Authored]
    int m_LastRecordFrame = -1;

    [Authored]
    bool m_DoRecording;

    /// <summary>Numbers the files from 0 instead of by frame number.</summary>
    [Authored]
    bool m_StartCaptureFileAtZero;

    /// <summary>Records <see cref="CameraTexture"/>, if it is set, instead of the window.</summary>
    [Authored]
    bool m_CaptureFromTexture;

    string m_RealFolder = "";
    int m_CaptureFrame;

    public bool RecordingPaused { get; set; }

    /// <summary>Must have its pixels in main memory.</summary>
    public Texture? CameraTexture { get; set; }

    protected override void OnFirstFrame()
    {
        if (m_DoRecording)
            Application.RequestedWindowSize = (m_HRes * m_SizeMultiplier, m_VRes * m_SizeMultiplier);
        int number = 1;
        while (Directory.Exists(LocalStorage.GetFullPath(m_OutputFolder + number)))
            number++;
        m_RealFolder = LocalStorage.GetFullPath(m_OutputFolder + number);
    }

    protected override void OnFrame()
    {
        bool isRecorded =
            m_DoRecording
            && !RecordingPaused
            && Clock.Frame >= m_FirstRecordFrame
            && (m_LastRecordFrame == -1 || Clock.Frame <= m_LastRecordFrame);
        Clock.CaptureFrameRate = isRecorded ? m_RecordFrameRate : 0;
        if (!isRecorded)
            return;
        string file = $"{m_RealFolder}/shot_{(m_StartCaptureFileAtZero ? m_CaptureFrame++ : Clock.Frame):D4}.png";
        if (m_CaptureFromTexture && CameraTexture != null)
            LocalStorage.SaveBytes(file, CameraTexture.Encode());
        else
            Interface.TakePicture(a_Picture => LocalStorage.SaveBytes(file, a_Picture.Encode()));
    }

    protected override void OnDisabled() => Clock.CaptureFrameRate = 0;
}
