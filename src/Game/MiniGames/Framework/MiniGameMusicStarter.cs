namespace Pobbles.Game;

/// <summary>Plays a mini-game's music until its scene is unloaded.</summary>
public sealed class MiniGameMusicStarter : BehaviourSingleton<MiniGameMusicStarter>
{
    [Authored]
    MiniGameType m_MiniGameType;

    protected override void OnFirstFrame() => AudioManager.Instance?.PlayMusicForMiniGame(m_MiniGameType);

    protected override void OnDestroyed()
    {
        if (Instance == this)
            AudioManager.Instance?.StopMusic();
    }
}
