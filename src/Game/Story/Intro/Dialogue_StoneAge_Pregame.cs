/*
 * Opens the name popup with only the UI accepting input, then continues the flowchart if a name
 * was entered and finishes the dialogue if not.
 */
namespace Pobbles.Game;

/// <summary>Asks for a user name. Nothing starts it, because the registration asks for one.</summary>
public sealed class Dialogue_StoneAge_Pregame : Dialogue
{
    const string MESSAGE_USERNAME_ENTERED = "Intro_OnPlayerEnterUsername";

    public void PromptUserForUsername()
    {
        bool isEntered = false;
        UIPopup_Tutorial popup = UIPopup_Tutorial.Instance!;
        Guidance.SetInput(a_World: false, a_UI: true);
        popup.Open();
        popup.EnterUsername_ShowWindow(() => isEntered = true);
        // Waits for the popup to close, not for the name, so closing it without one also ends the
        // wait.
        Guidance.When(() => !popup.Active, OnClosed);

        void OnClosed()
        {
            Guidance.BlockInput();
            if (isEntered)
                Send(MESSAGE_USERNAME_ENTERED);
            else
                FinishDialogue();
        }
    }
}
