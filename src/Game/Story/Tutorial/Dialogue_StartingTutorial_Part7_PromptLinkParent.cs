namespace Pobbles.Game;

/// <summary>Leads the child to the parent's login, unless a parent is linked already. Nothing starts it.</summary>
public sealed class Dialogue_StartingTutorial_Part7_PromptLinkParent : Dialogue
{
    public void PromptUserToViewMenu() => Guidance.PressButton("UIElement.MainMenuButton", PromptUserToViewAccount);

    public void PromptUserToViewAccount() => Guidance.PressButton("UIElement.AccountButton", PromptUserToViewParentLogin);

    public void PromptUserToViewParentLogin()
    {
        if (ScolaServerManager.GetCurrentUser()?.Parent != null)
            FinishDialogue();
        else
            Guidance.PressButton("UIElement.ParentLoginButton", FinishDialogue);
    }
}
