namespace Pobbles.Game;

/// <summary>The runner's pause screen. Closing it resumes the run.</summary>
public sealed class PauseDialogue : UIPopup<PauseDialogue>
{
    Slider m_VolumeMusic,
        m_VolumeSFX;
    HelpButtonClick m_Help;

    public override void Open()
    {
        m_VolumeMusic.SetSilently(AudioManager.Instance!.MusicVolume);
        m_VolumeSFX.SetSilently(AudioManager.Instance.UIVolume);
        m_Help.EnableControls();
        MiniGameCallout.RemoveAll();
        m_UIGroup.Open();
    }

    // Without a transition, which would hide the road while the runner is already moving.
    public override void Close()
    {
        m_UIGroup.CloseNow();
        PlayerController.Instance!.ResumeGame();
    }

    public void Exit()
    {
        m_UIGroup.CloseNow();
        PlayerController.Instance!.ForceQuit();
    }

    public void MusicVolumeChanged(float a_Volume) => AudioManager.Instance!.MusicVolume = a_Volume;

    public void SFXVolumeChanged(float a_Volume) => AudioManager.Instance!.UIVolume = a_Volume;
}
