namespace Pobbles.Game;

/// <summary>Base class of the components through which game code animates the <see cref="Model"/> on their object.</summary>
public class AnimatorBase : Component
{
    /// <summary>While this is not empty, only the animators in it may play sounds.</summary>
    static readonly HashSet<AnimatorBase> s_SoundWhitelist = [];

    /// <summary>The props that the model holds: the children of an object named Tools.</summary>
    SceneObject[]? m_Tools;
    bool m_PlayedAnimationSound;

    /// <summary>Plays a sound in the model's voice, at most once per animation.</summary>
    public virtual void PlayWorldSound(ESFX a_Sound)
    {
        if (m_PlayedAnimationSound)
            return;
        m_PlayedAnimationSound = true;
        if (s_SoundWhitelist.Count == 0 || s_SoundWhitelist.Contains(this))
            AudioManager.Instance?.PlayWorldSound(a_Sound, true, Get<Model>()?.Name ?? "");
    }

    public void AddToSoundWhitelist() => s_SoundWhitelist.Add(this);

    public void RemoveFromSoundWhitelist() => s_SoundWhitelist.Remove(this);

    /// <summary>Ends the current animation's claim on the model, so that the next one may play a sound again.</summary>
    public virtual void Animation_ResetFields() => m_PlayedAnimationSound = false;

    public void SetToolsActiveState(bool a_Active) => m_Tools.SetAllActive(a_Active);

    protected override void OnDestroyed() => RemoveFromSoundWhitelist();

    static AnimatorBase() => Statics.OnReset(s_SoundWhitelist.Clear);
}
