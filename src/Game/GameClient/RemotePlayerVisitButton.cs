namespace Pobbles.Game;

/// <summary>Goes to another player's island, or home when it has no target. Every failure ends at home.</summary>
public sealed class RemotePlayerVisitButton : Component
{
    string m_RemotePlayerGCID = "";

    [Authored]
    string m_RemotePlayerUserName = "";

    /// <summary>
    /// Sets whose island the button goes to: the content id of the save and the learning-platform user name. Without the id,
    /// the player is looked for by name.
    /// </summary>
    public void SetRemotePlayerGCIDHack(string a_GameContentID, string a_ScolaUserName) =>
        (m_RemotePlayerGCID, m_RemotePlayerUserName) = (a_GameContentID, a_ScolaUserName);

    public void OnEvent_Click()
    {
        if (ServerManager.Session is not { } session)
            return;
        if (ServerSaveDataManager.IsInLocalPlayerInstance)
            ServerSaveDataManager.LocalPlayerInstance?.SaveImmediately(false);
        if (
            m_RemotePlayerGCID == ""
            && m_RemotePlayerUserName == ""
            && ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.parent
        )
        {
            // Parents have no island of their own to go home to.
            session.RestartGame();
            return;
        }
        session.DisableInput = true;
        // The button may be gone with its screen by the time the overlay covers everything.
        (string item, string user) = (m_RemotePlayerGCID, m_RemotePlayerUserName);
        TransitionOverlay.Instance?.FadeIn(() => Go(session, item, user), false);
    }

    static void Go(IGameSession a_Session, string a_Item, string a_User)
    {
        if (RemotePlayerDataManager.Instance is not { } data)
            return;
        if (a_Item != "")
            Visit(a_Item);
        else if (a_User != "")
            RemotePlayerDataManager.FindGameContentID(a_User, Visit);
        else
            GoHome(a_Session, data);

        void Visit(string a_Found)
        {
            if (a_Found == "")
            {
                GoHome(a_Session, data);
            }
            else
            {
                data.AsyncLoadGameContentForGCID(
                    a_User,
                    a_Found,
                    () =>
                    {
                        if (!data.LoadGameBytesIntoRemotePlayerSSDM() || !a_Session.LoadIntoCurrentPlayersEra())
                            GoHome(a_Session, data);
                    }
                );
            }
        }
    }

    static void GoHome(IGameSession a_Session, RemotePlayerDataManager a_Data)
    {
        ServerSaveDataManager.ClearRemotePlayerInstance();
        a_Data.ClearData();
        if (a_Session.LoadIntoCurrentPlayersEra())
            return;
        TransitionOverlay.Instance?.FadeOut(() => a_Session.DisableInput = false);
    }
}
