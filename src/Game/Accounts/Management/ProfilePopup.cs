/*
 * Shows a user's profile and moves between the display, edit and avatar windows, of which
 * ActivateNode leaves one active. Open stores the user, callback and setup flag before anything is
 * drawn, because the properties and windows read them. Closing steps back from avatar to edit to
 * display, and from there Close decides whether the popup may go. UpdateSubmitButton serves both
 * the display and the edit window.
 */
namespace Pobbles.Game;

/// <summary>
/// The older profile editor, which changes all details in one request. The signed-in user cannot leave it with an incomplete
/// profile without logging out. The game itself uses <see cref="UIPopup_AccountManagement"/>.
/// </summary>
public sealed partial class ProfilePopup : UIPopup<ProfilePopup>
{
    Text m_Title,
        m_DisplayProfileUserNameText,
        m_DisplayProfileUserTypeText;
    SceneObject m_DisplayProfileWindowParent;
    ScolaAvatarHelper m_AvatarHelper;
    AccountRow m_NameRow,
        m_GenderRow,
        m_GradeRow,
        m_EmailRow;
    Button m_DisplayProfileSubmitButton;
    /// <summary>
    /// Null until Open has accepted a user. The properties below and the window methods dereference
    /// it unchecked.
    /// </summary>
    ScolaUser m_User = null!;
    Action<ScolaUser>? m_ClosedCallback;
    /// <summary>
    /// Chooses between the titles "Create Profile" and "Edit Profile".
    /// </summary>
    bool m_IsInitialProfileSetup;

    /// <summary>Raised after a successful save.</summary>
    public event Action? m_OnProfileUpdatedE;

    bool IsChild => m_User.userType == ScolaUserType.child;
    bool IsParent => m_User.userType == ScolaUserType.parent;
    /// <summary>
    /// Compares names, not references, so a separate object for the same account also counts as
    /// signed in.
    /// </summary>
    bool IsSignedIn => m_User.userName == ScolaServerManager.GetCurrentUser()?.userName;
    /// <summary>
    /// Judges the stored profile. Edits still in the form do not count.
    /// </summary>
    bool IsComplete => m_User.profile!.IsUserProfileSetupCompleted(m_User.userType, out _);

    public override void Open() => Open(ScolaServerManager.GetCurrentUser(), null, false);

    public void Open(ScolaUser? a_User, Action<ScolaUser>? a_ClosedCallback, bool a_IsInitialProfileSetup)
    {
        // Returning before any field is assigned keeps the previous state, and it is what lets the
        // other methods use m_User.profile without a null check.
        if (a_User?.profile == null)
        {
            Log.Error($"Trying to open user profile window but {(a_User == null ? "ScolaUser" : "ScolaUserProfile")} is null!");
            return;
        }
        m_User = a_User;
        m_ClosedCallback = a_ClosedCallback;
        m_IsInitialProfileSetup = a_IsInitialProfileSetup;
        // Must follow the assignment of m_User, from which both properties are computed.
        m_UIGroup.UseTweenTransition = IsSignedIn && IsChild;
        m_UIGroup.Open();
        ShowDisplayProfileWindow();
        AnalyticsManager.Profile_Open();
    }

    public override void Close()
    {
        if (!Active)
            return;
        // The popup stays open behind the question, and Cancel has no action. Another user's
        // incomplete profile does not block closing.
        if (IsSignedIn && !IsComplete)
        {
            UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
                "Confirm Exit",
                "Exiting the profile now will also log you out of this account.\nDo you wish to continue?",
                "Cancel",
                "Confirm",
                null,
                LogoutButton.LogOut
            );
        }
        else if (m_UIGroup.Close())
        {
            // Runs only when the group reports that it closed, so a refused close does not notify
            // the caller.
            m_ClosedCallback?.Invoke(m_User);
            AnalyticsManager.Profile_Close();
        }
    }

    /// <summary>Goes back one window, which drops the edits when leaving the edit window. The first window closes the popup.</summary>
    void OnCloseButtonClicked()
    {
        if (m_DisplayProfileWindowParent.ActiveSelf)
            Close();
        else if (m_AvatarSelection_Root.ActiveSelf)
            ReturnToEditing();
        else
            ShowDisplayProfileWindow();
    }

    void ActivateNode(SceneObject a_Window, string a_Title)
    {
        // Works on siblings: whatever else sits under the same parent is switched off too, so
        // shared parts such as the title must not be placed there.
        foreach (SceneObject window in a_Window.Parent!.Children)
            window.SetActive(window == a_Window);
        m_Title.Value = a_Title;
    }

    void ShowDisplayProfileWindow()
    {
        ActivateNode(m_DisplayProfileWindowParent, "Profile");
        ScolaUserProfile profile = m_User.profile!;
        // Set first so that the picture of the user shown before does not linger while the new one
        // loads.
        m_AvatarHelper.SetAvatarTexture(AvatarPictures.Default);
        m_AvatarHelper.LoadAvatar(m_User);
        m_DisplayProfileUserNameText.Value = m_User.userName;
        m_DisplayProfileUserTypeText.Value = $"{m_User.userType}";
        m_NameRow.Show(profile.fullName, false);
        // An unknown gender comes back as " ". Trimmed to "", it makes the row show "None yet".
        m_GenderRow.Show(GenderName(profile).Trim(), false);
        m_GradeRow.Owner.SetActive(IsChild);
        m_GradeRow.Show(ScolaGradesList.GetGradeNameFromGradeId(profile.gradeID), false);
        m_EmailRow.Owner.SetActive(IsParent);
        m_EmailRow.Show(profile.email, false);
        UpdateSubmitButton(m_DisplayProfileSubmitButton, profile, "Display");
    }

    /// <summary>Turns the button on if the profile is complete. What is missing is logged when the button goes off.</summary>
    void UpdateSubmitButton(Button a_Button, ScolaUserProfile a_Profile, string a_Window)
    {
        bool isComplete = a_Profile.IsUserProfileSetupCompleted(m_User.userType, out string missing);
        // Reads the button's old state before it is overwritten below. OnFrame calls this
        // repeatedly, so without that test an incomplete profile would be logged again on every
        // frame.
        if (!isComplete && a_Button.Interactable)
            Log.Warning($"[{a_Window} profile] Submit button not interactable! Error:\n{missing}");
        a_Button.Interactable = isComplete;
    }

    /// <summary>
    /// The results must match the entries of the gender drop-down, where they are selected by name.
    /// </summary>
    static string GenderName(ScolaUserProfile a_Profile) =>
        a_Profile.gender.ToLowerInvariant() switch
        {
            "f" => "Female",
            "m" => "Male",
            _ => " ",
        };
}
