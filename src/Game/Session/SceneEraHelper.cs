namespace Pobbles.Game;

/// <summary>Holds the era of the current scene.</summary>
public sealed class SceneEraHelper : BehaviourSingleton<SceneEraHelper>
{
    [Authored]
    Era m_SceneEra;
    Era m_SceneEraTemporaryOverride;

    public Era SceneEra => m_SceneEraTemporaryOverride == Era.None ? m_SceneEra : m_SceneEraTemporaryOverride;

    /// <summary><see cref="Era.None"/> outside the era scenes.</summary>
    public static Era CurrentEra => Instance?.SceneEra ?? Era.None;

    /// <summary>Overrides the scene's era until cleared, so that objects can be created for another era.</summary>
    public void SetSceneEraTemporaryOverride(Era a_EraOverride) => m_SceneEraTemporaryOverride = a_EraOverride;

    public void ClearSceneEraTemporaryOverride() => m_SceneEraTemporaryOverride = Era.None;
}
