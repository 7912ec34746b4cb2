/*
 * Lets the user edit a copy of the shown profile and sends it to the server. ShowEditProfileWindow
 * fills the fields from m_User, which Open must have set together with its profile. The avatar
 * window changes just m_EditedAvatar and comes back through ReturnToEditing, which does not refill
 * the fields, so other edits survive. ReadEditedProfile builds the candidate profile, both for the
 * submit button in OnFrame and for SaveProfile.
 */
namespace Pobbles.Game;

// The edit window. The user's profile changes only once the server has saved it.
public sealed partial class ProfilePopup
{
    SceneObject m_EditProfileWindowParent,
        m_EditProfileGradeParent,
        m_AvatarSelection_Root;
    Grid m_AvatarSelection_Tiles;
    /// <summary>
    /// The pick has no form field of its own, so it is held here until ReadEditedProfile puts it
    /// into the copy.
    /// </summary>
    string m_EditedAvatar = "";
    FormField m_EditProfileFirstName,
        m_EditProfileLastName,
        m_EditProfileEmail;
    DropDown m_EditProfileGenderDropdown,
        m_EditProfileGradeDropdown;
    Button m_EditProfileSubmitButton;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_EditProfileFirstName.Field.Filters.Add(UserValidation.ValidateOnGivenNameValueChanged);
        // The blank choice is one space, not an empty string: GenderName returns the same space
        // for an unknown gender, and ReadEditedProfile cuts off the first character, which would
        // throw on empty text.
        m_EditProfileGenderDropdown.Choices = [" ", "Female", "Male"];
    }

    protected override void OnFrame()
    {
        if (m_EditProfileWindowParent.Active)
            UpdateSubmitButton(m_EditProfileSubmitButton, ReadEditedProfile(), "Edit");
    }

    void ShowEditProfileWindow()
    {
        ReturnToEditing();
        ScolaUserProfile profile = m_User.profile!;
        m_EditedAvatar = profile.avatar;
        m_EditProfileFirstName.Text = profile.firstName;
        m_EditProfileLastName.Text = profile.lastName;
        m_EditProfileEmail.Text = profile.email;
        m_EditProfileEmail.Owner.SetActive(IsParent);
        m_EditProfileGenderDropdown.SelectOption(GenderName(profile));
        m_EditProfileGradeParent.SetActive(IsChild);
        // The grades may arrive after this method has returned, hence the check in
        // PopulateGradesList that the popup still exists.
        ScolaGradesList.FireOnDataLoadedOrNow(PopulateGradesList);
    }

    void ReturnToEditing() =>
        ActivateNode(m_EditProfileWindowParent, m_IsInitialProfileSetup ? "Create Profile" : "Edit Profile");

    void ShowAvatarSelectWindow()
    {
        ActivateNode(m_AvatarSelection_Root, "Select Avatar");
        m_AvatarSelection_Tiles.Fill<string, UIAvatarSelectionItem>(
            AvatarPictures.Children,
            (a_Tile, a_Avatar) =>
            {
                a_Tile.Initialise(Era.StoneAge, a_Avatar, false, 0, SelectAvatarFromID);
                // Marks the pending pick, which can differ from the avatar in the saved profile.
                a_Tile.Chosen = a_Avatar == m_EditedAvatar;
            }
        );
    }

    void SelectAvatarFromID(string a_AvatarID)
    {
        m_EditedAvatar = a_AvatarID;
        ReturnToEditing();
    }

    void PopulateGradesList()
    {
        if (!this.IsAlive())
            return;
        m_EditProfileGradeDropdown.Choices = [.. ScolaGradesList.GetAllGrades().Select(a_Grade => a_Grade.name)];
        m_EditProfileGradeDropdown.SelectOption(ScolaGradesList.GetGradeNameFromGradeId(m_User.profile!.gradeID));
    }

    ScolaUserProfile ReadEditedProfile()
    {
        // The copy keeps details without a field here, such as countryCode, and leaves
        // m_User.profile untouched if the user backs out.
        ScolaUserProfile edited = m_User.profile!.Copy();
        edited.firstName = m_EditProfileFirstName.Text;
        edited.lastName = m_EditProfileLastName.Text;
        edited.avatar = m_EditedAvatar;
        edited.email = m_EditProfileEmail.Text;
        // "Female" becomes "F" and the blank " " becomes "". GenderName ignores case, so "F" is
        // shown as "Female" again.
        edited.gender = m_EditProfileGenderDropdown.ChosenText[..1].Trim();
        if (IsChild)
            edited.gradeID = ScolaGradesList.GetGradeIdFromGradeName(m_EditProfileGradeDropdown.ChosenText);
        return edited;
    }

    void SaveProfile()
    {
        // Held locally so that the save and the reload concern the same user, even if Open
        // replaces m_User meanwhile.
        ScolaUser user = m_User;
        ScolaUserProfile edited = ReadEditedProfile();
        if (!edited.IsUserProfileSetupCompleted(user.userType, out string missing))
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("", missing, "Okay");
            return;
        }
        UIPopup_LoadingScreen.Wait("Saving profile...");
        ScolaServerManager.SaveUserProfile(user.id, user.token, edited, OnSaved);

        // The profile is reloaded because the server may keep a value, such as the grade.
        void OnSaved(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
        {
            if (a_Response.Failed)
                OnFinished(a_Request, a_Response);
            else
                ScolaServerManager.GetUserProfile(user, user.id, OnFinished);
        }

        // Ends both paths: it receives the response of a failed save, or else that of the reload.
        void OnFinished(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
        {
            if (!this.IsAlive())
                return;
            UIPopup_LoadingScreen.EndWait();
            if (a_Response.Failed)
            {
                Log.Warning($"Error saving profile: {a_Response.Error}");
                UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error", a_Response.Error, "Okay");
                return;
            }
            // Analytics gets "f", "m" or "", taken from the values sent rather than from the
            // reloaded profile.
            string gender = edited.gender.ToLowerInvariant();
            AnalyticsManager.Profile_Edit(edited.firstName, edited.lastName, gender, edited.gradeID, edited.countryCode);
            ShowDisplayProfileWindow();
            m_OnProfileUpdatedE.Raise();
        }
    }
}
