namespace Pobbles.Game;

/// <summary>Passes triggers and the walking speed to a model and its accessories.</summary>
public class Animator_MovingAgent : AnimatorBase
{
    const string MOVEMENT_SPEED = "MovementSpeed";

    /// <summary>The children of an object named AccessoryAnimators.</summary>
    Animator[]? m_AccessoryAnimators;

    /// <summary>Null if the model has no motions.</summary>
    public Animator? Animator => Get<Animator>();
    public IReadOnlyList<Animator> AccessoryAnimators => m_AccessoryAnimators ?? [];

    public static string AnimTriggerEnumToString(EAnimTrigger a_Trigger) => $"{a_Trigger}Trigger";

    public virtual void PlayAnimationTrigger(EAnimTrigger a_Trigger)
    {
        Animation_ResetFields();
        string name = AnimTriggerEnumToString(a_Trigger);
        Animator?.Trigger(name);
        foreach (Animator accessory in AccessoryAnimators)
            accessory.OrNone()?.Trigger(name);
    }

    public void Animate_UpdateMovementSpeed(float a_Speed)
    {
        Animator?.SetNumber(MOVEMENT_SPEED, a_Speed);
        foreach (Animator accessory in AccessoryAnimators)
            accessory.OrNone()?.SetNumber(MOVEMENT_SPEED, a_Speed);
    }

    /// <summary>Ends a triggered animation; the model stands or walks again.</summary>
    protected void ReturnToAutomaticMotion()
    {
        Animator?.Release();
        foreach (Animator accessory in AccessoryAnimators)
            accessory.OrNone()?.Release();
    }
}
