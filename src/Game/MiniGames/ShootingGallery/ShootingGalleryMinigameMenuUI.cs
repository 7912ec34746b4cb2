/*
 * Adds the gallery's own texts to the shared mini-game menu: the scoring rule, taken from the
 * manager's authored values on the first frame, and the round, hits and accuracy when a game's
 * results are shown.
 */
namespace Pobbles.Game;

/// <summary>The menu of the shooting gallery.</summary>
public sealed class ShootingGalleryMinigameMenuUI : UIPopup_MiniGameMenuBase
{
    Text m_Instructions_ScoringText,
        m_GameOver_RoundText,
        m_GameOver_TargetsHitText,
        m_GameOver_AccuracyText;

    static MiniGameManager_ShootingGallery Manager => (MiniGameManager_ShootingGallery)MiniGameManager.Instance!;

    protected override void OnFirstFrame() =>
        m_Instructions_ScoringText.Value =
            $"A monster gives {Manager.ScorePerTarget} points, "
            + $"each arrow that you save {Manager.ScorePerAmmoRemaining}. Don't run out!";

    protected override void ViewEndGameScore(MiniGameData a_Results)
    {
        base.ViewEndGameScore(a_Results);
        // The cast holds because the gallery's manager opens this menu with its own
        // ShootingGalleryResults.
        ShootingGalleryResults results = (ShootingGalleryResults)a_Results;
        m_GameOver_RoundText.Value = $"{results.round}";
        m_GameOver_TargetsHitText.Value = $"{results.totalTargetsHit}";
        // Shows at most one decimal: 7 hits from 9 shots give 77.8%, and 8 from 10 give 80%.
        m_GameOver_AccuracyText.Value = $"{100 * results.accuracy:0.#}%";
    }
}
