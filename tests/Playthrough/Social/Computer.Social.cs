namespace Pobbles.Playthrough;

// Several children on one computer, and their friends screens.
public abstract partial class Computer
{
    /// <summary>Logs the current child out and takes another registered child to its island.</summary>
    protected void SwitchTo(string a_Name)
    {
        LogoutButton.LogOut();
        Until(() => IsAtMainMenu);
        SignIn(a_Name);
        Until(() => IsOnIsland);
    }

    protected static T[] Rows<T>()
        where T : Component => [.. Scenes.FindAll<T>()];

    /// <summary>Waits for the row of this player in the list on the screen, and taps one of its buttons.</summary>
    protected void PressInRow(string a_Player, string a_Button)
    {
        Control? Find() =>
            Rows<PlayerRow>()
                .Where(a_Row => a_Row.PlayerName == a_Player)
                .SelectMany(a_Row => a_Row.Owner.AllBelow<Control>())
                .FirstOrDefault(a_Control => a_Control.Owner.Name == a_Button && IsReachable(a_Control));

        WaitFor(() => Find() != null, a_What: $"'{a_Button}' in the row of {a_Player}");
        FrameLoop.Run(.5f);
        Press(Find()!);
    }

    protected void SearchForFriend(string a_Name)
    {
        Press("Friends");
        Type("FindFriendsSearchInputField", a_Name);
        Press("Search");
    }

    protected void VisitFriend(string a_Name)
    {
        Press("Friends");
        Press("My friends");
        PressInRow(a_Name, "VisitFriendButton");
        WaitFor(() => !ServerSaveDataManager.IsInLocalPlayerInstance && InputWorks);
    }

    protected void ReturnHome()
    {
        Press("GoHome");
        Until(() => ServerSaveDataManager.IsInLocalPlayerInstance && IsOnIsland);
    }

    protected void OpenInbox(string a_Tab)
    {
        Press("Menu");
        Press("Inbox");
        Press(a_Tab);
    }

    /// <summary>Closes the only open popup with its close button.</summary>
    protected void CloseLastPopup()
    {
        Press("PanelClose");
        WaitFor(() => IsOnIsland);
    }
}
