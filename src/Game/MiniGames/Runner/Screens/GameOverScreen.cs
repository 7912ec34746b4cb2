namespace Pobbles.Game;

/// <summary>A run's totals beside the best score. A run that was started from the menu shows its results there instead.</summary>
public sealed class GameOverScreen : UIPopup<GameOverScreen>
{
    Text m_ScoreText,
        m_BestText,
        m_GemText,
        m_DistText;

    public void Initialise(int a_Distance, int a_Gems, int a_Best)
    {
        m_ScoreText.Value = $"{a_Distance + a_Gems:N0}";
        m_DistText.Value = $"{a_Distance:N0}";
        m_GemText.Value = $"{a_Gems:N0}";
        m_BestText.Value = $"{a_Best:N0}";
        Open();
    }

    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    public void PlayAgain() => PlayerController.Instance!.TryAgain();
}
