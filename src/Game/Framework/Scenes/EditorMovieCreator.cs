namespace Pobbles.Game;

/// <summary>Writes each frame as a picture, for films of the game. Game time keeps step with the pictures, however long they take.</summary>
public sealed class EditorMovieCreator : Component
{
    /// <summary>In the player's data folder; each film gets a number of its own behind it.</summary>
    [Authored]
    string m_OutputFolder = "EditorMovieCreatorOutput_";

    [Authored]
    int m_RecordFrameRate = 25;

    [Authored]
    int m_FirstRecordFrame;

    /// <summary>-1 goes on to the end.</summary>
    [Authored]
    int m_LastRecordFrame = -1;

    [Authored]
    bool m_DoRecording;

    /// <summary>The pictures are numbered from 0, not as the frames of the run are.</summary>
    [Authored]
    bool m_StartCaptureFileAtZero;

    string m_RealFolder = "";
    int m_CaptureFrame;

    public bool RecordingPaused { get; set; }

    protected override void OnFirstFrame()
    {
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
        Interface.TakePicture(a_Picture => LocalStorage.SaveBytes(file, a_Picture.Encode()));
    }

    protected override void OnDisabled() => Clock.CaptureFrameRate = 0;
}
