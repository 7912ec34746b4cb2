/*
 * Runs one video at a time inside a popup, from PlayMovie to MovieFinished, which each normal,
 * failed or cancelled ending goes through. PlayMovie saves the music setting, hides the island
 * camera and starts playback. When the video ends, OnMovieEnded either shows the error notice,
 * offers a replay or finishes at once. State stays Playing during the notice and the replay
 * question, and only MovieFinished sets it back to Stopped.
 */
using System.Collections;

namespace Pobbles.Game;

public enum MovieState
{
    Stopped,
    Playing,
    Paused,
}

/// <summary>Whether the player can cancel a video, and whether a confirmation is shown first.</summary>
public enum MovieInteruptType
{
    NonInteruptable,
    CancelWithConfirmationDialog,
    CancelNoDialog,
}

/// <summary>
/// Plays a full-screen video and mutes the music meanwhile. If the video cannot be played, shows an error notice briefly and then
/// finishes normally.
/// </summary>
public sealed class MoviePlayer : UIPopup<MoviePlayer>
{
    const float ERROR_NOTICE_SECONDS = 3;

    VideoPlayer m_Movie;
    SceneObject m_ErrorNotice;
    SceneObject m_CancelButton;

    Camera? m_IslandCamera;
    Routine? m_ErrorNoticeRoutine;
    Action<bool>? m_MovieFinishedCallback;
    MovieInteruptType m_InteruptType;
    bool m_CloseMovieWhenFinished;
    bool m_ShowReplayDialogWhenFinished;
    /// <summary>
    /// The music setting from before the video, valid only while State is not Stopped.
    /// </summary>
    bool m_WasMusicMuted;
    string m_Source = "";

    public MovieState State { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Movie.Finished += OnMovieEnded;
    }

    protected override void OnDestroyed()
    {
        // Destruction in mid-video bypasses MovieFinished, so the music is restored here; the
        // callback is not run.
        if (State != MovieState.Stopped)
            RestoreMusic();
    }

    /// <summary>
    /// Plays a video from the Videos folder by name, or by its web or file URL. The callback gets true if it was interrupted.
    /// </summary>
    public void PlayMovie(
        string a_FileName,
        bool a_CloseWhenFinished,
        bool a_ShowReplayDialogWhenFinished,
        MovieInteruptType a_InteruptType,
        Action<bool>? a_OnMovieFinishedCallback
    )
    {
        // End the earlier video before anything is overwritten: its own callback must hear of the
        // interruption, and the music must be restored before its setting is saved again.
        // Otherwise the saved value would be the muted one, and the music would stay off
        // afterwards.
        if (State != MovieState.Stopped)
            MovieFinished(true);
        Open();
        m_CloseMovieWhenFinished = a_CloseWhenFinished;
        m_ShowReplayDialogWhenFinished = a_ShowReplayDialogWhenFinished;
        m_InteruptType = a_InteruptType;
        m_MovieFinishedCallback = a_OnMovieFinishedCallback;
        m_CancelButton.SetActive(a_InteruptType != MovieInteruptType.NonInteruptable);
        if (AudioManager.Instance is { } audio)
        {
            m_WasMusicMuted = audio.MuteMusic;
            audio.MuteMusic = true;
            m_Movie.Get<AudioSource>()!.Mute = audio.MuteSFX;
        }
        bool isUrl =
            a_FileName.StartsWith("http", StringComparison.Ordinal) || a_FileName.StartsWith("file:", StringComparison.Ordinal);
        // An unknown name gives an empty source, which is still handed to the player.
        m_Source = isUrl ? a_FileName : plxResources.Find("Videos/" + a_FileName) ?? "";
        ReplayMovie();
    }

    public override void Open()
    {
        m_UIGroup.Open();
        // The video covers the island, so stop rendering it.
        if (HelperFunctions.IsInAgeScene() && Camera.Main is { Enabled: true } camera)
            m_IslandCamera = camera;
        // Only an enabled camera is remembered, so Close never turns on one that was already off.
        // Opening again while the island is hidden keeps the camera stored earlier.
        SetIslandShown(false);
    }

    public override void Close()
    {
        SetIslandShown(true);
        m_IslandCamera = null;
        m_UIGroup.Close();
    }

    public void PauseMovie()
    {
        State = MovieState.Paused;
        m_Movie.Paused = true;
    }

    public void ResumeMovie()
    {
        State = MovieState.Playing;
        m_Movie.Paused = false;
    }

    public void ReplayMovie()
    {
        State = MovieState.Playing;
        m_ErrorNotice.SetActive(false);
        m_Movie.Play(m_Source);
    }

    /// <summary>Click handler of the cancel button.</summary>
    public void ShowCancelMoviePopup()
    {
        // While paused, the confirmation is already showing, so further clicks do nothing.
        if (State != MovieState.Playing || m_InteruptType == MovieInteruptType.NonInteruptable)
            return;
        if (m_InteruptType == MovieInteruptType.CancelNoDialog || UIPopup_GenericPopup.Instance is not { } popup)
        {
            MovieFinished(true);
            return;
        }
        PauseMovie();
        popup.Show2ButtonPopup(
            "Quit Video",
            "Are you sure you want to close this video?",
            "YES",
            "NO",
            () => MovieFinished(true),
            ResumeMovie,
            ResumeMovie
        );
    }

    void OnMovieEnded()
    {
        if (m_Movie.Fault != null)
        {
            m_ErrorNotice.SetActive(true);
            m_ErrorNoticeRoutine = StartRoutine(FinishAfterErrorNotice());
        }
        else if (m_ShowReplayDialogWhenFinished && UIPopup_GenericPopup.Instance is { } popup)
        {
            void Quit() => MovieFinished(false);
            popup.Show2ButtonPopup(
                "Replay Video?",
                "Do you want to replay this video?",
                "Replay",
                "Quit",
                ReplayMovie,
                Quit,
                Quit
            );
        }
        else
        {
            MovieFinished(false);
        }
    }

    IEnumerator FinishAfterErrorNotice()
    {
        yield return Wait.RealSeconds(ERROR_NOTICE_SECONDS);
        // The quit confirmation can be open when the notice time runs out. Wait for its answer, so
        // that the video does not finish underneath it.
        while (State == MovieState.Paused)
            yield return null;
        MovieFinished(false);
    }

    void MovieFinished(bool a_Interrupted)
    {
        State = MovieState.Stopped;
        // If the player cancels during the error notice, the routine would otherwise finish the
        // video a second time.
        m_ErrorNoticeRoutine?.Stop();
        m_Movie.Stop();
        RestoreMusic();
        if (m_CloseMovieWhenFinished)
            Close();
        // Clear the field before the call: the callback may start another video, whose own
        // callback would be lost if the field were cleared afterwards.
        Action<bool>? callback = m_MovieFinishedCallback;
        m_MovieFinishedCallback = null;
        callback?.Invoke(a_Interrupted);
    }

    void RestoreMusic()
    {
        if (AudioManager.Instance is { } audio)
            audio.MuteMusic = m_WasMusicMuted;
    }

    void SetIslandShown(bool a_Shown)
    {
        // The camera may have been destroyed since it was stored.
        if (m_IslandCamera.IsAlive())
            m_IslandCamera.Enabled = a_Shown;
    }
}
