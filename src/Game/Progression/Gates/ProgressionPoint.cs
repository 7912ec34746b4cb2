namespace Pobbles.Game;

/// <summary>
/// A gate of the story: it waits until its conditions hold, starts, and is marked completed in the save when it finishes. Its
/// settings are in the era's template, such as StoneAgeGates.xml.
/// </summary>
public abstract class ProgressionPoint : Component
{
    /// <summary>Empty allows every scene whose template holds the point.</summary>
    [Authored]
    Era[] m_AgesCanStartIn = [];

    /// <summary>Events that must have been recorded, each with an optional count: "EventID.A|EventID.B>=3".</summary>
    [Authored]
    string[] m_Requirements = [];

    [Authored]
    EProgressionPoint m_ProgressionPointType = EProgressionPoint.None;

    /// <summary>If not empty, the point starts only from a check caused by an event whose id begins one of these entries.</summary>
    [Authored]
    string[] m_RequiredEventTriggerArray = [];

    [Authored]
    bool m_StartAutomaticallyWhenRequirementsAreMet = true,
        m_CanStartInLocalPlayerScene = true,
        m_CanStartInRemotePlayerScene,
        m_DisableSavingWhileActive;

    public EProgressionPoint ProgressionPointType => m_ProgressionPointType;
    public bool CanStartAutomaticallyWhenRequirementsAreMet => m_StartAutomaticallyWhenRequirementsAreMet;
    protected ProgressionPointManager Manager => Owner.Above<ProgressionPointManager>()!;

    public void StartProgressionPoint()
    {
        if (m_DisableSavingWhileActive)
            ServerSaveDataManager.LocalPlayerInstance!.DisableSavingTemporarily();
        OnProgressionPointStarted();
    }

    public void FinishProgressionPoint()
    {
        OnProgressionPointFinished();
        if (m_DisableSavingWhileActive)
            ServerSaveDataManager.LocalPlayerInstance!.EnableSavingAndSaveImmediately();
        Manager.FinishedProgressionPoint(this, WasProgressionPointCompletedSuccessfully());
    }

    /// <summary>Whether it comes due with time, not by a tap. Then it does not cut into a series of taps.</summary>
    public virtual bool ComesByItself => false;

    /// <summary>An override adds its own conditions to this test.</summary>
    public virtual bool CanStartProgressionPoint()
    {
        bool isAtHome = ServerSaveDataManager.IsInLocalPlayerInstance;
        bool fitsIsland = isAtHome ? m_CanStartInLocalPlayerScene : m_CanStartInRemotePlayerScene;
        return CanStartInAge(SceneEraHelper.CurrentEra) && fitsIsland && !HasBeenCompleted();
    }

    /// <summary>Called for a completed point at every check on the player's own island, to give what it still owes.</summary>
    public virtual void ProcessRewardCheck() { }

    public bool CanStartInAge(Era a_Era) =>
        a_Era is not (Era.None or Era.Last) && (m_AgesCanStartIn.Length == 0 || m_AgesCanStartIn.Contains(a_Era));

    public bool CanTriggerOnEvent(string? a_EventID)
    {
        if (m_RequiredEventTriggerArray.Length == 0)
            return true;
        return !string.IsNullOrEmpty(a_EventID)
            && m_RequiredEventTriggerArray.Any(a_Entry => a_Entry.StartsWith(a_EventID, StringComparison.Ordinal));
    }

    /// <summary>A point without a type counts as completed, so it never starts.</summary>
    public bool HasBeenCompleted() =>
        m_ProgressionPointType is EProgressionPoint.None or EProgressionPoint.Last
        || Manager.IsProgressionPointCompleted(m_ProgressionPointType);

    public bool HasRequirementsBeenMet() => m_Requirements.All(IsMet);

    protected virtual void OnProgressionPointStarted() { }

    protected virtual void OnProgressionPointFinished() { }

    /// <summary>False leaves the point pending. Such a point must not start automatically, or it would restart at once.</summary>
    protected virtual bool WasProgressionPointCompletedSuccessfully() => true;

    static bool IsMet(string a_Requirement)
    {
        string[] parts = a_Requirement.Split(">=", StringSplitOptions.TrimEntries);
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(parts[0], out int count);
        return count >= (parts.Length > 1 ? int.Parse(parts[1]) : 1);
    }
}

/// <summary>
/// A point that plays one dialogue and finishes with it:
/// <c>class ProgressionPoint_X() : DialogueGate(a_Dialogues => a_Dialogues.PlayDialogue_X);</c>
/// </summary>
public abstract class DialogueGate(Func<DialogueManager, Action<Action?>> a_EntryPoint) : ProgressionPoint
{
    protected override void OnProgressionPointStarted() => a_EntryPoint(DialogueManager.Instance!)(DialogueFinished);

    protected virtual void DialogueFinished() => FinishProgressionPoint();
}
