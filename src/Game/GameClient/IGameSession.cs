namespace Pobbles.Game;

/// <summary>What the game-server client, the save and visits ask of the session in which they work.</summary>
public interface IGameSession
{
    /// <summary>The content id of the player's save on the game server; none before the login has found it.</summary>
    string? MyGameSaveGCID { get; }

    bool IsStartingTutorialCompleted { get; }

    /// <summary>Play time is counted in blocks of hours, on the server's clock.</summary>
    DateTime GetDateTimeForStartOfThisPlaySessionBlock();

    void ShowInternetConnectionLostNotification();
    void ShowUserLoggedInOnOtherDeviceNotification();

    /// <summary>Tells why the game cannot go on with this save, and logs out when the player has read it.</summary>
    void ShowSaveNoticeAndLogOut(string a_Title, string a_Text);

    /// <summary>Neither the island nor the screens take input while it is set.</summary>
    bool DisableInput { set; }

    /// <summary>
    /// Loads the latest era of the current player, who is the visited one while there is a visited save, under the transition
    /// overlay, which it then takes away. False when there is no scene to load.
    /// </summary>
    bool LoadIntoCurrentPlayersEra();

    void RestartGame();
}
