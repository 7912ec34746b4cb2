namespace Pobbles.Game;

public sealed partial class Guidance
{
    /// <summary>Has the child tap a guide. The callback runs when it is awake, in place of the guide's own reaction.</summary>
    public void WakeGuide(GameEntity_Guide a_Guide, Action a_Then)
    {
        Once(
            a_Handler => a_Guide.m_OnEnterAwakeStateOverrideE += a_Handler,
            a_Handler => a_Guide.m_OnEnterAwakeStateOverrideE -= a_Handler,
            () => CompleteStep(a_Then)
        );
        TapEntity(a_Guide, CameraView.Character, () => { });
    }

    /// <summary>Calls back when the guide is asleep, which is at once if it sleeps already.</summary>
    public void SendGuideToSleep(GameEntity_Guide a_Guide, Action a_Then)
    {
        Once(
            a_Handler => a_Guide.m_OnEnterSleepStateOverrideE += a_Handler,
            a_Handler => a_Guide.m_OnEnterSleepStateOverrideE -= a_Handler,
            () => CompleteStep(a_Then)
        );
        a_Guide.BeginFallAsleepSequence();
    }
}
