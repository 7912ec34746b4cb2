/*
 * Shows the parent's home screen and loads the list of children into the current user, where the
 * other screens read it. LoadChildrenList fetches the list, then LoadDetails gets settings and
 * profile for one child after the other. Success and failure both lead to FinishLoading, which
 * updates the buttons and the text and runs the caller's action. A null list stands for a failed
 * load and an empty one for a parent without children.
 */
namespace Pobbles.Game;

/// <summary>A parent's home screen. It loads the children that all other screens for parents work on.</summary>
public sealed class UIParentalMenu : UIPopup<UIParentalMenu>
{
    const string INTRODUCED_KEY = "ParentsMenuIntroduced_";

    Text m_ParentsNameText,
        m_ChildrenText;
    ScolaAvatarHelper m_AvatarHelper;
    Button m_DashboardButton,
        m_ControlPanelButton,
        m_RetryButton;
    CanvasGroup m_Panel;
    HelpOverlayHelper m_Help;
    UIParentsTutorial m_Introduction;
    UIChildAds m_Tips;
    /// <summary>
    /// Holds one action only: LoadChildrenList sets it and FinishLoading raises it.
    /// </summary>
    Action? m_LoadChildListAction;

    /// <summary>
    /// Must only be used while somebody is logged in; code that may run after a logout asks for the
    /// current user and checks for null.
    /// </summary>
    static ScolaUser Parent => ScolaServerManager.GetCurrentUser()!;

    public bool IsOpen() => Active;

    public override void Open()
    {
        m_UIGroup.Open();
        DisplayParentInfo();
        LoadChildrenList(IntroduceOnce);
    }

    // The keyboard would still reach the buttons under what lies over them.
    protected override void OnFrame() => m_Panel.Interactable = !m_Introduction.IsPresenting && !m_Tips.Owner.Active;

    /// <summary>Explains the screen on each parent's first visit.</summary>
    void IntroduceOnce()
    {
        // The parent may have logged out while the children were loading.
        if (ScolaServerManager.GetCurrentUser() is not { children: not null } parent)
            return;
        // The id in the key gives each parent on a shared device an introduction of their own.
        string key = INTRODUCED_KEY + parent.id;
        if (LocalValueStore.HasKey(key))
            return;
        // Set before the start, so an introduction that is broken off does not return. A failed
        // load has returned above without setting it, which leaves the introduction for a later
        // visit.
        LocalValueStore.SetInt(key, 1);
        m_Introduction.startFirstIntro();
    }

    public override void Close()
    {
        Log.Info("!!!!!UIParentalMenu Close()");
        m_UIGroup.Close();
    }

    public void DisplayParentInfo()
    {
        m_ParentsNameText.Value = $"Welcome {SortMethod_ScolaUser_FullName.NameOf(Parent)}";
        m_AvatarHelper.LoadAvatar(Parent.profile?.avatar ?? "");
    }

    /// <summary>Loads the children with their settings and profiles. The action runs when that has ended, also after a failure.</summary>
    public void LoadChildrenList(Action? a_OnFinished)
    {
        m_LoadChildListAction = a_OnFinished;
        UIPopup_LoadingScreen.Wait("Loading children information");
        // Held in a local, so that replies fill the account that asked, even if the current user
        // has changed meanwhile.
        ScolaUser parent = Parent;
        ScolaServerManager.GetChildrenRegisteerdToParent(
            parent.id,
            (_, a_Response) =>
            {
                if (a_Response is ScolaServerResponse_GetChildrenRegisteredToParent list)
                {
                    // The list is stored before the details are loaded, because LoadDetails finds
                    // each child by its index in it.
                    parent.SetChildren(list.users);
                    LoadDetails(parent, 0);
                    return;
                }
                Log.Warning($"Failed getting children list: {a_Response.Error}");
                // Null, not an empty list, makes FinishLoading lock the dashboard and control
                // panel buttons and show the retry button.
                parent.SetChildren(null);
                FinishLoading();
            }
        );
    }

    void ReloadChildren() => LoadChildrenList(null);

    /// <summary>Loads one child's details and goes on with the next. A failure leaves the remaining children without details.</summary>
    void LoadDetails(ScolaUser a_Parent, int a_Index)
    {
        // Past the end the lookup gives null, which finishes the loading: two children are handled
        // at 0 and 1, and index 2 ends it. An empty list ends at index 0.
        if (a_Parent.children!.ElementAtOrDefault(a_Index) is not { } child)
        {
            // Sorted only now, since the names come from the profiles and a new order during the
            // loading would upset the indexes.
            a_Parent.SetChildren([.. a_Parent.children!.Order(new SortMethod_ScolaUser_FullName())]);
            FinishLoading();
            return;
        }
        ScolaServerManager.GetUserSettings(
            child.id,
            OnSettings,
            _ => LoadingChildrenErrorMessage($"Error getting child {child.userName} settings!")
        );

        void OnSettings(ScolaUserSettings a_Settings)
        {
            child.SetUserSettings(a_Settings);
            // The profile is requested only after the settings have arrived, and its reply starts
            // the next child, so one request runs at a time.
            ScolaServerManager.GetUserProfile(child, child.id, (_, a_Response) => OnProfile(a_Response));
        }

        void OnProfile(ScolaServerResponse a_Response)
        {
            if (a_Response is ScolaServerResponse_GetUserProfile reply)
            {
                child.SetProfile(reply.profile);
                LoadDetails(a_Parent, a_Index + 1);
                return;
            }
            Log.Error($"Error getting profile for child. [ Child Username: {child.userName}, Error: {a_Response.Error} ]");
            LoadingChildrenErrorMessage($"Error while getting child profile: {a_Response.Error}");
        }
    }

    /// <summary>
    /// Takes the loading screen away before the message and leaves the rest to FinishLoading. The
    /// list itself is kept, so the buttons stay usable, and ControlPanelPopup loads missing
    /// settings when it shows a child.
    /// </summary>
    void LoadingChildrenErrorMessage(string a_Text)
    {
        UIPopup_LoadingScreen.EndWait();
        ParentMessages.Error(a_Text, FinishLoading);
    }

    void FinishLoading()
    {
        if (!this.IsAlive())
            return;
        UIPopup_LoadingScreen.EndWait();
        // Read again from the current user, who may have logged out during the loading; that
        // counts as a failed load here.
        ScolaUser[]? children = ScolaServerManager.GetCurrentUser()?.children;
        m_DashboardButton.Interactable = children != null;
        m_ControlPanelButton.Interactable = children != null;
        m_RetryButton.Owner.SetActive(children == null);
        DisplayChildren();
        // Comes last, because the actions rely on the finished list, as ChildrenPopup does when it
        // fills its window.
        Guard.RaiseOnce(ref m_LoadChildListAction);
    }

    public void DisplayChildren() =>
        m_ChildrenText.Value = ScolaServerManager.GetCurrentUser()?.children switch
        {
            null => "Your children could not be loaded.",
            [] => "No child is linked yet. Begin with “Children”.",
            { } children => $"Your children: {string.Join(", ", children.Select(ChildDropdown.NameOf))}",
        };

    void ShowChildrenScreen() => ChildrenPopup.Instance!.Open();

    void ShowControlPanel() => ControlPanelPopup.Instance!.Open();

    void ShowReports() => UIPopup_Reports.Instance!.Open();

    void ShowDashboard() => DashboardPopup.Instance!.Open();

    void EditParentProfile() => UIPopup_AccountManagement.Instance!.Open(Parent, OnParentProfileUpdated);

    /// <summary>
    /// Draws from the current user and not from the argument.
    /// </summary>
    void OnParentProfileUpdated(ScolaUser a_User) => DisplayParentInfo();

    void ShowTips() => m_Tips.Owner.SetActive(true);

    void ShowHelpMenu() => AboutThisGamePopup.Instance!.Open();

    void ShowPopupHelpOverlays()
    {
        // The keyboard would still reach the buttons under the help.
        m_Panel.Owner.SetActive(false);
        m_Help.StartHelp(OnPopupHelpOverlaysClosed);
        AnalyticsManager.ParentsMenu_ShowHelp();
    }

    void OnPopupHelpOverlaysClosed()
    {
        // Undoes the hiding in ShowPopupHelpOverlays; without it the panel would stay away after
        // the help.
        m_Panel.Owner.SetActive(true);
        AnalyticsManager.ParentsMenu_CloseHelp();
    }

    void LogOut() => LogoutButton.LogOut();
}

/// <summary>Orders users by their full name, or by their user name if they have none.</summary>
public sealed class SortMethod_ScolaUser_FullName : Comparer<ScolaUser>
{
    public static string NameOf(ScolaUser a_User)
    {
        // Trimming covers missing parts: "Ann" without a last name gives "Ann ", which becomes
        // "Ann". With neither name only the space is left, which becomes empty and leads to the
        // user name.
        string fullName = $"{a_User.profile?.firstName} {a_User.profile?.lastName}".Trim();
        return fullName == "" ? a_User.userName : fullName;
    }

    /// <summary>
    /// Compares by the rules of the current culture, so the order can differ between languages.
    /// Null users are not supported.
    /// </summary>
    public override int Compare(ScolaUser? a_One, ScolaUser? a_Other) =>
        string.Compare(NameOf(a_One!), NameOf(a_Other!), StringComparison.CurrentCulture);
}
