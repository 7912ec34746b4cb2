namespace Pobbles.Game;

/// <summary>A key that stands for one setting; of those side by side, one is on. Each kind of setting has its own class.</summary>
public abstract class UISelectorToggleBase<T> : UIPopupTab
{
    [Authored]
    T m_Setting = default!;

    /// <summary>Given the setting when it is turned on.</summary>
    public event Action<T>? m_OnSelectedE;

    public T Setting => m_Setting;
    public bool IsInteractable
    {
        get => Interactable;
        set => Interactable = value;
    }

    /// <summary>Takes the place of all earlier ones; none for nobody.</summary>
    public void SetCallback(Action<T>? a_Callback) => m_OnSelectedE = a_Callback;

    public override void Click()
    {
        base.Click();
        if (Interactable)
            Select();
    }

    /// <summary>Turns this one on, which is told, and its neighbours off, which is not.</summary>
    public void Select()
    {
        if (IsActive)
            return;
        foreach (SceneObject neighbour in Owner.Parent?.Children ?? [])
            neighbour.Get<UISelectorToggleBase<T>>()?.SetTabActiveState(neighbour == Owner);
        m_OnSelectedE.Raise(m_Setting);
    }
}
