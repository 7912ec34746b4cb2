namespace Pobbles.Game;

static class MiniGameSounds
{
    /// <param name="a_Name">The clip's name without "MiniGame_".</param>
    public static void Play(string a_Name) => AudioManager.Instance?.PlaySound(AudioClip.Find("MiniGame_" + a_Name));
}
