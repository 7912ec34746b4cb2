/*
 * Plays the runner's one-off sounds by clip name and keeps a list of looping sources attached to
 * objects in the world. PlayAmbient adds a source to the list; OnFrame then drops the dead ones
 * and sets the volume and muting of the rest from the runner's position and state. Without an
 * AudioManager, one-off sounds are skipped and the loops are left as they are.
 */
namespace Pobbles.Game;

/// <summary>The runner's sound effects, and the looping sounds that stop while the run does.</summary>
public sealed class RunnerSoundManager : BehaviourSingleton<RunnerSoundManager>
{
    public const string COIN = "GemPickup",
        BIG_COIN = "UI_BuySell_Success",
        DORMANT = "Player_DormantMode",
        HIT_1 = "PlayerDamage_1",
        HIT_2 = "PlayerDamage_2",
        FALL_WATER = "Runner_Splash",
        MOVE_HORI = "Runner_Swerve",
        MOVE_JUMP = "Runner_Jump",
        MOVE_SLIDE = "Runner_Slide",
        PUP_EXPIRED = "Player_Powerup_Expired",
        PUP_MAGNET = "Player_Powerup_Magnet",
        PUP_SHIELD = "Player_Powerup_Shield",
        SPRINT_MODE = "Player_SprintMode",
        BARREL = "Runner_Barrel";

    /// <summary>A looping sound fades out over this distance from the runner.</summary>
    const float HEARING_DISTANCE = 30;

    readonly List<AudioSource> m_AmbientSources = [];

    public static void Play(string a_Name) => AudioManager.Instance?.PlaySound(AudioClip.Find(a_Name));

    /// <summary>Loops a clip until the object is destroyed or deactivated.</summary>
    public void PlayAmbient(string a_Name, SceneObject a_Parent)
    {
        AudioSource source = new SceneObject("AmbientSource", a_Parent).Add<AudioSource>();
        source.Clip = AudioClip.Find(a_Name);
        source.Loop = true;
        // Starts silent, so that nothing is heard at full volume before OnFrame has worked out the
        // distance.
        source.Volume = 0;
        source.Play();
        m_AmbientSources.Add(source);
    }

    protected override void OnFrame()
    {
        if (AudioManager.Instance is not { } audio)
            return;
        PlayerController player = PlayerController.Instance!;
        // Has to precede the loop, which reads the position of each source's owner and must not
        // change the list while going through it.
        m_AmbientSources.RemoveAll(static a_Source => !a_Source.IsAlive());
        foreach (AudioSource source in m_AmbientSources)
        {
            // Measured along the road alone, so lanes and jumps make no difference. At 15 units
            // the factor is 1 - 15 / 30, half the volume set by the player.
            float distance = MathF.Abs(source.Owner.Position.Z - player.Z);
            source.Volume = audio.UIVolume * audio.SFXVolume * (1 - distance / HEARING_DISTANCE);
            // IsMoving is false during the countdown, in a pause and after death, so the loops are
            // muted then too.
            source.Mute = audio.MuteSFX || !player.IsMoving;
        }
    }
}
