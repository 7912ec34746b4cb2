/*
 * Shows one child's topics and, below them, a topic's subtopics with their reports and
 * recommendations. ShowChild clears the last child's state and requests the tree, whose reply
 * picks the first subject and fills the topic rows. Selecting a topic opens its subtopics and then
 * loads their details. ShowWindow displays one window at a time, while m_SelectedTopic and
 * m_SelectedSubtopic record how deep the parent has gone. Replies about the tree pass through
 * EndRequest, which ends the wait and rejects those for a child no longer shown.
 */
namespace Pobbles.Game;

/// <summary>A child's learning journey as a tree of topics and subtopics, which a parent can switch on and off.</summary>
public sealed partial class DashboardPopup : ChildScreen<DashboardPopup>
{
    SceneObject m_CloseButtonParent,
        m_BackButtonParent,
        m_NotAvailableWindowParent,
        m_TopicsWindowParent,
        m_SubtopicsWindowParent,
        m_ReportsWindowParent,
        m_RecommendationsWindowParent;
    Text m_HeadingText,
        m_EffectText,
        m_NotAvailableUsername;
    Column m_TopicRows,
        m_SubtopicRows,
        m_ReportRows,
        m_RecommendationRows;
    /// <summary>
    /// Null from the moment a child is shown until its tree arrives. A failed load checks this to
    /// tell a first load from a refresh.
    /// </summary>
    ScolaSubjectTopicSubtopic? m_SubjectTopicSubtopicData;
    ScolaSubject? m_SelectedSubject;
    /// <summary>
    /// Null while the topics list is shown. The heading and the handling of a late tree both depend
    /// on this.
    /// </summary>
    ScolaTopic? m_SelectedTopic;
    ScolaSubtopic? m_SelectedSubtopic;

    public override void Open()
    {
        switch (User)
        {
            case null:
                Log.Error("Cannot open dashboard window. Current user is null!");
                return;
            // This case must stay ahead of the next, which matches any parent. Without children,
            // the parent gets a message and the window does not open.
            case { userType: ScolaUserType.parent } when !HasChildren:
                ParentMessages.Tell("Oops!", NO_CHILDREN);
                return;
            case { userType: ScolaUserType.parent }:
                m_UIGroup.Open();
                m_ChildSelectionDropdown.Init();
                break;
            case { userType: ScolaUserType.child } child:
                m_UIGroup.Open();
                OnChildSelectionChanged(child);
                break;
            default:
                Log.Error($"Trying to open dashboard but user is of unsupported type: {User.userType}");
                return;
        }
        // Only the two cases that opened the window get this far. A child sees just its own
        // journey and so has no use for the dropdown.
        m_ChildSelectionDropdown.Owner.SetActive(User.userType == ScolaUserType.parent);
        AnalyticsManager.Dashboard_Open();
        Log.Info("Dashboard opened");
    }

    public void Open(ScolaUser? a_Child)
    {
        if (a_Child == null)
            return;
        if (!IsParentOtherThan(a_Child))
        {
            Log.Error("Cannot open dashboard");
            return;
        }
        // Must come before Open, which initialises the dropdown.
        ChildSelectionDropdown.Remember(a_Child.id);
        Open();
    }

    protected override void OnClosed()
    {
        AnalyticsManager.ParentsMenu_CloseReportsPanel();
        AnalyticsManager.Dashboard_Close();
        Log.Info("Dashboard closed");
    }

    /// <summary>
    /// The old data goes before the request is sent, and the subject before ShowTopicsWindow, which
    /// rebuilds the heading. Otherwise the last child's topics would stay on view during the wait.
    /// </summary>
    protected override void ShowChild(ScolaUser a_Child)
    {
        m_SubjectTopicSubtopicData = null;
        m_SelectedSubject = null;
        m_TopicRows.Clear();
        ShowTopicsWindow();
        UIPopup_LoadingScreen.Wait("Loading...");
        GetSubjectTopicsAndSubtopicsRequest(a_Child);
    }

    /// <summary>
    /// Puts up no wait screen itself. ShowChild and Change do so first, whereas Back lets the
    /// parent carry on while the tree loads.
    /// </summary>
    void GetSubjectTopicsAndSubtopicsRequest(ScolaUser a_Child) =>
        ScolaServerManager.GetUserTopicsAndSubtopics(
            a_Child.id,
            a_Tree =>
            {
                if (EndRequest(a_Child))
                    OnGotSubjectTopicsAndSubtopics(a_Tree);
            },
            a_Error =>
            {
                if (!EndRequest(a_Child))
                    return;
                ParentMessages.Error($"Error while getting topics and subtopics: {a_Error}");
                // After a failed refresh the older tree is still there to use, so only a failed
                // first load replaces the list with this window.
                if (m_SubjectTopicSubtopicData == null)
                    ShowNotAvailableWindow();
            }
        );

    /// <summary>Returns false if the screen has closed or shows another child by now.</summary>
    bool EndRequest(ScolaUser a_Child)
    {
        // Done before the test, so that a reply which is about to be ignored still takes down the
        // wait screen.
        UIPopup_LoadingScreen.EndWait();
        return this.IsAlive() && SelectedChild == a_Child;
    }

    void OnGotSubjectTopicsAndSubtopics(ScolaSubjectTopicSubtopic a_Tree)
    {
        m_SubjectTopicSubtopicData = a_Tree;
        // Only the first subject is shown, even if the tree holds several.
        m_SelectedSubject = a_Tree.subjects.FirstOrDefault();
        if (m_SelectedSubject == null)
        {
            Log.Warning("Cannot select subject, no subjects exist!!");
            ParentMessages.Error("No subjects exist", Close);
            return;
        }
        Fill<ScolaTopic, DashboardTopicInfo>(m_TopicRows, m_SelectedSubject.topics);
        // The reply to Back must not take the parent out of a topic that was opened meanwhile.
        if (m_SelectedTopic == null)
            ShowTopicsWindow();
    }

    /// <summary>Shows the topic's subtopics, and adds their stars and recommendations once those have loaded.</summary>
    public void OnTopicSelected(ScolaTopic a_Topic)
    {
        // The subtopics appear at once with what is already stored. Recommendations are requested
        // only after all the reports have loaded, and the last redraw ignores their result, so the
        // stars appear even if the recommendations fail.
        m_SelectedTopic = a_Topic;
        ShowSubtopics();
        m_SubtopicsWindowParent.Get<Scroll>()!.VerticalPosition = 1;
        LoadAllReportsForTopic(
            a_Topic,
            a_Loaded =>
            {
                if (a_Loaded)
                    LoadAllRecommendationsForTopic(a_Topic, _ => ShowSubtopics());
            }
        );
    }

    /// <summary>
    /// Serves both for entering a topic and for coming back from reports or recommendations, so it
    /// drops the selected subtopic, which also takes its line out of the heading.
    /// </summary>
    void ShowSubtopics()
    {
        m_SelectedSubtopic = null;
        Fill<ScolaSubtopic, DashboardSubtopicInfo>(m_SubtopicRows, m_SelectedTopic?.subtopics ?? []);
        ShowWindow(m_SubtopicsWindowParent);
    }

    void ShowTopicsWindow()
    {
        m_SelectedTopic = null;
        m_SelectedSubtopic = null;
        ShowWindow(m_TopicsWindowParent);
    }

    void ShowNotAvailableWindow()
    {
        m_NotAvailableUsername.Value = SelectedChild!.userName;
        ShowWindow(m_NotAvailableWindowParent);
    }

    /// <summary>
    /// Hides all the other children of the window's parent, so the windows must be siblings.
    /// Selections must be set before the call, because it ends by rebuilding the heading.
    /// </summary>
    void ShowWindow(SceneObject a_Window)
    {
        foreach (SceneObject window in a_Window.Parent!.Children)
            window.SetActive(window == a_Window);
        bool isTopLevel = a_Window == m_TopicsWindowParent || a_Window == m_NotAvailableWindowParent;
        m_CloseButtonParent.SetActive(isTopLevel);
        m_BackButtonParent.SetActive(!isTopLevel);
        UpdateHeadingText();
    }

    void UpdateHeadingText()
    {
        string heading = m_SelectedSubject == null ? "" : $"Subject: {m_SelectedSubject.description}";
        if (m_SelectedTopic != null)
            heading += $"\nTopic: {m_SelectedTopic.description}";
        if (m_SelectedSubtopic != null)
            heading += $"\nSubtopic: {m_SelectedSubtopic.description}";
        m_HeadingText.Value = heading;
        // The comparison with false matters: with no subject the result is null, which gives the
        // general text. A subject whose topics are all off, or which has none, gives the warning.
        m_EffectText.Value =
            m_SelectedSubject?.topics.Exists(a_Topic => a_Topic.active) == false
                ? "With every topic off, your child cannot train any Pobble."
                : "Training and activities leave out what is off. Zippy's Challenge and the story's riddles do not.";
    }

    void Back()
    {
        // If the subtopics window is not the active one, the parent is in reports or
        // recommendations and goes up one level. From the subtopics the way leads to the topics,
        // which are shown from the present tree and then refreshed.
        if (!m_SubtopicsWindowParent.ActiveSelf)
        {
            ShowSubtopics();
            return;
        }
        ShowTopicsWindow();
        GetSubjectTopicsAndSubtopicsRequest(SelectedChild!);
    }

    /// <summary>
    /// Pairs each item with its position to stripe the list: rows 0, 2 and 4 get the grey
    /// background, rows 1 and 3 do not.
    /// </summary>
    static void Fill<TItem, TRow>(Column a_List, IEnumerable<TItem> a_Items)
        where TRow : DashboardRow<TItem> =>
        a_List.Fill<(int Index, TItem Item), TRow>(
            a_Items.Index(),
            (a_Row, a_Entry) =>
            {
                a_Row.Initialize(a_Entry.Item);
                a_Row.GreyBackgroundEnabled = a_Entry.Index % 2 == 0;
            }
        );

    void OnLeftArrowButtonClicked() => MoveOn(ControlPanelPopup.Instance!.Open);

    void OnRightArrowButtonClicked() => MoveOn(ChildrenPopup.Instance!.Open);
}
