namespace Pobbles.Game;

/// <summary>
/// Plays the game's music and its named sounds, in three groups with a volume each: music, interface and world. Every run
/// begins with all of them at full volume.
/// </summary>
public sealed partial class AudioManager : BehaviourSingletonPersistent<AudioManager>
{
    AudioSource MusicSource { get; set; }
    AudioSource UISource { get; set; }
    AudioSource WorldSource { get; set; }
    float m_MusicVolume = 1;

    /// <summary>How loud the music is to be when nothing fades it. Music that plays follows at once.</summary>
    public float MusicVolume
    {
        get => m_MusicVolume;
        set => MusicSource.Volume = m_MusicVolume = Math.Clamp(value, 0, 1);
    }

    /// <summary>Also that of every sound that is played once, wherever it comes from.</summary>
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

    protected override void OnCreated()
    {
        base.OnCreated();
        MusicSource = MakeSource("Music");
        UISource = MakeSource("UI");
        WorldSource = MakeSource("World");
    }

    /// <summary>Plays a clip on a source: once over what plays there, or in its place.</summary>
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

    /// <summary>Plays a clip once, from nowhere in particular.</summary>
    public void PlaySound(AudioClip? a_Clip) => PlaySound(a_Clip, WorldSource, true);

    public void PlayRandomSound(IReadOnlyList<AudioClip> a_Clips) => PlaySound(SelectRandomSound(a_Clips));

    /// <summary>None when there are none.</summary>
    public static AudioClip? SelectRandomSound(IReadOnlyList<AudioClip> a_Clips) =>
        a_Clips.Count == 0 ? null : Chance.Of(a_Clips);

    /// <summary>A creature's sound is heard in its own voice when that is given, else in one of them by chance.</summary>
    public void PlayWorldSound(ESFX a_Sound, AudioSource? a_AudioSource, bool a_OneShot, string a_Voice = "") =>
        PlaySound(SelectSound(a_Sound, false, a_Voice), a_AudioSource, a_OneShot);

    public void PlayWorldSound(ESFX a_Sound, bool a_OneShot, string a_Voice = "") =>
        PlayWorldSound(a_Sound, WorldSource, a_OneShot, a_Voice);

    public void PlayUISound(ESFX a_Sound) => PlayUIClip(SelectSound(a_Sound, true));

    /// <summary>Plays over what the interface plays already, at its volume.</summary>
    public void PlayUIClip(AudioClip? a_Clip) => UISource.PlayOnce(a_Clip);

    public void PlayUIButtonDownSound() => PlayUIClip(AudioClip.Find("ButtonDown"));

    public void PlayUIButtonUpSound() => PlayUIClip(AudioClip.Find("ButtonUp"));

    public void PlayUIButtonUpCancelSound() => PlayUIClip(AudioClip.Find("ButtonUpCancel"));

    public void PlayUIKeyboardKeySound() => PlayUIClip(AudioClip.Find("KeyboardKey"));

    public void PlayUIPopupOpenSound() => PlayUIClip(AudioClip.Find("PopupOpen"));

    public void PlayUIPopupCloseSound() => PlayUIClip(AudioClip.Find("PopupClose"));

    public void PlayUIDragStartSound() => PlayUIClip(AudioClip.Find("DragStart"));

    AudioClip? SelectSound(ESFX a_Sound, bool a_IsOfInterface, string a_Voice = "")
    {
        bool isOfInterface = a_Sound is >= ESFX.GameEvent_AddCoins and <= ESFX.GameEvent_MiniGame01_TapDoNotTapFlimbo;
        List<AudioClip> clips = isOfInterface != a_IsOfInterface ? [] : AudioClip.FindAll(a_Sound.ToString());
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
