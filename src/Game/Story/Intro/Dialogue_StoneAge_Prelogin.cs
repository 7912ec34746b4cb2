namespace Pobbles.Game;

/// <summary>Greets a child on a device that remembers nobody, and asks whether they have played before.</summary>
public sealed class Dialogue_StoneAge_Prelogin : Dialogue
{
    protected override bool BlocksInput => false;

    /// <summary>Opens the registration for "new" and the login for anything else.</summary>
    public void SelectLogin(string a_Method)
    {
        if (a_Method == "new")
            UIPopup_NewUser.Instance!.Open();
        else
            UIPopup_MainMenu.Instance!.MainScreen_OnLoginExistingUserClicked();
    }

    /// <summary>A login that was started elsewhere answers the question, and the say box would cover its screens.</summary>
    protected override void OnFrame()
    {
        if (MainMenuManager.IsLoginInProgress)
            FinishDialogue();
    }
}
