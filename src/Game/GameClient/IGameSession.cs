namespace Pobbles.Game;

/// <summary>What the game-server client, the save manager and island visits need from the session.</summary>
public interface IGameSession
{
    /// <summary>Content ID of the player's save on the game server. Null until the login has found it.</summary>
    string? MyGameSaveGCID { get; }

    bool IsStartingTutorialCompleted { get; }

    /// <summary>Start of the current half of the day in which play time is counted, in server time.</summary>
    DateTime GetDateTimeForStartOfThisPlaySessionBlock();

    void ShowInternetConnectionLostNotification();
    void ShowUserLoggedInOnOtherDeviceNotification();

    /// <summary>Shows why the save cannot be used, and logs out when the player dismisses the message.</summary>
    void ShowSaveNoticeAndLogOut(string a_Title, string a_Text);

    /// <summary>
    /// Loads the latest era of the current player (the visited player during a visit), then fades out the transition overlay.
    /// Returns false if there is no scene to load.
    /// </summary>
    bool LoadIntoCurrentPlayersEra();

    /// <summary>Ends a parent's visit by a restart, because parents have no island to return to.</summary>
    void ReturnToParentsMenu();
}
