namespace Pobbles.Game;

/// <summary>Asks for a password of the child's own. Nothing starts it, because the registration asks for one.</summary>
public sealed class Dialogue_StartingTutorial_Part6_SecureAccountWithPassword : Dialogue
{
    /// <summary>The popup closes when the password is saved or the child gives up.</summary>
    public void PromptUserForPassword()
    {
        UIPopup_Tutorial popup = UIPopup_Tutorial.Instance!;
        Guidance.SetInput(a_World: false, a_UI: true);
        popup.Open();
        popup.EnterPassword_ShowWindow(FinishDialogue);
        Guidance.When(() => !popup.Active, FinishDialogue);
    }
}
