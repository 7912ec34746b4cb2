namespace Pobbles.Game;

public sealed class ScolaContentUILoadingScreen : ScolaContentUIScreenBase
{
    SceneObject m_SpinnerCentered;
    SceneObject m_SpinnerOffset;

    /// <summary>False moves the spinner aside to make room for the creature.</summary>
    public bool UseCenteredSpinner
    {
        get => m_SpinnerCentered.ActiveSelf;
        set
        {
            m_SpinnerCentered.SetActive(value);
            m_SpinnerOffset.SetActive(!value);
        }
    }
}
