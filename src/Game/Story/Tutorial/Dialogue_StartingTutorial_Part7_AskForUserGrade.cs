/*
 * Finds out the child's grade, has it confirmed and saves it. A grade already chosen by a parent
 * goes directly to confirmation, and business users skip the question. Saving waits for the
 * server's answer in two stages, and a failure or timeout leads to an offer to retry.
 */
namespace Pobbles.Game;

/// <summary>Asks for the child's school grade and saves it on the learning server.</summary>
public sealed class Dialogue_StartingTutorial_Part7_AskForUserGrade : Dialogue
{
    const string MESSAGE_PROMPT_GRADE = "StartingTutorial_Part1_PromptSelectGrade";
    const string MESSAGE_GRADE_SELECTED = "StartingTutorial_Part1_OnPlayerSelectGrade";
    const string MESSAGE_SKIP_GRADE = "StartingTutorial_Part1_SkipSelectGrade";
    const float SPINNER_DELAY_SECONDS = 1;
    const float SAVE_TIMEOUT_SECONDS = 15;

    /// <summary>
    /// Grade 1 sits at index 0 and grade 6 at index 5.
    /// </summary>
    static readonly string[] MESSAGES_CONFIRM_GRADE =
    [
        .. Enumerable.Range(1, 6).Select(a_Grade => $"StartingTutorial_Part1_ConfirmGrade{a_Grade}"),
    ];

    string m_SelectedGrade = "";

    public void CheckB2BUser()
    {
        ScolaUser? child = ScolaServerManager.GetCurrentUser();
        if (StartingTutorial.IsBusinessUser)
            Send(MESSAGE_SKIP_GRADE);
        else if (child?.Parent != null && int.TryParse(child.profile?.gradeID, out int chosenByParent))
            PromptUserForGrade(chosenByParent);
        else
            Send(MESSAGE_PROMPT_GRADE);
    }

    public void PromptUserForGrade(int a_Grade)
    {
        m_SelectedGrade = $"{a_Grade}";
        // Grade 3 reads index 2 and sends the message ending in ConfirmGrade3. Grades 0 and 7 fall
        // outside the array, give null and lead back to the question.
        Send(MESSAGES_CONFIRM_GRADE.ElementAtOrDefault(a_Grade - 1) ?? MESSAGE_PROMPT_GRADE);
    }

    public void PromptUserConfirmGrade(bool a_Confirm)
    {
        if (a_Confirm)
            SaveGrade();
        else
            Send(MESSAGE_PROMPT_GRADE);
    }

    public void End() => FinishDialogue();

    void SaveGrade()
    {
        // Null means no answer yet, which keeps a timeout apart from a reported failure until
        // OnAnswered treats both alike.
        bool? isSaved = null;
        UIPopup_Tutorial.Instance!.SaveGrade(m_SelectedGrade, () => isSaved = true, () => isSaved = false);
        // An answer within a second never shows the spinner; a slower one gets up to 15 seconds
        // more.
        Guidance.When(() => isSaved != null, WaitLonger, SPINNER_DELAY_SECONDS);

        void WaitLonger()
        {
            if (isSaved == null)
                UIPopup_LoadingScreen.Wait("Saving your grade");
            Guidance.When(() => isSaved != null, OnAnswered, SAVE_TIMEOUT_SECONDS);
        }

        void OnAnswered()
        {
            UIPopup_LoadingScreen.EndWait();
            if (isSaved == true)
                Send(MESSAGE_GRADE_SELECTED);
            else
                OfferRetry();
        }
    }

    void OfferRetry()
    {
        // Only "Try again" changes this, so closing the popup in another way skips the grade.
        string next = MESSAGE_SKIP_GRADE;
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        Guidance.SetInput(a_World: false, a_UI: true);
        popup.Show2ButtonPopup(
            "Oops!",
            "Your grade could not be saved.",
            "Try again",
            "Not now",
            () => next = MESSAGE_PROMPT_GRADE,
            null
        );
        Guidance.When(() => !popup.Active, Continue);

        void Continue()
        {
            // Takes back the input that was opened for the popup before the flow goes on.
            Guidance.BlockInput();
            Send(next);
        }
    }
}
