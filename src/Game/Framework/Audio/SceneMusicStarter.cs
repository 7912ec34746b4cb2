namespace Pobbles.Game;

/// <summary>Plays the music of its scene's era for as long as the scene is there.</summary>
public sealed class SceneMusicStarter : BehaviourSingleton<SceneMusicStarter>
{
    [Authored]
    Era m_Age;

    public void PlayEraBGM() => AudioManager.Instance?.PlayMusicForEra(m_Age);

    protected override void OnFirstFrame()
    {
        // A battle is fought in the era's scene, and brings its own music.
        if (!InvasionManager.IsDoingInvasion)
            PlayEraBGM();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            AudioManager.Instance?.StopMusic();
    }
}
