namespace Pobbles.Game;

/// <summary>A screen inside the learning content popup.</summary>
public abstract class ScolaContentUIScreenBase : UIScreenBase
{
    protected ScolaContentManager ContentManager => Owner.Above<ScolaContentManager>()!;

    protected static void PlaySound(string a_Clip) => AudioManager.Instance?.PlayUIClip(AudioClip.Find(a_Clip));
}
