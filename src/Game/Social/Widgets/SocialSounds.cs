/*
 * Plays the social clips by name through AudioManager, and does nothing while there is no
 * AudioManager instance.
 */
namespace Pobbles.Game;

static class SocialSounds
{
    public static void PlayLike() => Play("Social_Like");

    public static void PlaySent() => Play("Social_Sent");

    public static void PlayAccepted() => Play("Social_Accepted");

    static void Play(string a_Clip) => AudioManager.Instance?.PlayUIClip(AudioClip.Find(a_Clip));
}
