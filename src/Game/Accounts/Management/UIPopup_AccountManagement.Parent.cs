/*
 * Links the displayed child to a parent's account and lets the game switch to that parent. The
 * page for linking offers two ways to name the parent, logging in or registering, and both end in
 * ConfirmLink, which checks the account type and asks before Link sends anything. Link then makes
 * the relationship, reads the parent back from the server and offers to switch. LogInOrLinkParent
 * is the way in for a signed-in child: it asks for the known parent's password, or falls back to
 * the linking page. ConfirmLink takes the child from DisplayedScolaUser, so the popup must still
 * be open when the parent's account arrives.
 */
namespace Pobbles.Game;

// Linking the signed-in child to a parent's account, and switching to that account.
public sealed partial class UIPopup_AccountManagement
{
    /// <summary>The wait timer that hides the invitation to link a parent until the next day.</summary>
    public const string LINK_REWARDS_TIMER = "LinkRewards";

    const string NOT_A_PARENT = "The selected account is not a Parent account.";

    /// <summary>
    /// Both must be children of m_Pages for ShowPage to hide them. Close and OnBackButtonClicked
    /// also read m_LinkParent_Root.Active to report that linking was left.
    /// </summary>
    SceneObject m_LinkParent_Root,
        m_LinkRewards_Root;

    /// <summary>Shows the page for linking a parent, opening the popup on the signed-in user if it is closed.</summary>
    public void ViewProfile_OnClickedLinkParent()
    {
        // Read before OpenOnSignedInUser, which may itself open the popup. A popup opened just for
        // linking has no earlier page to go back to, so it gets no back button.
        bool wasOpen = Active;
        if (OpenOnSignedInUser())
            LinkParent_ShowWindow(wasOpen);
    }

    /// <summary>Shows the invitation to link a parent, and hides the button that leads here until midnight.</summary>
    public void OpenAtLinkRewards()
    {
        if (!OpenOnSignedInUser())
            return;
        ShowPage(m_LinkRewards_Root, "Link Parent", null);
        DateTime now = Clock.LocalTime;
        // The time left until local midnight is added to the server's clock, because the two may
        // differ. At 21:30 local and 19:30 server time, 2.5 hours remain, so the timer ends at
        // 22:00 server time.
        DateTime end = ServerManager.GetEstimatedServerTimeNow() + (now.Date.AddDays(1) - now);
        WaitTimeManager timers = WaitTimeManager.LocalPlayerInstance!;
        // An earlier timer of this name is taken out first, so the new end time replaces the old
        // one.
        if (timers.GetWaitTimer(LINK_REWARDS_TIMER) != null)
            timers.RemoveWaitTimer(LINK_REWARDS_TIMER, false);
        timers.AddNewWaitTimer(LINK_REWARDS_TIMER, end, true);
    }

    /// <summary>
    /// Uses OpenGroup and not Open, so no parent is fetched and the first page is left to the
    /// caller. A popup that is already open keeps its user. The result is false if there is nobody
    /// to display, as when no one is signed in.
    /// </summary>
    bool OpenOnSignedInUser()
    {
        if (!Active && ScolaServerManager.GetCurrentUser() is { } user)
            OpenGroup(user);
        return DisplayedScolaUser != null;
    }

    void LinkRewards_OnClickedLinkParent() => LinkParent_ShowWindow(false);

    void LinkParent_ShowWindow(bool a_HasBackButton)
    {
        AnalyticsManager.LinkParentShow();
        // Going back through OnProfileUpdatedE leads to the profile page, or closes the popup if
        // its opener gave a callback.
        ShowPage(m_LinkParent_Root, "Link Parent", a_HasBackButton ? OnProfileUpdatedE : null);
    }

    void LinkParent_LogInParentAndSendLinkRequest() =>
        UIPopup_UserLogin.Instance!.OpenAtQuentaConnectScreen(
            LinkParent_OnAuthenticateParent,
            "",
            "Now your parent's name and password, please!"
        );

    void LinkParent_OnAuthenticateParent(ScolaUser? a_User, bool a_Remember, bool a_IsAutoLogin, string? a_Error)
    {
        // The login popup shows its own failures.
        if (a_User == null || !string.IsNullOrEmpty(a_Error))
            return;
        // The login accepts other account types too. The type is tested here because ConfirmLink
        // refuses a non-parent only later, when the account would already have been remembered.
        if (a_Remember && a_User.userType == ScolaUserType.parent)
            UIPopup_UserRegistration.Remember(a_User);
        ConfirmLink(a_User);
    }

    void LinkParent_RegisterNewParentAndSendLinkRequest() =>
        UIPopup_UserRegistration.Instance!.Open(LinkParent_OnRegisterNewUserResult, ScolaUserType.parent);

    /// <summary>Without a reply and an error, the user cancelled.</summary>
    void LinkParent_OnRegisterNewUserResult(ScolaServerResponse? a_Reply, bool a_Remember, bool a_IsAutoLogin, string? a_Error)
    {
        const string FAILURE = "Registration Failure!";
        // Two kinds of reply carry an account: a new registration and a sign-in made from the
        // registration popup. Other replies give null and are reported below as failures.
        ScolaUser? parent = a_Reply switch
        {
            ScolaServerResponse_RegisterUser registered => registered.scolaUser,
            ScolaServerResponse_UserLoginRegisQC signedIn => signedIn.scolaUser,
            _ => null,
        };
        if (a_Remember && parent != null)
            UIPopup_UserRegistration.Remember(parent);
        // The order matters. An error wins over an account, and a notice is tested before the
        // plain case because such a reply also has a parent; there the question about linking
        // waits until the notice is dismissed.
        if (!string.IsNullOrEmpty(a_Error))
            Tell(FAILURE, a_Error, "Okay");
        else if (a_Reply is ScolaServerResponse_RegisterUser { lmsMessage.Length: > 0 } withNotice)
            Tell("Notice", withNotice.lmsMessage, "Okay", () => ConfirmLink(withNotice.scolaUser));
        else if (parent != null)
            ConfirmLink(parent);
        else if (a_Reply != null)
            Tell(FAILURE, $"Registration of this User failed for the following reason:\n\n{a_Reply.Error}", "Okay");
    }

    void ConfirmLink(ScolaUser a_Parent)
    {
        // The child is held in a local from here on, so the question, the request and the messages
        // concern the same child even if the popup changes meanwhile. With the popup closed
        // nothing happens.
        if (DisplayedScolaUser is not { } child)
            return;
        if (a_Parent.userType != ScolaUserType.parent)
        {
            Tell("Not A Parent", $"{NOT_A_PARENT}\n\nYou may only link as a child of a Parent account.", "Okay");
            return;
        }
        Message.Show2ButtonPopup(
            "Confirm Link Child",
            $"Do you want to link {child.userName} as a child to your user account {a_Parent.userName}?",
            "Not Now",
            "Confirm And Link Child",
            null,
            () => Link(a_Parent, child)
        );
    }

    /// <summary>
    /// Runs as a chain of requests. AfterWait ends the loading screen before each handler, so a
    /// step that sends another request has to call Wait again.
    /// </summary>
    void Link(ScolaUser a_Parent, ScolaUser a_Child)
    {
        UIPopup_LoadingScreen.Wait("Now linking to parent account");
        ScolaServerManager.SetParentChildRelationship(
            a_Parent.id,
            a_Child.id,
            AfterWait<ScolaServerResponse_SetParentChildRelationship>(_ => OnLinked()),
            Failure("Linking Failed!", "Linking of this parent User")
        );

        void OnLinked()
        {
            AnalyticsManager.LinkParentSuccessful();
            // The relationship already exists on the server here, so a failure to give the rewards
            // is merely logged and does not hold up the rest.
            ScolaServerManager.LinkedParentRewards(a_Child, null, a_Error => Log.Warning(a_Error));
            Log.Info($"[{Owner.Name}] Linked to new parent user!");
            UIPopup_LoadingScreen.Wait("Linking Success!\n\nNow updating your user data");
            ScolaServerManager.GetParentOfChild(
                a_Child,
                AfterWait<ScolaUser?>(OnParent),
                Failure("Failure!", "Get parent of this User")
            );
        }

        void OnParent(ScolaUser? a_Stored)
        {
            // Stores the parent as the server now reports it. IsLinkedToParent and the profile
            // page's buttons depend on this value.
            a_Child.SetParentScolaUser(a_Stored);
            string text = $" You are now linked with {a_Child.userName}!";
            Message.Show2ButtonPopup("Success!", text, "Okay", "Login Parent", Close, SwitchToParent, Close);
        }

        void SwitchToParent()
        {
            // Closes before the switch, so that callbacks waiting for the popup to close run while
            // the child is still the current user.
            Close();
            GameManager.Instance!.switchToUser(a_Parent, true);
        }

        // Builds the error handler for either request. With the step "Get parent of this User" and
        // the error "Timeout", the text reads "Get parent of this User failed for the following
        // reason:" and then "Timeout".
        Action<string> Failure(string a_Title, string a_Step) =>
            AfterWait<string>(a_Error => Tell(a_Title, $"{a_Step} failed for the following reason:\n\n{a_Error}", "Okay"));
    }

    void ViewProfile_OnClickedLoginParent()
    {
        // Once closed, the popup no longer counts as open, so if the linking page is needed after
        // all it opens afresh, without a back button.
        Close();
        LogInOrLinkParent();
    }

    /// <summary>Asks for the password of the signed-in child's parent, or offers to link a parent if there is none.</summary>
    public void LogInOrLinkParent()
    {
        // Looks at the signed-in user and not the displayed one, since the popup may be closed.
        // Null covers both a child without a parent and nobody being signed in; in the latter case
        // a closed popup stays closed.
        if (ScolaServerManager.GetCurrentUser()?.Parent is not { } parent)
        {
            ViewProfile_OnClickedLinkParent();
            return;
        }
        UIPopup_UserLogin.Instance!.OpenAtQuentaConnectScreen(
            OnLoginParentResult,
            parent.userName,
            "Ask your parent to type the password here, please!"
        );
    }

    /// <summary>
    /// Static because it needs nothing from the popup, which is usually closed by now. A missing
    /// user or an error ends it silently, and an account that is no parent's is refused before it
    /// is remembered or switched to.
    /// </summary>
    static void OnLoginParentResult(ScolaUser? a_User, bool a_Remember, bool a_IsAutoLogin, string? a_Error)
    {
        if (a_User == null || !string.IsNullOrEmpty(a_Error))
            return;
        if (a_User.userType != ScolaUserType.parent)
        {
            Tell("Not A Parent", NOT_A_PARENT, "Okay");
            return;
        }
        ScolaServerManager.SetRemembered(a_User, a_Remember);
        GameManager.Instance!.switchToUser(a_User, true);
    }
}
