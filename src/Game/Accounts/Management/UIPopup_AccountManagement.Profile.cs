/*
 * Shows the displayed user's profile and saves changes to it. Refresh fills the page and decides
 * which rows and buttons may be used. An edit is made on a copy of the profile and goes to
 * SaveProfile, which for a parent first gets a single sign-on token and then calls SaveAndReload.
 * That method saves, reads the profile back and leaves the page through OnProfileUpdatedE. A
 * refused token leads to a password prompt, which repeats the request until it succeeds or the
 * user cancels.
 */
namespace Pobbles.Game;

// The profile page, the page for the first and last name, and saving a profile.
public sealed partial class UIPopup_AccountManagement
{
    SceneObject m_ViewProfile_Root,
        m_UpdateProfile_Root;
    ScolaAvatarHelper m_AvatarHelper;
    Text m_ViewProfile_UserNameText,
        m_UpdateProfile_Prompt;
    SceneObject m_ViewProfile_SelectAvatarNode,
        m_ViewProfile_LinkParentRootNode,
        m_ViewProfile_ParentLoginRootNode;
    AccountRow m_NameRow,
        m_GradeRow,
        m_PasswordRow,
        m_EmailRow,
        m_ParentRow;
    FormField m_UpdateProfile_FirstName,
        m_UpdateProfile_LastName;

    /// <summary>
    /// Not null even when there is no user or profile, but in that case each read makes a new empty
    /// object, so changes written to it would be lost.
    /// </summary>
    ScolaUserProfile Profile => DisplayedScolaUser?.profile ?? new();

    public bool IsLinkedToParent() => DisplayedScolaUser?.Parent != null;

    /// <summary>Shows the profile page, with the buttons that the signed-in user may use.</summary>
    public void Refresh()
    {
        if (DisplayedScolaUser is not { } user)
            return;
        ShowPage(m_ViewProfile_Root, "User Profile", null);
        bool isChild = user.userType == ScolaUserType.child;
        bool isChildItself = isChild && IsSignedIn(user);
        // One may edit oneself or one's linked child. With nobody signed in the lookup gives null,
        // which does not equal true, so the answer is no.
        bool mayEdit = IsSignedIn(user) || ScolaServerManager.GetCurrentUser()?.ContainsChild(user.id) == true;
        // An account with a Facebook id gets no editing of password or email here.
        bool mayEditLogin = mayEdit && user.FacebookUserID == "";
        bool isSchoolAccount = Profile.userCategory.Equals("b2b", StringComparison.OrdinalIgnoreCase);

        // Replaces the picture of the user shown before, so it does not stay visible if this
        // user's own is late or missing.
        m_AvatarHelper.SetAvatarTexture(AvatarPictures.Default);
        m_AvatarHelper.LoadAvatar(user);
        m_ViewProfile_UserNameText.Value = user.userName;
        m_ViewProfile_SelectAvatarNode.SetActive(mayEdit);
        m_NameRow.Show(Profile.fullName, mayEdit);
        // A fixed row of eight dots, which tells nothing about the real length.
        m_PasswordRow.Show("••••••••", mayEditLogin);
        m_EmailRow.Show(user.email, mayEditLogin);
        m_GradeRow.Owner.SetActive(isChild);
        m_GradeRow.Show(ScolaGradesList.GetGradeNameFromGradeId(Profile.gradeID), mayEdit && !isSchoolAccount);
        m_ParentRow.Owner.SetActive(isChild);
        m_ParentRow.Show(user.Parent?.userName ?? "", false);
        // At most one of the two buttons appears, and just for a child looking at its own profile.
        // A child without a parent may link one; a child with a parent may log the parent in if
        // the category is exactly "normal". A linked child of category "b2b" sees neither.
        m_ViewProfile_LinkParentRootNode.SetActive(isChildItself && !IsLinkedToParent());
        m_ViewProfile_ParentLoginRootNode.SetActive(isChildItself && IsLinkedToParent() && Profile.userCategory == "normal");
    }

    void UpdateProfile_ShowWindow()
    {
        ShowForm(m_UpdateProfile_Root, "Update Profile", UpdateProfile_AreUnsavedEditsPresent);
        m_UpdateProfile_Prompt.Value = IsSignedIn(DisplayedScolaUser!) ? "What is your name?" : "What is your child's name?";
        m_UpdateProfile_FirstName.Text = Profile.firstName;
        m_UpdateProfile_LastName.Text = Profile.lastName;
    }

    /// <summary>
    /// Compares the text exactly, so an added space counts as an edit, while typing the old name
    /// again does not.
    /// </summary>
    bool UpdateProfile_AreUnsavedEditsPresent() =>
        m_UpdateProfile_FirstName.Text != Profile.firstName || m_UpdateProfile_LastName.Text != Profile.lastName;

    void UpdateProfile_ConfirmAndSubmitNewProfileData()
    {
        if (!UpdateProfile_AreUnsavedEditsPresent())
        {
            OnProfileUpdatedE();
            return;
        }
        // DisplayedScolaUser is shared with the rest of the game, so editing its profile directly
        // would show the new name before the server had accepted it.
        ScolaUserProfile edited = Profile.Copy();
        edited.firstName = m_UpdateProfile_FirstName.Text;
        edited.lastName = m_UpdateProfile_LastName.Text;
        SaveProfile(edited);
    }

    /// <summary>Gets a fresh single sign-on token for the displayed user, asking for the password if the stored one is refused.</summary>
    public void RefreshSSOToken(Action<string> a_OnToken) => SendSSOTokenRequest(DisplayedScolaUser!, null, a_OnToken);

    /// <summary>A parent's changes need a fresh single sign-on token.</summary>
    void SaveProfile(ScolaUserProfile a_Profile)
    {
        if (DisplayedScolaUser is not { } user)
            return;
        // For other account types the token is an empty string and the save starts at once.
        if (user.userType == ScolaUserType.parent)
            RefreshSSOToken(a_Token => SaveAndReload(user, a_Token, a_Profile));
        else
            SaveAndReload(user, "", a_Profile);
    }

    /// <param name="a_EncryptedPassword">Null uses the stored password.</param>
    void SendSSOTokenRequest(ScolaUser a_User, string? a_EncryptedPassword, Action<string> a_OnToken)
    {
        UIPopup_LoadingScreen.Wait("Validating your session");
        ScolaServerManager.GetSSOToken(a_User.userName, a_EncryptedPassword ?? a_User.password, AfterRequest(OnResponse));

        void OnResponse(ScolaServerResponse a_Response)
        {
            ScolaServerResponse_GetSSOToken? reply = a_Response as ScolaServerResponse_GetSSOToken;
            // The action runs only on this path. If the user cancels, OnProfileUpdatedE leaves the
            // page and the caller of RefreshSSOToken hears nothing.
            if (reply is { Result: true })
            {
                a_OnToken(reply.SSOToken);
                return;
            }
            // TrimStart matters when the reason is empty: the text would otherwise begin with two
            // line breaks before "Please enter your password".
            Message.Show2ButtonPopup(
                "Session Expired",
                $"{reply?.ErrorMessage ?? a_Response.Error}\n\nPlease enter your password and try again.".TrimStart(),
                "Okay",
                "Cancel",
                AskForPassword,
                OnProfileUpdatedE,
                OnProfileUpdatedE
            );
        }

        // Passes the typed password in place of the stored one. Another refusal brings back the
        // same question.
        void AskForPassword() =>
            UIPopup_EnterPassword.Instance!.Open(
                a_User.userName,
                a_Password => SendSSOTokenRequest(a_User, a_Password, a_OnToken)
            );
    }

    void SaveAndReload(ScolaUser a_User, string a_Token, ScolaUserProfile a_Profile)
    {
        const string WAIT_TEXT = "Updating profile with\nQuenta Connect";
        UIPopup_LoadingScreen.Wait(WAIT_TEXT);
        ScolaServerManager.SaveUserProfile(a_User.id, a_Token, a_Profile, AfterRequest(OnSaved));

        void OnSaved(ScolaServerResponse a_Response)
        {
            // Success is told by the type of the reply; any other type counts as a failure.
            if (a_Response is not ScolaServerResponse_SaveUserProfile)
            {
                Fail(a_Response);
                return;
            }
            // AfterRequest has just ended the wait for the save, so the reload needs its own.
            UIPopup_LoadingScreen.Wait(WAIT_TEXT);
            ScolaServerManager.GetUserProfile(a_User, a_User.id, AfterRequest(OnReloaded));
        }

        void OnReloaded(ScolaServerResponse a_Response)
        {
            if (a_Response is not ScolaServerResponse_GetUserProfile reloaded)
            {
                Fail(a_Response);
                return;
            }
            ScolaServerManager.UpdateUserInValueStore(a_User);
            // When a parent edits a child, the local player is the parent, whose avatar must not
            // change.
            if (IsSignedIn(a_User))
                AvatarManager.OnLocalPlayerAvatarIDSet(reloaded.profile.avatar);
            string text = $"{a_User.userName.WithPossessive()} profile was successfully updated!";
            Tell("Profile Updated!", text, "Okay", OnProfileUpdatedE);
        }

        void Fail(ScolaServerResponse a_Response) =>
            TellFailure("update your profile", InvalidResponse(a_Response), OnProfileUpdatedE);
    }
}
