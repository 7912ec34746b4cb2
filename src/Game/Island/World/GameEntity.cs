namespace Pobbles.Game;

/// <summary>Base class of everything on the island that the player can tap.</summary>
public class GameEntity : Component
{
    UIBubble? m_AlertBubble;
    Action<Component?>? m_OnClickCallbacks;

    /// <summary>Replaces the next click's normal behaviour. A subclass's click handler calls <see cref="OnClickOverrideE"/>.</summary>
    public event Action? m_OnClick_OverrideE;

    /// <summary>The anchor for hint pointers on or below the entity's object, if it has one.</summary>
    public HintTarget? HintTarget => Owner.Below<HintTarget>(true);

    public string HintTargetID => HintTarget?.HintTargetID ?? "";

    public bool HasOnClickOverride => m_OnClick_OverrideE != null;

    /// <summary>The one bubble or progress bar above the entity. Replacing it destroys the previous one.</summary>
    public UIBubble? AlertBubble
    {
        get => m_AlertBubble.OrNone();
        set
        {
            if (m_AlertBubble != value)
                AlertBubble?.Owner.Destroy();
            m_AlertBubble = value;
        }
    }

    public void SetHintTargetID(string a_ID) => HintTarget?.SetHintTargetID(a_ID);

    /// <summary>Subclasses compute their id here and pass it to <see cref="SetHintTargetID"/>.</summary>
    public virtual void UpdateHintTargetID() { }

    /// <summary>Runs the override once. It is cleared first, so that it can register another for the next click.</summary>
    public void OnClickOverrideE()
    {
        Guard.RaiseOnce(ref m_OnClick_OverrideE);
    }

    public void ClearOnClickOverrideE() => m_OnClick_OverrideE = null;

    /// <summary>A callback that is already registered moves to the end instead of being added twice.</summary>
    public void RegisterOnClickCallback(Action<Component?> a_Callback)
    {
        m_OnClickCallbacks -= a_Callback;
        m_OnClickCallbacks += a_Callback;
    }

    public void UnRegisterOnClickCallback(Action<Component?> a_Callback) => m_OnClickCallbacks -= a_Callback;

    /// <param name="a_Source">The pick manager for a tap on the entity; null for a tap on its bubble.</param>
    public virtual void OnEvent_Click(Component? a_Source)
    {
        // A tap that opens no screen, such as one that collects coins, would leave the pointer where nothing is left to do.
        if (HintTarget is { IsUntilScreenOpens: false } target && target == HintTarget.ActiveHintTarget)
            QuestHints.ClearPointer();
        m_OnClickCallbacks.Raise(a_Source);
    }

    protected override void OnDestroyed() => AlertBubble = null;
}
