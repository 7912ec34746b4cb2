namespace Pobbles.Game;

/// <summary>
/// Plays music and named sounds on three sources, each with its own volume: music, UI and world. Volumes are not saved and start
/// at 1 in every run.
/// </summary>
public sealed partial class AudioManager : BehaviourSingletonPersistent<AudioManager>
{
    AudioSource MusicSource { get; set; } = null!;
    AudioSource UISource { get; set; } = null!;
    AudioSource WorldSource { get; set; } = null!;
    float m_MusicVolume = 1;

    /// <summary>The music volume before fades, from 0 to 1. Setting it takes effect immediately.</summary>
    public float MusicVolume
    {
        get => m_MusicVolume;
        set => MusicSource.Volume = m_MusicVolume = Math.Clamp(value, 0, 1);
    }

    /// <summary>Also scales one-shot sounds on every other source.</summary>
    public float UIVolume
    {
        get => UISource.Volume;
        set => UISource.Volume = value;
    }
    public float SFXVolume
    {
        get => WorldSource.Volume;
        set => WorldSource.Volume = value;
    }

    public bool MuteMusic
    {
        get => MusicSource.Mute;
        set => MusicSource.Mute = value;
    }
    public bool MuteUI
    {
        get => UISource.Mute;
        set => UISource.Mute = value;
    }
    public bool MuteSFX
    {
        get => WorldSource.Mute;
        set => WorldSource.Mute = value;
    }

    /// <summary>Mutes or unmutes all sound.</summary>
    public void ToggleMute() => MuteMusic = MuteUI = MuteSFX = !MuteMusic;

    protected override void OnCreated()
    {
        base.OnCreated();
        MusicSource = MakeSource("Music");
        UISource = MakeSource("UI");
        WorldSource = MakeSource("World");
    }

    /// <summary>
    /// Plays a clip on a source. A one-shot is mixed with what the source is playing; otherwise the clip replaces it.
    /// </summary>
    public void PlaySound(AudioClip? a_Clip, AudioSource? a_AudioSource, bool a_OneShot)
    {
        if (a_Clip == null || !a_AudioSource.IsAlive())
            return;
        if (a_OneShot)
        {
            a_AudioSource.PlayOnce(a_Clip, UIVolume);
        }
        else
        {
            a_AudioSource.Clip = a_Clip;
            a_AudioSource.Play();
        }
    }

    /// <summary>Plays a non-positional one-shot on the world source.</summary>
    public void PlaySound(AudioClip? a_Clip) => PlaySound(a_Clip, WorldSource, true);

    public void PlayRandomSound(IReadOnlyList<AudioClip> a_Clips) => PlaySound(SelectRandomSound(a_Clips));

    /// <summary>Null if the list is empty.</summary>
    public static AudioClip? SelectRandomSound(IReadOnlyList<AudioClip> a_Clips) =>
        a_Clips.Count == 0 ? null : Chance.Of(a_Clips);

    /// <summary>Plays the sound's variant for the given voice, or a random variant if there is no match.</summary>
    public void PlayWorldSound(ESFX a_Sound, AudioSource? a_AudioSource, bool a_OneShot, string a_Voice = "") =>
        PlaySound(SelectSound(a_Sound, false, a_Voice), a_AudioSource, a_OneShot);

    public void PlayWorldSound(ESFX a_Sound, bool a_OneShot, string a_Voice = "") =>
        PlayWorldSound(a_Sound, WorldSource, a_OneShot, a_Voice);

    public void PlayUISound(ESFX a_Sound) => PlayUIClip(SelectSound(a_Sound, true));

    /// <summary>Plays a one-shot on the UI source.</summary>
    public void PlayUIClip(AudioClip? a_Clip) => UISource.PlayOnce(a_Clip);

    public void PlayUIButtonDownSound() => PlayUIClip(AudioClip.Find("ButtonDown"));

    public void PlayUIButtonUpSound() => PlayUIClip(AudioClip.Find("ButtonUp"));

    public void PlayUIButtonUpCancelSound() => PlayUIClip(AudioClip.Find("ButtonUpCancel"));

    public void PlayUIKeyboardKeySound() => PlayUIClip(AudioClip.Find("KeyboardKey"));

    public void PlayUIPopupOpenSound() => PlayUIClip(AudioClip.Find("PopupOpen"));

    public void PlayUIPopupCloseSound() => PlayUIClip(AudioClip.Find("PopupClose"));

    public void PlayUIDragStartSound() => PlayUIClip(AudioClip.Find("DragStart"));

    AudioClip? SelectSound(ESFX a_Sound, bool a_IsUISound, string a_Voice = "")
    {
        bool isUISound = a_Sound is >= ESFX.GameEvent_AddCoins and <= ESFX.GameEvent_MiniGame01_TapDoNotTapFlimbo;
        List<AudioClip> clips = isUISound != a_IsUISound ? [] : AudioClip.FindAll(a_Sound.ToString());
        if (clips.Count == 0)
        {
            Log.Warning($"[{Owner.Name}] : No sound exists for [ESFX.{a_Sound}]");
            return null;
        }
        return clips.Find(a_Clip => a_Voice != "" && a_Clip.Id.EndsWith("." + a_Voice, StringComparison.Ordinal))
            ?? SelectRandomSound(clips);
    }

    AudioSource MakeSource(string a_Name) => (Owner.Find(a_Name) ?? new SceneObject(a_Name, Owner)).GetOrAdd<AudioSource>();
}
