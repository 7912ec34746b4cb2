namespace Pobbles.Game;

/// <summary>Decides what a touch on the island means.</summary>
public sealed partial class SceneInputManager : BehaviourSingleton<SceneInputManager>
{
    /// <summary>The island does not react.</summary>
    public bool DisableInput { get; set; }
}
