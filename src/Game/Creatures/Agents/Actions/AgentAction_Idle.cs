namespace Pobbles.Game;

/// <summary>A wait in which the creature turns its face to the player and may show its mood or take a nap.</summary>
/// <param name="a_Gesture">The animation to play; null leaves it to chance and mood.</param>
public sealed class AgentAction_Idle(AIManager_MovingAgent a_Agent, float a_Duration, EAnimTrigger? a_Gesture = null)
    : AgentAction_Wait(a_Agent, a_Duration)
{
    const float GESTURE_CHANCE = .55f;
    const float NAP_CHANCE = .05f;
    const float NAP_SECONDS = 9;
    const float WAKE_SECONDS = 1.4f;

    /// <summary>Relative to the turning speed while walking.</summary>
    const float TURN_SPEED = .6f;

    static readonly EAnimTrigger[] s_Cheerful =
    [
        EAnimTrigger.StartDancing,
        EAnimTrigger.CheerJumpOnly,
        EAnimTrigger.Wave,
        EAnimTrigger.Jump,
        EAnimTrigger.Stretch,
    ];
    static readonly EAnimTrigger[] s_Calm = [EAnimTrigger.StartThinking, EAnimTrigger.Stretch, EAnimTrigger.Wave];
    static readonly EAnimTrigger[] s_Sad = [EAnimTrigger.AnswerIncorrect, EAnimTrigger.StartThinking];

    /// <summary>In radians. Creatures that all stare straight at the camera look lifeless.</summary>
    readonly float m_Aside = Chance.Between(-.6f, .6f);
    bool m_HasTurned;
    float m_NapLeft;
    ParticleController? m_Snores;

    protected override ActionState OnProcess(float a_Seconds)
    {
        if (!m_HasTurned && Agent.RotateToViewer(a_Seconds * TURN_SPEED, m_Aside) == 0)
        {
            m_HasTurned = true;
            StartGesture();
        }
        m_NapLeft -= a_Seconds;
        if (m_Snores != null && m_NapLeft <= 0)
        {
            StopSnoring();
            Play(EAnimTrigger.Wake);
        }
        return base.OnProcess(a_Seconds);
    }

    protected override void OnEnd()
    {
        StopSnoring();
        ResetAnimation();
    }

    void StartGesture()
    {
        float roll = Chance.Share();
        if (a_Gesture is { } gesture)
        {
            Play(gesture);
        }
        else if (roll < NAP_CHANCE)
        {
            StartNap();
        }
        else if (roll < GESTURE_CHANCE)
        {
            // Played without sound, or a full island would be noisy.
            EAnimTrigger chosen = Chance.Of(GesturesForMood());
            Agent.ModelAnimator?.Animator?.Trigger(Animator_MovingAgent.AnimTriggerEnumToString(chosen));
        }
    }

    EAnimTrigger[] GesturesForMood() =>
        Agent.Get<FlimboUpgradable>()?.overallHappinessValue switch
        {
            null or >= GameEntity_Flimbo.HAPPY => s_Cheerful,
            <= GameEntity_Flimbo.SAD => s_Sad,
            _ => s_Calm,
        };

    void StartNap()
    {
        m_NapLeft = NAP_SECONDS;
        // The turn has taken up to a second of the wait.
        Duration = 1 + NAP_SECONDS + WAKE_SECONDS;
        Play(EAnimTrigger.Sleep);
        m_Snores = ParticleFactory.SpawnParticleSystem("FlimboAsleep", Agent.Owner);
        m_Snores.Play();
    }

    void StopSnoring()
    {
        m_Snores.OrNone()?.Stop();
        m_Snores = null;
    }
}
