namespace Pobbles.Game;

/// <summary>A list of children beside the avatar of the chosen one.</summary>
public abstract class ChildDropdown : Component
{
    const int MAX_NAME_LENGTH = 24;

    ScolaAvatarHelper m_AvatarHelper;
    DropDown m_Dropdown;
    ScolaUser[] m_Children = [];

    public event Action<ScolaUser>? OnChildSelectionChangedE;

    public int ChildCount => m_Children.Length;

    /// <summary>Null if the list is empty.</summary>
    public ScolaUser? SelectedChild => m_Children.ElementAtOrDefault(m_Dropdown.Chosen);

    /// <summary>The child's first name, or its user name if it has none.</summary>
    public static string NameOf(ScolaUser a_Child) =>
        a_Child.profile is { firstName: not "" } profile ? profile.firstName : a_Child.userName;

    protected void SetInteractable(bool a_Interactable) => m_Dropdown.Interactable = a_Interactable;

    public void ClearList() => SetChildren([], "");

    public virtual void OnChildSelectionChanged()
    {
        if (SelectedChild is not { } child)
            return;
        Log.Info($"Child dropdown child selected [{child.userName}] at index {m_Dropdown.Chosen}");
        ShowNamesAndAvatar();
        OnChildSelectionChangedE.Raise(child);
    }

    /// <summary>Selects the child with the given ID, or else the first, without raising the event.</summary>
    protected void SetChildren(ScolaUser[] a_Children, string a_SelectedId)
    {
        m_Children = a_Children;
        m_Dropdown.Close();
        m_Dropdown.Choices = [.. m_Children.Select(OptionOf)];
        m_Dropdown.SetSilently(Array.FindIndex(m_Children, a_Child => a_Child.id == a_SelectedId));
        ShowNamesAndAvatar();
    }

    protected void ShowNamesAndAvatar()
    {
        m_Dropdown.Choices = [.. m_Children.Select(OptionOf)];
        // An empty ID would leave the previous child's picture in place.
        string? avatar = SelectedChild?.profile?.avatar;
        m_AvatarHelper.LoadAvatar(string.IsNullOrEmpty(avatar) ? Constants.DEFAULT_PLAYER_AVATAR_ID : avatar);
    }

    /// <summary>Children whose names would look the same are listed by their user names.</summary>
    string OptionOf(ScolaUser a_Child)
    {
        string name = Shortened(NameOf(a_Child));
        bool isAmbiguous = m_Children.Count(a_Other => Shortened(NameOf(a_Other)) == name) > 1;
        return isAmbiguous ? a_Child.userName : name;
    }

    static string Shortened(string a_Name) => a_Name.Length > MAX_NAME_LENGTH ? a_Name[..(MAX_NAME_LENGTH - 1)] + "…" : a_Name;
}
