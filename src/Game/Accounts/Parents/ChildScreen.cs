namespace Pobbles.Game;

/// <summary>A screen on which a parent works on one child at a time. Two arrows lead to the neighbouring screens.</summary>
public abstract class ChildScreen<T> : UIPopup<T>
    where T : ChildScreen<T>
{
    protected const string NO_CHILDREN = "No children are linked to this account.";

    protected ChildSelectionDropdown m_ChildSelectionDropdown;
    Button m_LeftArrowButton,
        m_RightArrowButton;

    /// <summary>Null while the screen is closed or there is no child.</summary>
    public ScolaUser? SelectedChild { get; protected set; }

    protected static ScolaUser? User => ScolaServerManager.GetCurrentUser();
    protected static bool HasChildren => User?.children is { Length: > 0 };

    protected override void OnCreated()
    {
        base.OnCreated();
        m_ChildSelectionDropdown.OnChildSelectionChangedE += OnChildSelectionChanged;
    }

    /// <summary>Refused during the opening transition, in which case the screen keeps its child.</summary>
    public sealed override void Close()
    {
        if (!Active || m_UIGroup.IsClosing || !m_UIGroup.Close())
            return;
        SelectedChild = null;
        OnClosed();
    }

    public void OnChildSelectionChanged(ScolaUser a_Child)
    {
        if (!Active)
            return;
        SelectedChild = a_Child;
        UpdateNavigationButtons();
        ShowChild(a_Child);
    }

    protected void UpdateNavigationButtons()
    {
        foreach (Button arrow in (Button[])[m_LeftArrowButton, m_RightArrowButton])
        {
            arrow.Owner.SetActive(User?.userType == ScolaUserType.parent);
            arrow.Interactable = SelectedChild?.userType == ScolaUserType.child;
        }
    }

    protected static bool IsParentOtherThan(ScolaUser a_Child) =>
        User is { userType: ScolaUserType.parent } user && user != a_Child;

    /// <summary>Closes this screen and opens another for the same child.</summary>
    protected void MoveOn(Action<ScolaUser?> a_Open)
    {
        ScolaUser? child = SelectedChild;
        Close();
        a_Open(child);
    }

    protected abstract void ShowChild(ScolaUser a_Child);

    protected abstract void OnClosed();
}

/// <summary>The one-button messages of the parents' screens.</summary>
static class ParentMessages
{
    /// <param name="a_Then">Runs however the message is closed.</param>
    public static void Tell(string a_Title, string a_Text, Action? a_Then = null) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Text, "Okay", a_Then, a_Then);

    public static void Error(string a_Text, Action? a_Then = null) => Tell("Error", a_Text, a_Then);
}
