/*
 * Stages a creature's experience gain and level-up through effects, forced actions and bubbles. A
 * real level-up arrives as the upgrade component's begin, apply and complete events, while
 * EvolveSequence plays the same intro and outro on timers, without recording a game event or
 * raising the finished event. Both paths interrupt the AI, so both must end in ResumeAI, which
 * also makes the creature available to others again.
 */
using System.Collections;

namespace Pobbles.Game;

// What the player sees when the creature gains experience or a level.
public partial class GameEntity_Flimbo
{
    const int ADMIRERS = 5;
    const float ADMIRER_CALL_DISTANCE = 20;

    /// <summary>How long nothing but joy follows a level-up, even if the creature is hungry.</summary>
    const float JOY_SECONDS = 6;

    Routine? m_EvolveSequenceCoroutine;

    public event Action? m_OnFlimboFinishedLevelUpE;

    /// <summary>Stages a level-up that changes only the model, from an override to the creature's own.</summary>
    public void InitiateEvolveSequence()
    {
        // The routine runs on a shared object, not on the creature, so a restart and OnDestroyed
        // must each stop it.
        m_EvolveSequenceCoroutine?.Stop();
        m_EvolveSequenceCoroutine = StaticBehaviourEvents.Instance?.StartRoutine(EvolveSequence());
    }

    IEnumerator EvolveSequence()
    {
        OnEvent_StartLevelUp();
        yield return Wait.Seconds(FlimboUpgradable.LevelUpIntroDuration);
        StartOutro();
        yield return Wait.Seconds(FlimboUpgradable.LevelUpOutroDuration);
        ResumeAI();
        CheckForDisplayBubbleIcons();
    }

    void OnEvent_ExpGained(int a_Change)
    {
        CheckForDisplayBubbleIcons();
        UIPopup_FlimboInfo.Instance!.Refresh(EAnimTrigger.ReturnToDefault);
        PlayEffect(ParticleFactory.SpawnParticles_FlimboGainXP(Owner));
    }

    void OnEvent_StartLevelUp()
    {
        InterruptAI(new AgentAction_LevelUpIntro(AIManager, FlimboUpgradable.LevelUpIntroDuration));
        PlayEffect(ParticleFactory.SpawnParticles_FlimboPreLevelUp(Owner));
        AlertBubble = null;
    }

    void OnEvent_ApplyLevelUp()
    {
        StartOutro();
        string levelEvent =
            $"{Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL}.{SceneEraHelper.CurrentEra}.{FlimboUpgradable.CurrentLevel}";
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(levelEvent, true);
    }

    void OnEvent_CompleteLevelUp()
    {
        ResumeAI();
        CheckForDisplayBubbleIcons();
        // The check above may have shown a mood. This removes only mood icons, so a level-up or
        // voyage bubble stays, and the delayed check brings the mood back.
        HideMood();
        Delay.Seconds(JOY_SECONDS, CheckForDisplayBubbleIcons, this);
        m_OnFlimboFinishedLevelUpE.Raise();
    }

    void StartOutro()
    {
        // CurrentModel prefers the override, so it must be cleared before ShowModel, and without
        // an override only the forced call replaces a model already shown.
        m_ModelAnimatorPrefabOverride = null;
        ShowModel(true);
        InterruptAI(
            new AgentAction_LevelUpOutro(AIManager, FlimboUpgradable.LevelUpOutroDuration, ADMIRERS, ADMIRER_CALL_DISTANCE)
        );
        PlayEffect(ParticleFactory.SpawnParticles_FlimboPostLevelUp(Owner));
    }
}
