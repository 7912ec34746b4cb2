namespace Pobbles.Game;

/// <summary>Runs the story's progression points one after another. None are defined yet.</summary>
public sealed class ProgressionPointManager : BehaviourSingleton<ProgressionPointManager>
{
    bool m_IsPointActive;

    /// <summary>An active point controls what the player can do.</summary>
    public bool IsAnyProgressionPointActive() => m_IsPointActive;

    public void StartCheckingForProgressionPoints() => m_IsPointActive = false;
}
