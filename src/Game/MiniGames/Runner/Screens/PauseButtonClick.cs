namespace Pobbles.Game;

/// <summary>Pauses the run on a click, when the window is minimised, and whenever it lacks the focus.</summary>
public sealed class PauseButtonClick : Component
{
    bool m_HasFocus = true;

    public void PauseGame() => PlayerController.Instance!.PauseGame();

    protected override void OnCreated()
    {
        Application.Focused += OnFocused;
        Application.Paused += OnMinimised;
    }

    protected override void OnDestroyed()
    {
        Application.Focused -= OnFocused;
        Application.Paused -= OnMinimised;
    }

    // Polled, so that a focus lost during the countdown pauses the run as soon as it starts.
    protected override void OnFrame()
    {
        if (!m_HasFocus)
            PauseGame();
    }

    void OnFocused(bool a_Focused) => m_HasFocus = a_Focused;

    void OnMinimised(bool a_Minimised)
    {
        if (a_Minimised)
            PauseGame();
    }
}
