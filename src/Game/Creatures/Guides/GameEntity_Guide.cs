using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// A story character who appears once the story has unlocked it, and sleeps until it is tapped. On waking it starts the story
/// step that is due. Input is blocked while it wakes up or falls asleep.
/// </summary>
public abstract class GameEntity_Guide : GameEntity
{
    const string WAKING_MOTION = "Wake",
        FALLING_ASLEEP_MOTION = "Sleep";

    Animator_Guide m_Animator;
    Particles m_Snore;

    /// <summary>From the character's feet to the tip of its bubble.</summary>
    [Authored]
    Vector3 m_BubbleOffset = new(0, 2, 0);

    /// <summary>The motion for which input is blocked; null while it is not.</summary>
    string? m_Transition;
    InputLock InputLock => field ??= new(this);
    ObstaclesManager? m_Obstacles;
    ProgressionPointManager? m_Gates;

    /// <summary>Run once, when the character next is awake or asleep.</summary>
    public event Action? m_OnEnterAwakeStateE,
        m_OnEnterSleepStateE;

    /// <summary>Runs once, instead of the awake handlers. Those stay for the next awakening.</summary>
    public event Action? m_OnEnterAwakeStateOverrideE;

    /// <summary>Runs once, before the sleep handlers.</summary>
    public event Action? m_OnEnterSleepStateOverrideE;

    public Animator_Guide Animator => m_Animator;
    public bool IsAwake => m_Animator.Animator!.GetTruth("IsAwake");

    protected static ProgressionPointManager Gates => ProgressionPointManager.Instance!;
    protected bool IsUnlocked => GameEventManager.LocalPlayerInstance!.IsEventRecorded(UnlockEventID);
    protected abstract string UnlockEventID { get; }

    /// <summary>Whether the character has something to say, and so shows its bubble.</summary>
    protected abstract bool HasNews { get; }

    protected override void OnCreated()
    {
        base.OnCreated();
        RegisterOnClickCallback(OnClicked);
    }

    protected override void OnFirstFrame()
    {
        m_Obstacles = ObstaclesManager.Instance!;
        m_Obstacles.m_OnAnyObstacleCleared += OnAnyObstacleCleared;
        m_Gates = Gates;
        m_Gates.OnProgressionPointCompletedE += OnProgressionPointCompletedE;
        m_Animator.Animator!.Entered += OnMotionEntered;
        m_Animator.Animator.Trigger("InstantSleep");
        CheckForActivate();
    }

    protected override void OnEnabled()
    {
        if (!IsAwake)
            m_Snore.Play();
    }

    // An inactive character is not animated, so its transition would never end.
    protected override void OnDisabled()
    {
        if (m_Transition != null)
            SetTransition(null);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Obstacles?.m_OnAnyObstacleCleared -= OnAnyObstacleCleared;
        m_Gates?.OnProgressionPointCompletedE -= OnProgressionPointCompletedE;
    }

    public void BeginWakeUpSequence()
    {
        AlertBubble = null;
        m_OnEnterAwakeStateE += ProcessWakeUpBehaviour;
        m_Snore.Stop();
        if (!Owner.Active || (IsAwake && m_Transition == null))
        {
            OnEnterAwakeStateE();
            return;
        }
        SetTransition(WAKING_MOTION);
        m_Animator.Animate_WakeUp();
    }

    public void BeginFallAsleepSequence()
    {
        m_OnEnterSleepStateE += CheckForActivate;
        if (m_Transition == FALLING_ASLEEP_MOTION)
            return;
        if (!Owner.Active || !IsAwake)
        {
            OnEnterSleepStateE();
            return;
        }
        SetTransition(FALLING_ASLEEP_MOTION);
        m_Animator.Animate_GoToSleep();
    }

    public void OnEnterAwakeStateE()
    {
        if (m_OnEnterAwakeStateOverrideE != null)
            Guard.RaiseOnce(ref m_OnEnterAwakeStateOverrideE);
        else
            Guard.RaiseOnce(ref m_OnEnterAwakeStateE);
    }

    public void OnEnterSleepStateE()
    {
        Guard.RaiseOnce(ref m_OnEnterSleepStateOverrideE);
        Guard.RaiseOnce(ref m_OnEnterSleepStateE);
    }

    public void CheckForActivate()
    {
        Owner.SetActive(ServerSaveDataManager.IsInLocalPlayerInstance && IsUnlocked);
        CheckForDisplayBubbleIcons();
    }

    public void CheckForDisplayBubbleIcons() =>
        AlertBubble = Owner.Active && HasNews && !InvasionManager.IsDoingInvasion ? this.SpawnStoryBubble(m_BubbleOffset) : null;

    /// <summary>Starts the story step that is due, or sends the character back to sleep.</summary>
    public abstract void ProcessWakeUpBehaviour();

    protected abstract void OnProgressionPointCompletedE(EProgressionPoint a_Point);

    protected static bool IsCompleted(EProgressionPoint a_Point) => Gates.IsProgressionPointCompleted(a_Point);

    /// <summary>A character that stayed awake without a story step would never show its bubble again.</summary>
    protected void StartOrFallAsleep(EProgressionPoint a_Point)
    {
        if (!Gates.StartProgressionPointIfPossible(a_Point))
            BeginFallAsleepSequence();
    }

    /// <summary>Plays a point again that is saved as completed although its result is missing.</summary>
    protected void Repeat(EProgressionPoint a_Point)
    {
        Gates.ResetProgressionPoint(a_Point);
        StartOrFallAsleep(a_Point);
    }

    /// <summary>Handles the end of the era. Returns false if the move to the next era is not due yet.</summary>
    protected bool TryMoveOn(EProgressionPoint a_WonderBuilt, EProgressionPoint a_Transition, Era a_NextEra)
    {
        if (!IsCompleted(a_Transition))
        {
            return Gates.GetActiveProgressionPointType() == a_Transition
                || (IsCompleted(a_WonderBuilt) && Gates.StartProgressionPointIfPossible(a_Transition));
        }
        if (PlayerProgressManager.LocalPlayerInstance!.HasAgeBeenUnlocked(a_NextEra))
        {
            BeginFallAsleepSequence();
            return true;
        }
        Log.Warning($"{Owner.Name}oopss!!!! trigger going to new age!!!");
        Repeat(a_Transition);
        return true;
    }

    void OnClicked(Component? a_Source)
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance && IsUnlocked && !InvasionManager.IsDoingInvasion)
            BeginWakeUpSequence();
    }

    void OnAnyObstacleCleared(string a_ObstacleID) => CheckForActivate();

    /// <summary>Any other motion ends the transition, so that input comes back even if a dialogue interrupts the animation.</summary>
    void OnMotionEntered(string a_Motion)
    {
        if (m_Transition == null || a_Motion == m_Transition)
            return;
        bool hasWoken = m_Transition == WAKING_MOTION;
        SetTransition(null);
        if (hasWoken)
        {
            OnEnterAwakeStateE();
            return;
        }
        m_Snore.Play();
        OnEnterSleepStateE();
    }

    void SetTransition(string? a_Motion)
    {
        m_Transition = a_Motion;
        InputLock.Block(a_Motion == null ? InputAreas.None : InputAreas.All);
    }
}
