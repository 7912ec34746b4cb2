namespace Pobbles.Game;

/// <summary>Tells in which era the scene plays.</summary>
public sealed class SceneEraHelper : BehaviourSingleton<SceneEraHelper>
{
    [Authored]
    Era m_SceneEra;
    Era m_SceneEraTemporaryOverride;

    public Era SceneEra => m_SceneEraTemporaryOverride == Era.None ? m_SceneEra : m_SceneEraTemporaryOverride;

    /// <summary>None outside the eras.</summary>
    public static Era CurrentEra => Instance?.SceneEra ?? Era.None;

    /// <summary>What is made meanwhile belongs to that era.</summary>
    public void SetSceneEraTemporaryOverride(Era a_EraOverride) => m_SceneEraTemporaryOverride = a_EraOverride;

    public void ClearSceneEraTemporaryOverride() => m_SceneEraTemporaryOverride = Era.None;
}
