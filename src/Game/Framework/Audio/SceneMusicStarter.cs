namespace Pobbles.Game;

/// <summary>Plays the music of its scene's era for as long as the scene is there.</summary>
public sealed class SceneMusicStarter : BehaviourSingleton<SceneMusicStarter>
{
    [Authored] Era m_Age;

    /// <summary>While a battle is fought in the era's scene, which brings its own music.</summary>
    public static bool IsBattle { get; set; }

    public void PlayEraBGM() => AudioManager.Instance?.PlayMusicForEra(m_Age);

    protected override void OnFirstFrame()
    {
        if (!IsBattle) PlayEraBGM();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) AudioManager.Instance?.StopMusic();
    }
}
