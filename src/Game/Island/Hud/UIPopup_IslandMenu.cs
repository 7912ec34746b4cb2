namespace Pobbles.Game;

/// <summary>The tiles behind the HUD's menu button. That button shows an alert while any tile does.</summary>
public sealed class UIPopup_IslandMenu : UIPopup<UIPopup_IslandMenu>
{
    SceneObject? m_MenuAlert;
    SceneObject[] m_TileAlerts;
    Button m_Sound;

    public override void Open()
    {
        ShowSound();
        m_UIGroup.Open();
    }

    public override void Close() => m_UIGroup.Close();

    protected override void OnFrame() => m_MenuAlert?.SetActive(Array.Exists(m_TileAlerts, a_Alert => a_Alert.ActiveSelf));

    void SwitchSound()
    {
        AudioManager.Instance!.ToggleMute();
        ShowSound();
    }

    void ShowSound() => m_Sound.Icon = AudioManager.Instance!.MuteMusic ? "Icons/mute" : "Icons/sound";
}
