/*
 * Changes the displayed user's grade in three requests: change the grade, save the profile, reload
 * it. The page opens with the present grade selected, and the submit button follows
 * UpdateGrade_AreUnsavedEditsPresent. Pressing it leads to a confirmation, and only Confirm starts
 * UpdateGrade_ProcessGradeChange. Success and failure both end in a message that refreshes the
 * page afterwards.
 */
namespace Pobbles.Game;

// The page on which a child, or its parent, changes the child's grade.
public sealed partial class UIPopup_AccountManagement
{
    SceneObject m_UpdateGrade_Root;
    Text m_UpdateGrade_Prompt;
    DropDown m_UpdateGrade_GradeDropdown;
    Button m_UpdateGrade_SubmitButton;

    /// <summary>
    /// Looked up from the chosen name at each read, so it follows the drop-down without a field to
    /// keep in step.
    /// </summary>
    string ChosenGradeID => ScolaGradesList.GetGradeIdFromGradeName(m_UpdateGrade_GradeDropdown.ChosenText);

    /// <summary>
    /// An empty id counts as no choice. The same test tells the form whether leaving would lose an
    /// edit.
    /// </summary>
    bool UpdateGrade_AreUnsavedEditsPresent() => ChosenGradeID != "" && ChosenGradeID != Profile.gradeID;

    void UpdateGrade_ShowWindow()
    {
        // Stops before the form is shown, because the lines below read the grade from the profile.
        if (DisplayedScolaUser?.profile == null)
        {
            Tell(
                "Not Available",
                "Unable to change Grade at this time for the following reason:\n\nNo user profile is available\n\n"
                    + "Please contact Quillbrook support for assistance.",
                "Okay"
            );
            return;
        }
        ShowForm(m_UpdateGrade_Root, "Update Grade", UpdateGrade_AreUnsavedEditsPresent);
        m_UpdateGrade_Prompt.Value = IsSignedIn(DisplayedScolaUser) ? "Which grade are you in?" : "Which grade is your child in?";
        m_UpdateGrade_GradeDropdown.Choices = [.. ScolaGradesList.GetAllGrades().Select(a_Grade => a_Grade.name)];
        m_UpdateGrade_GradeDropdown.SelectOption(ScolaGradesList.GetGradeNameFromGradeId(Profile.gradeID));
        // The selected grade is the current one, so this turns the button off until another is
        // picked.
        UpdateGrade_OnEditGrade();
    }

    void UpdateGrade_OnEditGrade() => m_UpdateGrade_SubmitButton.Interactable = UpdateGrade_AreUnsavedEditsPresent();

    void UpdateGrade_ConfirmNewGrade()
    {
        // Used for the wording alone: 1 gives "1 more time", 2 gives "2 more times". Whether the
        // change is granted is read from the server's Result.
        int left = Profile.gradeChangesLeft;
        // A parent may change it any number of times.
        (string limit, string whose) = IsSignedIn(DisplayedScolaUser!)
            ? ($"You may only change your grade {left} more {(left == 1 ? "time" : "times")}.\n", "your")
            : ("", "the");
        Message.Show2ButtonPopup(
            "Confirm Change Grade",
            limit
                + $"Glimra points will not be brought over to {whose} new grade.\n\n"
                + $"Are you sure you want to change grade to {m_UpdateGrade_GradeDropdown.ChosenText} at this time?",
            "Cancel",
            "Confirm",
            null,
            UpdateGrade_ProcessGradeChange
        );
    }

    void UpdateGrade_ProcessGradeChange()
    {
        const string WAIT_TEXT = "Updating grade with\nQuenta Connect";
        // Captures the user and profile once, so the later callbacks update the same objects even
        // if the displayed user changes between requests.
        if (DisplayedScolaUser is not { profile: { } profile } user)
            return;
        UIPopup_LoadingScreen.Wait(WAIT_TEXT);
        ScolaServerManager.ChangeGrade(
            user.id,
            ChosenGradeID,
            AfterWait<ScolaServerResponse_ChangeGrade>(OnChanged),
            AfterWait<string>(Fail)
        );

        void OnChanged(ScolaServerResponse_ChangeGrade a_Change)
        {
            if (!a_Change.Result)
            {
                Fail(a_Change.Message);
                return;
            }
            // Must precede the save, which sends this whole profile and would otherwise send the
            // old grade back.
            profile.gradeID = a_Change.GradeID;
            profile.gradeChangesLeft = a_Change.GradeChangesRemaining;
            // The save and the reload are still to come, so the waiting text is put up again.
            UIPopup_LoadingScreen.Wait(WAIT_TEXT);
            // Carries the message of the first response along, for use once the reload has
            // answered.
            ScolaServerCallback onReloaded = AfterRequest(a_Response => OnReloaded(a_Response, a_Change.Message));
            // The save's own response is not examined. The reload follows in either case, and its
            // response decides which message appears.
            ScolaServerManager.SaveUserProfile(
                user.id,
                user.token,
                profile,
                (_, _) => ScolaServerManager.GetUserProfile(user, user.id, onReloaded)
            );
        }

        void OnReloaded(ScolaServerResponse a_Response, string a_Message)
        {
            string text = a_Message == "" ? "This user's Grade was successfully updated." : a_Message;
            // The response's type is the test of success: anything but a reloaded profile is
            // reported as a failure.
            if (a_Response is ScolaServerResponse_GetUserProfile)
                Tell("Grade Changed", text, "Yay!", Refresh);
            else
                Fail(InvalidResponse(a_Response));
        }

        void Fail(string a_Reason) => TellFailure("update user's profile", a_Reason, Refresh);
    }
}
