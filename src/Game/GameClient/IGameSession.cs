namespace Pobbles.Game;

/// <summary>What the game-server client and the save ask of the session in which they work.</summary>
public interface IGameSession
{
    /// <summary>The learning-platform user name of the player, whose island it is.</summary>
    string UserName { get; }

    /// <summary>The content id of the player's save on the game server; none before the login has found it.</summary>
    string? MyGameSaveGCID { get; }

    bool IsStartingTutorialCompleted { get; }

    /// <summary>Play time is counted in blocks of hours, on the server's clock.</summary>
    DateTime GetDateTimeForStartOfThisPlaySessionBlock();

    void ShowInternetConnectionLostNotification();
    void ShowUserLoggedInOnOtherDeviceNotification();

    /// <summary>Tells why the game cannot go on with this save, and logs out when the player has read it.</summary>
    void ShowSaveNoticeAndLogOut(string a_Title, string a_Text);
}
