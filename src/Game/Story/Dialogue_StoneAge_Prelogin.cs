namespace Pobbles.Game;

/// <summary>A Pobble greets the child and asks whether they have met before.</summary>
public sealed class Dialogue_StoneAge_Prelogin : Component
{
    UIGroup m_UIGroup;
    ModelView m_Speaker;
    Action? m_OnComplete;

    public bool Active => m_UIGroup.Active;

    public bool Play(Action? a_OnComplete)
    {
        if (Active)
            return false;
        m_OnComplete = a_OnComplete;
        m_UIGroup.Open();
        m_Speaker.Say(ESFX.Flimbo_Idle, "Wave");
        return true;
    }

    void OnNewClicked() => SelectLogin("new");

    void OnLoginClicked() => SelectLogin("login");

    /// <summary>
    /// Finishes the dialogue before opening the next screen, so that going back from that screen can replay it.
    /// </summary>
    public void SelectLogin(string a_Method)
    {
        FinishDialogue();
        if (a_Method == "new")
            UIPopup_NewUser.Instance?.Open();
        else
            UIPopup_MainMenu.Instance?.MainScreen_OnLoginExistingUserClicked();
    }

    void FinishDialogue()
    {
        m_UIGroup.CloseNow();
        Action? complete = m_OnComplete;
        m_OnComplete = null;
        complete?.Invoke();
    }
}
