namespace Pobbles.Game;

/// <summary>
/// Shows and changes a learning-platform account: the signed-in user's own or, for a parent, a linked child's. One page is shown
/// at a time; the profile page leads to the others.
/// </summary>
public sealed partial class UIPopup_AccountManagement : UIPopup<UIPopup_AccountManagement>
{
    const string TRY_AGAIN = "\n\nPlease try again.";

    Text m_Header_HeaderText;
    SceneObject m_Header_BackButton,
        m_Pages;
    Action? m_OnBackButtonPressedE;
    Action<ScolaUser>? m_OnProfileUpdatedE_OneShot;

    /// <summary>Raised when an editing page is left, whether or not anything was changed.</summary>
    public event Action? m_OnProfileUpdatedE;

    /// <summary>Null while closed. The object is shared, so the rest of the game sees each change at once.</summary>
    public ScolaUser? DisplayedScolaUser { get; private set; }

    static UIPopup_GenericPopup Message => UIPopup_GenericPopup.Instance!;

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdatePassword_Prepare();
        UpdateEmail_Prepare();
        m_UpdateGrade_GradeDropdown.Changed.Add(_ => UpdateGrade_OnEditGrade());
    }

    public override void Open() => Open(ScolaServerManager.GetCurrentUser(), null);

    /// <param name="a_OnProfileUpdatedE">If given, leaving an editing page closes the popup. Called once, on closing.</param>
    public void Open(ScolaUser? a_DisplayedScolaUser, Action<ScolaUser>? a_OnProfileUpdatedE) =>
        Open(a_DisplayedScolaUser, a_OnProfileUpdatedE, Refresh);

    public void OpenAtUpdateProfileWindow(
        ScolaUser? a_DisplayedScolaUser,
        Action<ScolaUser>? a_OnProfileCreatedE,
        string? a_HeaderTextOverride
    ) =>
        Open(
            a_DisplayedScolaUser,
            a_OnProfileCreatedE,
            () =>
            {
                UpdateProfile_ShowWindow();
                if (!string.IsNullOrEmpty(a_HeaderTextOverride))
                    m_Header_HeaderText.Value = a_HeaderTextOverride;
            }
        );

    void Open(ScolaUser? a_User, Action<ScolaUser>? a_OnClosed, Action a_ShowFirstPage)
    {
        if (a_User == null || Active)
            return;
        m_OnProfileUpdatedE_OneShot = a_OnClosed;
        AnalyticsManager.Profile_Open();
        OpenGroup(a_User);
        if (a_User.userType != ScolaUserType.child)
        {
            a_ShowFirstPage();
            return;
        }
        ShowPage(null, "User Profile", null);
        UIPopup_LoadingScreen.Wait("Loading parent data");
        ScolaServerManager.GetParentOfChild(a_User, AfterWait<ScolaUser?>(OnParent), AfterWait<string>(OnError));

        void OnParent(ScolaUser? a_Parent)
        {
            a_User.SetParentScolaUser(a_Parent);
            a_ShowFirstPage();
        }

        void OnError(string a_Error)
        {
            a_ShowFirstPage();
            Tell("Error getting parent of user", $"Error : {a_Error}\nwhen getting parent of {a_User.userName}", "Okay");
        }
    }

    void OpenGroup(ScolaUser a_User)
    {
        DisplayedScolaUser = a_User;
        m_UIGroup.UseTweenTransition = a_User.userType == ScolaUserType.child && IsSignedIn(a_User);
        m_UIGroup.Open();
    }

    static bool IsSignedIn(ScolaUser a_User) => a_User.id == ScolaServerManager.GetCurrentUser()?.id;

    /// <summary>Refused during the opening transition, in which case the popup keeps its user.</summary>
    public override void Close()
    {
        bool isLinking = m_LinkParent_Root.Active;
        if (DisplayedScolaUser is not { } user || !m_UIGroup.Close())
            return;
        if (isLinking)
            AnalyticsManager.LinkParentClose();
        DisplayedScolaUser = null;
        if (m_OnProfileUpdatedE_OneShot is not { } callback)
            return;
        m_OnProfileUpdatedE_OneShot = null;
        callback(user);
        m_OnProfileUpdatedE.Raise();
    }

    /// <summary>Leaves an editing page: back to the opener if it gave a callback, and otherwise to the profile page.</summary>
    public void OnProfileUpdatedE()
    {
        if (m_OnProfileUpdatedE_OneShot != null)
        {
            Close();
            return;
        }
        Refresh();
        m_OnProfileUpdatedE.Raise();
    }

    /// <summary>Shows one page, or none, and hides the others.</summary>
    void ShowPage(SceneObject? a_Page, string a_Header, Action? a_Back)
    {
        foreach (SceneObject page in m_Pages.Children)
            page.SetActive(page == a_Page);
        m_Header_HeaderText.Value = a_Header;
        m_OnBackButtonPressedE = a_Back;
        m_Header_BackButton.SetActive(a_Back != null);
    }

    /// <summary>Shows a page whose back button asks before it discards edits.</summary>
    void ShowForm(SceneObject a_Page, string a_Header, Func<bool> a_HasUnsavedEdits)
    {
        ShowPage(a_Page, a_Header, GoBack);

        void GoBack()
        {
            if (!a_HasUnsavedEdits())
            {
                OnProfileUpdatedE();
                return;
            }
            Message.Show2ButtonPopup(
                "Discard Changes?",
                $"Closing the {m_Header_HeaderText.Value} window without saving will result in your changes being lost.\n"
                    + "Are you sure you want to do this?",
                "Cancel",
                "Confirm",
                null,
                OnProfileUpdatedE
            );
        }
    }

    public void OnBackButtonClicked()
    {
        if (m_LinkParent_Root.Active)
            AnalyticsManager.LinkParentClose();
        m_OnBackButtonPressedE?.Invoke();
    }

    /// <summary>Acts as the back button if the page has one.</summary>
    public void OnCloseButtonClicked()
    {
        if (m_OnBackButtonPressedE != null)
            OnBackButtonClicked();
        else
            Close();
    }

    /// <summary>Makes a response handler that first closes the loading screen, and does nothing after a change of scene.</summary>
    Action<T> AfterWait<T>(Action<T> a_Handler) =>
        a_Response =>
        {
            if (!this.IsAlive())
                return;
            UIPopup_LoadingScreen.EndWait();
            a_Handler(a_Response);
        };

    ScolaServerCallback AfterRequest(Action<ScolaServerResponse> a_Handler) =>
        (_, a_Response) => AfterWait(a_Handler)(a_Response);

    /// <summary>Shows a message. The action follows however the message is dismissed.</summary>
    static void Tell(string a_Title, string a_Text, string a_Button, Action? a_Then = null) =>
        Message.Show1ButtonPopup(a_Title, a_Text, a_Button, a_Then, a_Then);

    /// <param name="a_Action">What failed, such as "change your email".</param>
    static void TellFailure(string a_Action, string a_Reason, Action a_Then)
    {
        string reason = a_Reason == "" ? "An unknown error occurred" : a_Reason;
        string text = $"Unable to {a_Action} at this time for the following reason:\n\n{reason}{TRY_AGAIN}";
        Tell("Request Failure", text, "Okay", a_Then);
    }

    static string InvalidResponse(ScolaServerResponse a_Response) =>
        $"An invalid response was received from the server: {a_Response.Error}";
}
