namespace Pobbles.Game;

/// <summary>Plays the era's music until the scene is unloaded.</summary>
public sealed class SceneMusicStarter : BehaviourSingleton<SceneMusicStarter>
{
    [Authored]
    Era m_Age;

    public void PlayEraBGM() => AudioManager.Instance?.PlayMusicForEra(m_Age);

    protected override void OnFirstFrame()
    {
        // An invasion uses the era's scene but starts its own music.
        if (!InvasionManager.IsDoingInvasion)
            PlayEraBGM();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            AudioManager.Instance?.StopMusic();
    }
}
