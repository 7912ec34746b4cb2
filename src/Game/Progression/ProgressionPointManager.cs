namespace Pobbles.Game;

/// <summary>Leads through the story, one point after the other. It has no points yet, so nothing is ever due.</summary>
public sealed class ProgressionPointManager : BehaviourSingleton<ProgressionPointManager>
{
    bool m_IsPointActive;

    /// <summary>While one is, it decides what the player can do.</summary>
    public bool IsAnyProgressionPointActive() => m_IsPointActive;

    public void StartCheckingForProgressionPoints() => m_IsPointActive = false;
}
