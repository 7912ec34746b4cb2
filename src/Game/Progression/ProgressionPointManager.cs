namespace Pobbles.Game;

/// <summary>Leads through the story, one point after the other. It has no points yet, so nothing is ever due.</summary>
public sealed class ProgressionPointManager : BehaviourSingleton<ProgressionPointManager>
{
    /// <summary>While it is, the point decides what the player can do.</summary>
    public bool IsProgressionPointActive { get; private set; }

    public void StartCheckingForProgressionPoints() => IsProgressionPointActive = false;
}
