namespace Pobbles.Game;

/// <summary>An entity that moves about and has an animated model below it.</summary>
public class GameEntity_Mobile : GameEntity
{
    /// <summary>A template may supply the model, as a child named ModelAnimator.</summary>
    Animator_MovingAgent? m_ModelAnimator;

    /// <summary>Replacing the model destroys the previous one.</summary>
    public Animator_MovingAgent? ModelAnimator
    {
        get => m_ModelAnimator.OrNone();
        set
        {
            if (m_ModelAnimator != value)
                ModelAnimator?.Owner.DestroyNow();
            m_ModelAnimator = value;
        }
    }

    /// <summary>The effect shown on the entity. Replacing it destroys the previous one.</summary>
    public ParticleController? ParticleController
    {
        get => field.OrNone();
        set
        {
            if (field != value)
                field.OrNone()?.Owner.Destroy();
            field = value;
        }
    }

    /// <summary>Plays an effect that was spawned below the entity, in place of the current one.</summary>
    public void PlayEffect(ParticleController a_Effect)
    {
        ParticleController = a_Effect;
        a_Effect.Play();
    }
}
