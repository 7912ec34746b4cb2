using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// The learning reports of a parent's children, or of the signed-in child. This class is the frame: it chooses the child, loads
/// the reports and switches between the <see cref="ReportPage"/>s that draw them.
/// </summary>
public sealed partial class UIPopup_Reports : UIPopup<UIPopup_Reports>
{
    ReportSelectionDropdown m_Selection;
    UIReportIntervalDropdown m_IntervalDropdown;
    UIReportDataDisplayFormatDropdown m_FormatDropdown;

    /// <summary>Null while the popup is closed.</summary>
    ScolaUser? m_CurrentUser;
    double m_ViewingStartTime;
    double m_PageViewStartTime;
    string m_PageLastViewed = "";

    public string ChildName => ChildDropdown.NameOf(m_Selection.SelectedChild!);
    public ReportInterval Interval => m_IntervalDropdown.Interval;
    public ReportDataDisplayFormat Format => m_FormatDropdown.Format;

    /// <summary>False while an earlier grade is chosen. Some reports exist only for the current grade.</summary>
    public bool IsCurrentGrade => m_Selection.SelectedGradeID == m_Selection.SelectedChild?.profile?.gradeID;

    /// <summary>Accounts that a school provides get no recommendations.</summary>
    public bool OffersRecommendations => !"b2b".Equals(m_CurrentUser?.profile?.userCategory, StringComparison.OrdinalIgnoreCase);

    bool IsChildSignedIn => m_CurrentUser?.userType == ScolaUserType.child;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Selection.OnChildSelectionChangedE += _ => LoadChild();
        m_Selection.OnGradeSelectionChangedE += _ => Refresh();
    }

    /// <summary>A parent's children must have been loaded onto the signed-in user. Their profiles may be missing.</summary>
    public override void Open()
    {
        if (Active)
            return;
        m_CurrentUser = ScolaServerManager.GetCurrentUser();
        if (m_CurrentUser == null)
        {
            Log.Error($"[{Owner.Name}] Cannot get current parent user, current user is <null>!");
            return;
        }
        if (IsChildSignedIn)
            AnalyticsManager.Child_ReportShow();
        else
            AnalyticsManager.ParentsMenu_ShowReportsPanel();
        m_ViewingStartTime = Clock.Real;
        m_UIGroup.Open();
        m_Selection.Init(m_CurrentUser);
        LoadChild();
        if (IsChildSignedIn && m_CurrentUser.Parent == null)
            LoadParent(m_CurrentUser);
    }

    public override void Close()
    {
        if (m_CurrentUser == null || !m_UIGroup.Close())
            return;
        string seconds = ((float)(Clock.Real - m_ViewingStartTime)).ToString(CultureInfo.InvariantCulture);
        if (IsChildSignedIn)
            AnalyticsManager.Child_ReportViewingTime(seconds);
        else
            AnalyticsManager.Parent_ReportViewingTime(seconds);
        RecordPageView("");
        m_CurrentUser = null;
        m_LoadNumber++;
    }

    /// <summary>Shows the selected child's first page, and asks for what is not known about the child yet.</summary>
    void LoadChild()
    {
        Refresh();
        if (m_Selection.SelectedChild is not { } child)
            return;
        if (child.profile != null)
        {
            LoadGradeHistory(child);
            return;
        }
        ShowLoading();
        ScolaServerManager.GetUserProfile(
            child,
            child.id,
            UnlessSuperseded(_ =>
            {
                m_Selection.RefreshGradeDropdown();
                Refresh();
                LoadGradeHistory(child);
            })
        );
    }

    void LoadGradeHistory(ScolaUser a_Child) =>
        ScolaServerManager.GetUserExistingGrade(
            a_Child,
            a_Child.id,
            (_, _) =>
            {
                if (this.IsAlive() && m_Selection.SelectedChild == a_Child)
                    m_Selection.RefreshGradeDropdown();
            }
        );

    /// <summary>Forgets all reports and shows the first page, or the reason why there is none.</summary>
    void Refresh()
    {
        m_ResponseCache.Clear();
        m_Trail.Clear();
        m_Selection.Owner.SetActive(m_Selection.ChildCount > 0);
        if (m_Selection.SelectedGradeID != "")
        {
            ShowTab(0);
            return;
        }
        ShowLoading();
        ShowHeader();
        if (m_Selection.ChildCount == 0)
        {
            ShowNotice("No Children Yet", "Add or link a child in the parents' menu. Their reports will appear here.");
            return;
        }
        ShowNotice("Grade Not Known", $"Reports need {ChildName}'s grade, which is not set or could not be loaded.", LoadChild);
    }

    static void LoadParent(ScolaUser a_Child)
    {
        UIPopup_LoadingScreen.Wait("Loading parent data");
        ScolaServerManager.GetParentOfChild(
            a_Child,
            a_Parent =>
            {
                a_Child.SetParentScolaUser(a_Parent);
                UIPopup_LoadingScreen.EndWait();
            },
            a_Error =>
            {
                UIPopup_LoadingScreen.EndWait();
                string text = $"Error getting parent of {a_Child.id}\n{a_Error}";
                UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error getting Parent", text, "Okay");
            }
        );
    }

    /// <summary>Reports how long the previous page was shown and starts timing the next. Empty for no page.</summary>
    void RecordPageView(string a_PageName)
    {
        if (m_PageLastViewed != "")
        {
            float seconds = (float)(Clock.Real - m_PageViewStartTime);
            AnalyticsManager.ReportView(IsChildSignedIn ? "Child" : "Parent", m_PageLastViewed, seconds);
        }
        m_PageLastViewed = a_PageName;
        m_PageViewStartTime = Clock.Real;
    }
}
