namespace Pobbles.Game;

/// <summary>The signed-in parent's children. All of these lists open with the child that was last chosen in any of them.</summary>
public sealed class ChildSelectionDropdown : ChildDropdown
{
    static string s_SelectedChildId = "";

    static ChildSelectionDropdown() => Statics.OnReset(() => s_SelectedChildId = "");

    /// <summary>Chooses the child that the lists open with.</summary>
    public static void Remember(string a_ChildId) => s_SelectedChildId = a_ChildId;

    /// <summary>Fills the list and raises the event for the selected child. Raises nothing if there are no children.</summary>
    public void Init()
    {
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        SetChildren(user is { userType: not ScolaUserType.child, children: { } children } ? children : [], s_SelectedChildId);
        OnChildSelectionChanged();
    }

    public override void OnChildSelectionChanged()
    {
        s_SelectedChildId = SelectedChild?.id ?? s_SelectedChildId;
        base.OnChildSelectionChanged();
    }
}
