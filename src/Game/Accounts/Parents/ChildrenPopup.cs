/*
 * Lets a parent manage the linked children: one panel shows the selected child, another the state
 * without a selection, and a third the two ways to add a child. Registering a new account and
 * signing in to an existing one both end in Link, which asks the server for the relationship and
 * then has UIParentalMenu load the children again. PopulateWindow rebuilds the screen from that
 * list, so it runs after each reload and after a profile edit. The children belong to the current
 * user, and SelectedChild decides which panel is shown.
 */
namespace Pobbles.Game;

/// <summary>Where a parent adds, links, edits and unlinks children, and looks at their islands.</summary>
public sealed partial class ChildrenPopup : ChildScreen<ChildrenPopup>
{
    const string ADDED = "Child added to your account successfully";
    const string REGISTRATION_FAILED = "Registration of this User failed for the following reason:\n\n";

    SceneObject m_NoChildrenParent,
        m_ChildInfoParent,
        m_AddChildChoiceParent,
        m_ChildInfoScreen_Portrait;
    Text m_NoChildrenText,
        m_ChildInfoScreen_ChildName,
        m_ChildInfoScreen_FirstNameText,
        m_ChildInfoScreen_LastNameText,
        m_ChildInfoScreen_GradeText;

    public override void Open()
    {
        if (User == null)
        {
            Log.Error("Cannot load manage children window. Current user is null!");
            return;
        }
        m_UIGroup.Open();
        AnalyticsManager.ParentsMenu_ShowChildren();
        PopulateWindow();
    }

    /// <summary>
    /// Opens the screen with a given child as the remembered choice; null is ignored and leaves the
    /// screen as it was.
    /// </summary>
    public void Open(ScolaUser? a_Child)
    {
        if (a_Child == null)
            return;
        // This has to come before Open, because Open initialises the dropdown through
        // PopulateWindow.
        ChildSelectionDropdown.Remember(a_Child.id);
        Open();
    }

    protected override void OnClosed() => AnalyticsManager.ParentsMenu_CloseChildren();

    /// <summary>
    /// Drops the old selection first, as that child may no longer be linked, then sets up the
    /// dropdown and the panels. It is also handed to LoadChildrenList as the action that follows a
    /// reload.
    /// </summary>
    public void PopulateWindow()
    {
        SelectedChild = null;
        // A null list means that loading failed, while an empty list means that the parent has no
        // children, so the two get different texts.
        m_NoChildrenText.Value = User?.children == null ? "Your children could not be loaded." : NO_CHILDREN;
        m_ChildSelectionDropdown.Owner.SetActive(HasChildren);
        m_ChildSelectionDropdown.Init();
        UpdateNavigationButtons();
        // This comes last because it picks the panel by SelectedChild, which was cleared at the
        // top: if it is still null here, the text for no children appears.
        CloseAddChildChoiceWindow();
    }

    protected override void ShowChild(ScolaUser a_Child)
    {
        ScolaUserProfile? profile = a_Child.profile;
        // A missing profile and an empty avatar id both lead to the default avatar.
        string avatar = string.IsNullOrEmpty(profile?.avatar) ? Constants.DEFAULT_PLAYER_AVATAR_ID : profile.avatar;
        m_ChildInfoScreen_Portrait.Below<ScolaAvatarHelper>()!.LoadAvatar(avatar);
        m_ChildInfoScreen_ChildName.Value = a_Child.userName;
        m_ChildInfoScreen_FirstNameText.Value = OrDash(profile?.firstName);
        m_ChildInfoScreen_LastNameText.Value = OrDash(profile?.lastName);
        // The lookup gets an empty id when there is no profile or grade, and an empty result shows
        // as a dash like the missing names above.
        m_ChildInfoScreen_GradeText.Value = OrDash(ScolaGradesList.GetGradeNameFromGradeId(profile?.gradeID ?? ""));
        CloseAddChildChoiceWindow();

        static string OrDash(string? a_Text) => string.IsNullOrEmpty(a_Text) ? "–" : a_Text;
    }

    void OpenAddChildChoiceWindow() => ShowWindow(m_AddChildChoiceParent);

    /// <summary>
    /// Returns from the choice to the panel that fits the selection, so it also serves as the
    /// general refresh of the panels.
    /// </summary>
    void CloseAddChildChoiceWindow() => ShowWindow(SelectedChild == null ? m_NoChildrenParent : m_ChildInfoParent);

    /// <summary>
    /// Sets all three panels on each call, so the one shown before needs no separate hiding.
    /// </summary>
    void ShowWindow(SceneObject a_Window)
    {
        foreach (SceneObject window in (SceneObject[])[m_NoChildrenParent, m_ChildInfoParent, m_AddChildChoiceParent])
            window.SetActive(window == a_Window);
    }

    void OnAddNewChildButtonClicked()
    {
        CloseAddChildChoiceWindow();
        UIPopup_UserRegistration.Instance!.Open(OnRegisteredNewUserResult, ScolaUserType.child);
    }

    /// <summary>Without a reply and an error, the parent cancelled.</summary>
    void OnRegisteredNewUserResult(ScolaServerResponse? a_Reply, bool a_Remember, bool a_IsAutoLogin, string? a_Error)
    {
        // The error is tested first, so a reply that comes along with an error is not used. Of the
        // replies, only the registration type carries the new user that can be linked.
        if (!string.IsNullOrEmpty(a_Error))
            Fail(REGISTRATION_FAILED + a_Error);
        else if (a_Reply is ScolaServerResponse_RegisterUser registered)
            LinkNewChild(User!, registered.scolaUser, a_Remember);
        else if (a_Reply != null)
            Fail("An invalid response was received from the server");

        void Fail(string a_Reason)
        {
            Log.Warning($"[{Owner.Name}] Failed to register new child!");
            ParentMessages.Tell("Registration Failed", $"Failed to register new child for the following reason:\n\n{a_Reason}");
        }
    }

    /// <summary>
    /// The account already exists when this runs. If linking fails, the parent sees the error and
    /// the account stays without a link; it can still be added by signing in.
    /// </summary>
    void LinkNewChild(ScolaUser a_Parent, ScolaUser a_Child, bool a_Remember)
    {
        if (a_Remember)
            UIPopup_UserRegistration.Remember(a_Child);
        AnalyticsManager.ParentsMenu_AddNewChild(a_Parent.id, a_Parent.email, a_Child.id);
        Link(
            a_Child,
            () =>
            {
                Log.Info("Registered new child!");
                AnalyticsManager.setFutureEventsUserDataTo(a_Parent);
                ParentMessages.Tell("Registration Success!", ADDED);
            },
            a_Error => ParentMessages.Tell("Registration Failure!", REGISTRATION_FAILED + a_Error)
        );
    }

    /// <summary>Retired: a child is linked by signing in.</summary>
    public static void SearchForExistingChildByEmail()
    {
        const string RETIRED = "Searching for child by email is no longer supported";
        Log.Error(RETIRED);
        throw new NotSupportedException(RETIRED);
    }

    void OpenAddExistingChildWindow() =>
        UIPopup_UserLogin.Instance!.OpenAtQuentaConnectScreen(
            OnAddExistingChildAuthenticationResult,
            "",
            "Now your child's name and password, please!"
        );

    void OnAddExistingChildAuthenticationResult(ScolaUser? a_User, bool a_Remember, bool a_IsAutoLogin, string? a_Error)
    {
        // Closing the login window arrives as an error text too, so it must be caught before the
        // check below, which would report it as a failed authentication.
        if (a_Error == UIPopup_UserLogin.CLOSED_BY_USER)
            return;
        // A login error is the reason itself; without one, WhyNotLinkable supplies the reason or
        // null. Null means that the child may be linked, and it also proves that a_User is not
        // null for the lines after this block.
        if ((string.IsNullOrEmpty(a_Error) ? WhyNotLinkable(a_User) : a_Error) is { } reason)
        {
            ParentMessages.Tell(
                "Authentication Failure",
                $"Authentication of Child account failed for the following reason:\n\n{reason}\n\nPlease try again."
            );
            return;
        }
        CloseAddChildChoiceWindow();
        if (a_Remember)
            UIPopup_UserRegistration.Remember(a_User!);
        Link(
            a_User!,
            () => ParentMessages.Tell("", ADDED),
            a_LinkError => ParentMessages.Error($"Cannot link child to your account: {a_LinkError}")
        );
        // The user name identifies a child whose email is empty. This does not wait for the
        // callbacks of Link, so the event does not prove that the link was accepted.
        AnalyticsManager.ParentsMenu_AddExistingChild(a_User!.email == "" ? a_User.userName : a_User.email);
    }

    /// <summary>
    /// Returns the text for the first rule that is broken, or null if the child can be linked. The
    /// order matters: the parent and the child must be known to exist before their ids are
    /// compared. A parent who signs in with their own account, for example, gets the answer about
    /// adding yourself, not the one about account types.
    /// </summary>
    static string? WhyNotLinkable(ScolaUser? a_Child)
    {
        if (User is not { userType: ScolaUserType.parent, id: not "" } parent)
            return "You must be signed in as a parent to add a child!";
        if (a_Child is not { id: not "" })
            return "No user was found with the selected username.";
        if (a_Child.id == parent.id)
            return "You cannot add yourself!";
        if (a_Child.userType != ScolaUserType.child)
            return "This user is not a child account. You cannot add non-child accounts to your Children list.";
        return parent.ContainsChild(a_Child.id) ? "This user is already linked as your child! You cannot add them again." : null;
    }

    /// <summary>Reports success only after the children have loaded again, because that may show a message of its own.</summary>
    void Link(ScolaUser a_Child, Action a_OnLinked, Action<string> a_OnError)
    {
        UIPopup_LoadingScreen.Wait("Linking child account");
        ScolaServerManager.SetParentChildRelationship(
            User!.id,
            a_Child.id,
            _ =>
            {
                // Remembered before the reload, so that the new child is the stored choice when
                // PopulateWindow initialises the dropdown.
                ChildSelectionDropdown.Remember(a_Child.id);
                // The combined delegate runs in order, first the refresh and then the message. The
                // wait is not ended here, since LoadChildrenList shows its own text and ends the
                // wait itself.
                UIParentalMenu.Instance?.LoadChildrenList(PopulateWindow + a_OnLinked);
            },
            a_Error =>
            {
                UIPopup_LoadingScreen.EndWait();
                a_OnError(a_Error);
            }
        );
    }

    void EditChildsProfile() => UIPopup_AccountManagement.Instance!.Open(SelectedChild, OnFinishedEditingChildProfile);

    void OnFinishedEditingChildProfile(ScolaUser a_Child)
    {
        // The parent's list is updated first, because both calls below read from it. No request
        // for the list is needed.
        User!.UpdateChild(a_Child);
        UIParentalMenu.Instance!.DisplayChildren();
        PopulateWindow();
    }

    void UnlinkChild()
    {
        // Kept in a local so that the confirmation removes the child it names, whatever is
        // selected by then.
        ScolaUser child = SelectedChild!;
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Unlink Child",
            $"Are you sure you want to remove the child account <color=#{Constants.COLOR_HEX_LIGHT_BLUE}>{child.userName}</color> from your account?"
                + $"\n\n{child.userName} keeps the island. Your settings no longer apply.",
            "Yes",
            "No",
            () => ConfirmedUnlinkChild(child)
        );
    }

    void ConfirmedUnlinkChild(ScolaUser a_Child)
    {
        UIPopup_LoadingScreen.Wait("Removing child...");
        ScolaServerManager.DeleteParentChildRelationship(User!.id, a_Child.id, (_, a_Reply) => OnUnlinkChildResponse(a_Reply));
    }

    /// <summary>
    /// Ends the wait itself only on failure, where the list is left alone. After success the reload
    /// takes over the wait, and PopulateWindow then drops the unlinked child from the selection.
    /// </summary>
    void OnUnlinkChildResponse(ScolaServerResponse a_Response)
    {
        if (a_Response.Failed)
        {
            UIPopup_LoadingScreen.EndWait();
            Log.Warning($"Error unlinking child. Error: {a_Response.Error}");
            ParentMessages.Error($"Error unlinking child: {a_Response.Error}");
            return;
        }
        Log.Info("Successfully unlinked child from your account.");
        UIParentalMenu.Instance?.LoadChildrenList(PopulateWindow);
    }

    /// <summary>
    /// Together with the arrows of ControlPanelPopup this forms a ring: children, control panel,
    /// dashboard and back to the children.
    /// </summary>
    void OnLeftArrowButtonClicked() => MoveOn(DashboardPopup.Instance!.Open);

    void OnRightArrowButtonClicked() => MoveOn(ControlPanelPopup.Instance!.Open);
}
