namespace Pobbles.Game;

/// <summary>
/// A radio button for one value of a setting; only one among siblings is selected. Subclass it for each setting type.
/// </summary>
public abstract class UISelectorToggleBase<T> : UIPopupTab
{
    [Authored]
    T m_Setting = default!;

    /// <summary>Raised with the setting when this button is selected.</summary>
    public event Action<T>? m_OnSelectedE;

    public T Setting => m_Setting;
    public bool IsInteractable
    {
        get => Interactable;
        set => Interactable = value;
    }

    /// <summary>Replaces all handlers. Null removes them.</summary>
    public void SetCallback(Action<T>? a_Callback) => m_OnSelectedE = a_Callback;

    public override void Click()
    {
        base.Click();
        if (Interactable)
            Select();
    }

    /// <summary>Selects this button and raises its event. Siblings are deselected without an event.</summary>
    public void Select()
    {
        if (IsActive)
            return;
        foreach (SceneObject sibling in Owner.Parent?.Children ?? [])
            sibling.Get<UISelectorToggleBase<T>>()?.SetTabActiveState(sibling == Owner);
        m_OnSelectedE.Raise(m_Setting);
    }
}
