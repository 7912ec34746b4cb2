namespace Pobbles.Game;

/// <summary>Chooses whose reports are shown, and for which grade. A signed-in child can only choose the grade.</summary>
public sealed class ReportSelectionDropdown : ChildDropdown
{
    DropDown m_Grade_Dropdown;
    string[] m_Grades = [];

    public event Action<string>? OnGradeSelectionChangedE;

    /// <summary>Empty if the child's profile has not loaded.</summary>
    public string SelectedGradeID => m_Grades.ElementAtOrDefault(m_Grade_Dropdown.Chosen) ?? "";

    /// <summary>Selects the first child and its current grade without raising an event.</summary>
    public void Init(ScolaUser a_User)
    {
        SetChildren(a_User.userType == ScolaUserType.child ? [a_User] : a_User.children ?? [], "");
        SetInteractable(ChildCount > 1);
        ListGrades("");
    }

    public override void OnChildSelectionChanged()
    {
        ListGrades("");
        base.OnChildSelectionChanged();
    }

    /// <summary>Shows a profile or grade history that has just loaded. The chosen grade stays.</summary>
    public void RefreshGradeDropdown()
    {
        ShowNamesAndAvatar();
        ListGrades(SelectedGradeID);
    }

    void ListGrades(string a_SelectedGradeID)
    {
        ScolaUserProfile? profile = SelectedChild?.profile;
        IEnumerable<string> grades = profile?.existingGradeID.Prepend(profile.gradeID) ?? [];
        m_Grades = [.. grades.Where(a_Grade => a_Grade != "").Distinct()];
        m_Grade_Dropdown.Close();
        m_Grade_Dropdown.Choices = [.. m_Grades.Select(a_Grade => $"Grade {a_Grade}")];
        m_Grade_Dropdown.SetSilently(Array.IndexOf(m_Grades, a_SelectedGradeID));
        m_Grade_Dropdown.Interactable = m_Grades.Length > 1;
        m_Grade_Dropdown.Owner.SetActive(m_Grades.Length > 0);
    }

    void OnGradeSelectionChanged() => OnGradeSelectionChangedE.Raise(SelectedGradeID);
}
