namespace Pobbles.Game;

/// <summary>
/// The HUD button that announces the tournament and counts down to its start or end. It is hidden during the starting tutorial.
/// </summary>
public sealed class TournamentButton : Component
{
    SceneObject m_TourneyButton;
    Text m_StateText,
        m_TimerText;
    bool m_IsTutorialCompleted;

    protected override void OnFrame()
    {
        UIPopupTournament popup = UIPopupTournament.Instance!;
        // Asked only until it is true, because each answer reads the save.
        m_IsTutorialCompleted = m_IsTutorialCompleted || StartingTutorial.IsCompleted;
        m_TourneyButton.SetActive(m_IsTutorialCompleted && popup.IsAvailable);
        string? state = popup.tourneyState() switch
        {
            ZippysChallengeState.StartingSoon => "Starts in",
            ZippysChallengeState.Active => "Ends in",
            ZippysChallengeState.PlayerCompleted => "Results in",
            _ => null,
        };
        m_StateText.Value = state ?? "Challenge";
        m_TimerText.Value = state == null ? "Results" : popup.Countdown;
    }

    void OnClick() => UIPopupTournament.Instance!.Open();
}
