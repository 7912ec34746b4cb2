namespace Pobbles.Game;

/// <summary>The runner's display: distance, gems, time, lives, the sprint meter and the active power-ups.</summary>
public sealed class RunnerUIManager : Component
{
    /// <summary>The controls are explained during the countdown and for this long after it.</summary>
    const float HINT_SECONDS = 5;

    Text m_Distance,
        m_Coins,
        m_Time,
        m_LivesLeft;
    Gauge m_Power;
    SceneObject m_SprintMode,
        m_MagnetActive,
        m_ShieldActive,
        m_ControlsHint,
        m_PauseButton;

    protected override void OnLateFrame()
    {
        PlayerController player = PlayerController.Instance!;
        m_Distance.Value = $"{player.Distance}";
        m_Time.Value = TimeSpan.FromSeconds((int)player.Timer).ToStringFormat(false, false, false);
        m_Time.Owner.Parent!.SetActive(m_Time.Value != "");
        m_Coins.Value = $"{player.CoinsCollected}";
        ShowLives(player.LivesLeft);
        m_Power.Value = player.PowerupMeter / PlayerController.POWERUP_METER_MAX_VALUE;
        m_SprintMode.SetActive(player.SprintEnabled);
        m_MagnetActive.SetActive(player.MagnetIsActive);
        m_ShieldActive.SetActive(player.ShieldIsActive);
        m_ControlsHint.SetActive(player.Timer < HINT_SECONDS && !player.IsDead);
        m_PauseButton.SetActive(player.IsMoving);
    }

    void ShowLives(int a_Count)
    {
        string value = $"{a_Count}";
        if (m_LivesLeft.Value == value)
            return;
        m_LivesLeft.Value = value;
        m_LivesLeft.Owner.GetOrAdd<UIPopIn>().Play();
    }
}

/// <summary>The runner's menu, which adds the gems to the results.</summary>
public sealed class EndlessRunnerMenuUI : UIPopup_MiniGameMenuBase
{
    Text m_GemsCollectedValue;

    protected override void ViewEndGameScore(MiniGameData a_Results)
    {
        base.ViewEndGameScore(a_Results);
        m_GemsCollectedValue.Value = $"{((EndlessRunnerGameData)a_Results).m_GemsCollected}";
    }
}
