namespace Pobbles.Game;

/// <summary>A teaching video. It is always ready, because it is streamed while it plays.</summary>
public sealed class InterventionVideoContent(ScolaContentAddress a_Address) : QuizOrInterventionContent(a_Address)
{
    public override bool IsContentDownloadedAndReady() => true;

    protected override void StartDownloadingContent() { }
}

/// <summary>Offers to watch the video again or to finish.</summary>
public sealed class InterventionVideoFinishedUIScreen : ScolaContentUIScreenBase
{
    InterventionVideoManager Player => Owner.Above<InterventionVideoManager>()!;

    public void RewatchVideo() => Player.PlayVideo();

    public void FinishedWatchingVideo() => Player.FinishedContent();
}

/// <summary>Plays a teaching video: a notice, the video over the whole window, then the finished screen.</summary>
public sealed class InterventionVideoManager : InterventionPlayer
{
    InterventionVideoFinishedUIScreen m_VideoFinishedScreen;
    string m_Url = "";
    bool m_HasWatched;

    public void StartContent(InterventionVideoContent a_Video)
    {
        m_Url = a_Video.url;
        m_HasWatched = false;
        Begin(a_Video);
        PlayVideo();
        if (ContentManager.IsTraining)
            AnalyticsManager.InterventionVideo_Show(ResourceID, m_Url);
    }

    public void PlayVideo()
    {
        m_VideoFinishedScreen.Close();
        Log.Info("m_InterventionContent.url=" + m_Url);
        if (m_HasWatched && ContentManager.IsTraining)
            AnalyticsManager.InterventionVideo_Replay(ResourceID, m_Url);
        // A notice that is already open would not call back.
        if (UIPopup_FullScreenContentOverlay.Instance is not { Active: false } notice)
        {
            StartPlayback();
            return;
        }
        notice.Open(
            "Watch to learn how to answer upcoming questions!",
            StartPlayback,
            Constants.INTERVENTION_VIDEO_INTRO_SCREEN_DURATION,
            false
        );
    }

    protected override void ReportClosed(float a_Seconds) =>
        AnalyticsManager.InterventionVideo_Close(ResourceID, m_Url, a_Seconds);

    void StartPlayback()
    {
        Log.Info("OPEN FULL SCREEN m_InterventionContent.url=" + m_Url);
        // The URL comes from the server, so it must not name a local file.
        string source = m_Url.StartsWith("http") ? m_Url : "";
        MoviePlayer.Instance!.PlayMovie(source, true, false, MovieInteruptType.CancelNoDialog, OnPlaybackEnded);
    }

    void OnPlaybackEnded(bool a_Interrupted)
    {
        m_HasWatched = true;
        m_VideoFinishedScreen.Open();
    }
}
