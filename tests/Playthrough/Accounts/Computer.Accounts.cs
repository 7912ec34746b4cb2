namespace Pobbles.Playthrough;

public abstract partial class Computer
{
    /// <summary>Waits for a message with this text, and answers it.</summary>
    protected void ExpectMessage(string a_Text, string a_Button)
    {
        WaitFor(() => UIPopup_GenericPopup.Instance!.Active && Said.Contains(a_Text), a_What: a_Text);
        Press(a_Button);
    }

    /// <summary>Waits for the parents' menu, and taps through the introduction that a parent's first visit brings.</summary>
    protected void EnterParentsMenu()
    {
        Until(() => ScolaServerManager.GetCurrentUser() is { userType: ScolaUserType.parent, children: not null });
        Until(() => FindButton("Log out") != null || FindButton("Advance") != null);
        while (FindButton("Advance") is { } next)
        {
            Press(next);
            FrameLoop.Run(.2f);
        }
        WaitFor(() => FindButton("Log out") != null);
    }

    protected void FailHttpOnce(string a_Action) => Servers.Http.Faults.Set(a_Action, new() { HttpStatus = 500, Times = 1 });
}
