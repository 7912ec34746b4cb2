namespace Pobbles.Game;

/// <summary>
/// Keeps the stack of open <see cref="UIGroup"/>s (last on top), the global input and visibility switches, and a queue of actions
/// that run when the stack is empty.
/// </summary>
public sealed class UIManager : BehaviourSingleton<UIManager>
{
    const int FRAMES_TO_DELAY_BEFORE_FIRING_QUEUED_EVENT_AFTER_STACK_IS_EMPTIED = 1;

    readonly List<UIGroup> m_UIDisplayStack = [];
    readonly Queue<Action> m_QueuedOnStackEmptiedEvents = [];
    bool m_StackChanged,
        m_DisableInput,
        m_Visible = true,
        m_CheckPending;

    public event Action? m_OnStackStateChangedE;
    event Action<UIGroup?>? m_OnStackUpdatedE;

    public bool StackOccupied => m_UIDisplayStack.Count > 0;

    /// <summary>True while a popup is open or a quiz runs. The stack is empty during a quiz's transitions.</summary>
    public bool IsScreenTaken => StackOccupied || ScolaContentManager.Instance is { IsSessionRunning: true };
    public int StackMemberCount => m_UIDisplayStack.Count;

    /// <summary>Blocks input to all groups. Reset when a scene loads. Whoever waits for something holds an <see cref="InputLock"/>.</summary>
    public bool DisableInput
    {
        get => m_DisableInput;
        set
        {
            if (m_DisableInput == value)
                return;
            m_DisableInput = value;
            m_StackChanged = true;
        }
    }

    public bool Visible
    {
        get => m_Visible;
        set
        {
            if (m_Visible == value)
                return;
            m_Visible = value;
            m_StackChanged = true;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        InputLock.ReleaseAll();
        DisableInput = false;
    }

    public bool Push(UIGroup? a_UIGroup)
    {
        if (!a_UIGroup.IsAlive() || m_UIDisplayStack.Contains(a_UIGroup))
            return false;
        m_UIDisplayStack.Add(a_UIGroup);
        a_UIGroup.SetSortingOrder(m_UIDisplayStack.Count);
        return m_StackChanged = true;
    }

    public bool Contains(UIGroup? a_UIGroup) => a_UIGroup != null && m_UIDisplayStack.Contains(a_UIGroup);

    public void RegisterListener(UIGroup? a_UIGroup)
    {
        if (!a_UIGroup.IsAlive())
            return;
        m_OnStackUpdatedE += a_UIGroup.UpdateState;
        m_StackChanged = true;
    }

    public void UnregisterListener(UIGroup? a_UIGroup)
    {
        if (a_UIGroup == null)
            return;
        m_OnStackUpdatedE -= a_UIGroup.UpdateState;
        m_StackChanged = true;
    }

    protected override void OnLateFrame()
    {
        InputLock.ReleaseForgotten();
        if (!m_StackChanged && m_UIDisplayStack.Count == 0)
            return;
        m_StackChanged |= m_UIDisplayStack.RemoveAll(static g => !g.IsAlive()) > 0;
        for (int i = m_UIDisplayStack.Count - 1; i >= 0; i--)
        {
            if (!m_UIDisplayStack[i].Active)
                Pop(m_UIDisplayStack[i]);
        }

        if (!m_StackChanged)
            return;
        for (int i = 0; i < m_UIDisplayStack.Count; i++)
            m_UIDisplayStack[i].SetSortingOrder(i + 1);
        m_OnStackUpdatedE.Raise(m_UIDisplayStack.Count > 0 ? m_UIDisplayStack[^1] : null);
        m_StackChanged = false;
        m_OnStackStateChangedE.Raise();
        ScheduleCheck();
    }

    /// <summary>Moves an open group above all others.</summary>
    internal void Raise(UIGroup a_UIGroup)
    {
        if (m_UIDisplayStack[^1] == a_UIGroup || !m_UIDisplayStack.Remove(a_UIGroup))
            return;
        Push(a_UIGroup);
    }

    internal void Pop(UIGroup a_UIGroup)
    {
        if (!m_UIDisplayStack.Remove(a_UIGroup))
            return;
        a_UIGroup.SetSortingOrder(0);
        m_StackChanged = true;
    }

    /// <summary>Queues an action to run when the stack is empty. Actions run one at a time; duplicates are ignored.</summary>
    public bool QueueOnStackEmptiedEvent(Action? a_Event)
    {
        if (a_Event == null)
            return false;
        if (m_QueuedOnStackEmptiedEvents.Contains(a_Event))
            return true;
        m_QueuedOnStackEmptiedEvents.Enqueue(a_Event);
        ScheduleCheck();
        return true;
    }

    void ScheduleCheck()
    {
        if (m_CheckPending || m_QueuedOnStackEmptiedEvents.Count == 0)
            return;
        m_CheckPending = true;
        Delay.Frames(FRAMES_TO_DELAY_BEFORE_FIRING_QUEUED_EVENT_AFTER_STACK_IS_EMPTIED, Check, this);
    }

    void Check()
    {
        m_CheckPending = false;
        if (CanRunQueuedEvent())
            Guard.Run(m_QueuedOnStackEmptiedEvents.Dequeue(), this);
        ScheduleCheck();
    }

    /// <summary>
    /// True if an action is queued, no popup, story step or transition is active, and the player is on their own island.
    /// </summary>
    bool CanRunQueuedEvent() =>
        m_UIDisplayStack.Count == 0
        && m_QueuedOnStackEmptiedEvents.Count > 0
        && ProgressionPointManager.Instance?.IsAnyProgressionPointActive() != true
        && DialogueManager.Instance is not { IsAnyDialogueActive: true }
        && ScolaContentManager.Instance is not { IsSessionRunning: true }
        && ServerSaveDataManager.IsInLocalPlayerInstance
        && TransitionOverlay.Instance is not { Active: true };
}
