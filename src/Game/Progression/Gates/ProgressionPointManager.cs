using System.Collections;

namespace Pobbles.Game;

/// <summary>Starts the scene's progression points, one at a time, in the order of their template.</summary>
public sealed class ProgressionPointManager : BehaviourSingleton<ProgressionPointManager>
{
    /// <summary>How long a point waits for a pause between taps. A child may tap on without one.</summary>
    const float TAPPING_PATIENCE_SECONDS = 20;

    /// <summary>The name of the template that holds the scene's points.</summary>
    [Authored]
    string m_Gates = "";

    /// <summary>Points whose dialogue failed. They are tried again in the next scene.</summary>
    readonly HashSet<ProgressionPoint> m_Abandoned = [];
    ProgressionPoint? m_CurrentlyActiveProgressionPoint;
    GameEventManager? m_Events;
    bool m_IsStopped;

    /// <summary>Whether the player, not only the story, has kept a point waiting.</summary>
    bool m_IsHeldUp;

    /// <summary>Raised whenever a point finishes, also when it stays pending.</summary>
    public event Action<EProgressionPoint>? OnProgressionPointCompletedE;

    /// <summary>Whether a point is due and waits until the child may be interrupted.</summary>
    public bool IsPointWaiting { get; private set; }

    public IEnumerable<ProgressionPoint> ProgressionPoints => Owner.AllBelow<ProgressionPoint>();
    static ProgressionPointData SavedPoints => ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;

    /// <summary>
    /// A point may start while the island is still being uncovered after a load, or the camera returns from the previous point.
    /// It may also follow at once from a tap, or from what a pointer has led to. But once the player has held it up, such as by
    /// placing a building, it leaves time to place the next. So does a point that comes by itself.
    /// </summary>
    bool IsPlayerBusy => IsBusy(m_IsHeldUp);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (m_Gates != "")
            Templates.Make(m_Gates, Owner);
    }

    protected override void OnDestroyed() => m_Events?.m_OnAnyGameEventOccured -= CheckIfCanStartAnyProgressionPoint;

    public bool IsAnyProgressionPointActive() => m_CurrentlyActiveProgressionPoint != null;

    public EProgressionPoint GetActiveProgressionPointType() =>
        m_CurrentlyActiveProgressionPoint?.ProgressionPointType ?? EProgressionPoint.None;

    public bool IsProgressionPointCompleted(EProgressionPoint a_Type) => SavedPoints.IsProgressionPointCompleted(a_Type);

    public void ResetProgressionPoint(EProgressionPoint a_Type) => SavedPoints.SetProgressionPointAsIncomplete(a_Type);

    /// <summary>Checks now, and again after each event in the local player's log.</summary>
    public void StartCheckingForProgressionPoints()
    {
        m_Events = GameEventManager.LocalPlayerInstance!;
        m_Events.m_OnAnyGameEventOccured -= CheckIfCanStartAnyProgressionPoint;
        m_Events.m_OnAnyGameEventOccured += CheckIfCanStartAnyProgressionPoint;
        CheckIfCanStartAnyProgressionPoint(null);
    }

    public void CheckIfCanStartAnyProgressionPoint(string? a_EventID) => StartRoutine(Check(a_EventID));

    /// <summary>Starts the point now, even if it does not start automatically or a popup is open. False if it cannot start.</summary>
    public bool StartProgressionPointIfPossible(EProgressionPoint a_Type)
    {
        if (m_IsStopped || IsAnyProgressionPointActive() || DialogueManager.Instance is { IsAnyDialogueActive: true })
            return false;
        ProgressionPoint? point = ProgressionPoints.FirstOrDefault(a_Point =>
            a_Point.ProgressionPointType == a_Type && IsDue(a_Point)
        );
        if (point == null)
            return false;
        StartProgressionPoint(point);
        return true;
    }

    /// <summary>Runs an action now or, if a point is about to start, after that point's dialogue.</summary>
    public void RunAfterWaitingPoint(Action a_Action)
    {
        if (IsPointWaiting)
            StartRoutine(RunWhenFree(a_Action));
        else
            a_Action();
    }

    /// <summary>A report from any point but the active one is ignored.</summary>
    public void FinishedProgressionPoint(ProgressionPoint a_Point, bool a_MarkAsCompleted)
    {
        if (a_Point != m_CurrentlyActiveProgressionPoint)
            return;
        m_CurrentlyActiveProgressionPoint = null;
        CompleteProgressionPoint(a_Point.ProgressionPointType, a_MarkAsCompleted);
    }

    public void CompleteProgressionPoint(EProgressionPoint a_Type, bool a_MarkAsCompleted)
    {
        Log.Info($"Finished progression point: {a_Type}!   isComplete={a_MarkAsCompleted}");
        if (a_MarkAsCompleted)
            SavedPoints.SetProgressionPointAsCompleted(a_Type);
        OnProgressionPointCompletedE.Raise(a_Type);
        CheckIfCanStartAnyProgressionPoint(null);
    }

    /// <summary>Frees the manager after the active point failed, and turns saving back on. The point stays pending.</summary>
    public void AbandonActiveProgressionPoint()
    {
        if (m_CurrentlyActiveProgressionPoint == null)
            return;
        m_Abandoned.Add(m_CurrentlyActiveProgressionPoint);
        m_CurrentlyActiveProgressionPoint = null;
        ServerSaveDataManager.LocalPlayerInstance!.EnableSavingAndSaveImmediately();
    }

    /// <summary>No further point starts in this scene. The active one can still finish.</summary>
    public void StopStartingProgressionPoints() => m_IsStopped = true;

    static bool IsBusy(bool a_MindsTaps) =>
        !Interruption.IsWelcome(
            Busy.StoryDue | Busy.Transition | Busy.CameraPan | Busy.Pointer | (a_MindsTaps ? Busy.None : Busy.Tapping)
        );

    static bool IsDue(ProgressionPoint a_Point) => a_Point.HasRequirementsBeenMet() && a_Point.CanStartProgressionPoint();

    IEnumerator RunWhenFree(Action a_Action)
    {
        while (IsPointWaiting || IsPlayerBusy)
            yield return null;
        a_Action();
    }

    IEnumerator Check(string? a_EventID)
    {
        foreach (ProgressionPoint point in ProgressionPoints.ToArray())
        {
            if (point.HasBeenCompleted())
            {
                if (ServerSaveDataManager.IsInLocalPlayerInstance)
                    Guard.Run(point.ProcessRewardCheck, point);
                continue;
            }
            if (!point.CanStartAutomaticallyWhenRequirementsAreMet || !point.CanTriggerOnEvent(a_EventID) || !IsDue(point))
                continue;
            m_IsHeldUp |= point.ComesByItself;
            float tappingSeconds = 0;
            while (IsBusy(m_IsHeldUp && (tappingSeconds < TAPPING_PATIENCE_SECONDS || SceneInputManager.Instance!.IsWatching)))
            {
                if (!IsBusy(false))
                    tappingSeconds += Clock.Delta;
                IsPointWaiting = true;
                m_IsHeldUp |= !Interruption.Current.HasFlag(Busy.Story);
                yield return null;
            }
            IsPointWaiting = false;
            m_IsHeldUp = false;
            if (m_IsStopped)
                yield break;
            if (m_Abandoned.Contains(point) || !point.CanStartProgressionPoint())
                continue;
            StartProgressionPoint(point);
            yield break;
        }
    }

    /// <summary>The point becomes active before it starts, so it may finish inside its own start.</summary>
    void StartProgressionPoint(ProgressionPoint a_Point)
    {
        Log.Info($"Started progression point: {a_Point.ProgressionPointType}!");
        m_CurrentlyActiveProgressionPoint = a_Point;
        try
        {
            a_Point.StartProgressionPoint();
        }
        catch (Exception error)
        {
            Log.Error(error, a_Point);
            AbandonActiveProgressionPoint();
        }
    }
}
