namespace Pobbles.Game;

/// <summary>Visits another player's island. Returns to the player's own island if it has no target or the visit fails.</summary>
public sealed class RemotePlayerVisitButton : Component
{
    string m_RemotePlayerGCID = "";

    [Authored]
    string m_RemotePlayerUserName = "";

    /// <summary>
    /// Sets the island to visit by the save's content ID and the learning-platform user name. If the ID is empty, it is looked
    /// up by name.
    /// </summary>
    public void SetRemotePlayerGCIDHack(string a_GameContentID, string a_ScolaUserName)
    {
        m_RemotePlayerGCID = a_GameContentID;
        m_RemotePlayerUserName = a_ScolaUserName;
    }

    public void OnEvent_Click()
    {
        if (ServerManager.Session is not { } session)
            return;
        ServerSaveDataManager? save = ServerSaveDataManager.LocalPlayerInstance;
        if (ServerSaveDataManager.IsInLocalPlayerInstance && save is { IsSavingDisabled: false })
            save.SaveImmediately(false);
        bool isGoingHome = m_RemotePlayerGCID == "" && m_RemotePlayerUserName == "";
        if (isGoingHome && ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.parent)
        {
            session.ReturnToParentsMenu();
            return;
        }
        if (isGoingHome && !ServerSaveDataManager.IsInLocalPlayerInstance)
            AnalyticsManager.Social_ReturnHome(RemotePlayerDataManager.Instance?.m_RemoteUserScolaUserName);
        if (SocialPopup.Instance is { } friends)
            friends.Close();
        if (TransitionOverlay.Instance is not { } overlay)
            return;
        InputLock input = new(overlay);
        input.Block(InputAreas.All);
        // Copy the fields, because the button may be destroyed before the fade ends.
        string item = m_RemotePlayerGCID;
        string user = m_RemotePlayerUserName;
        overlay.FadeIn(() => Go(session, item, user, input), false);
    }

    static void Go(IGameSession a_Session, string a_Item, string a_User, InputLock a_Input)
    {
        if (RemotePlayerDataManager.Instance is not { } data)
            return;
        if (a_Item != "")
            Visit(a_Item);
        else if (a_User != "")
            RemotePlayerDataManager.FindGameContentID(a_User, Visit);
        else
            GoHome(a_Session, data, a_Input);

        void Visit(string a_Found)
        {
            if (a_Found == "")
            {
                Fail();
            }
            else
            {
                data.AsyncLoadGameContentForGCID(
                    a_User,
                    a_Found,
                    () =>
                    {
                        if (!data.LoadGameBytesIntoRemotePlayerSSDM() || !a_Session.LoadIntoCurrentPlayersEra())
                            Fail();
                    }
                );
            }
        }

        void Fail()
        {
            if (ChildrenPopup.Instance is { Active: true } children)
                children.UnableToLoadChildsIsland(children.SelectedChild!);
            // The starting tutorial explains it itself.
            else if (a_Session.IsStartingTutorialCompleted)
                GameManager.Instance?.m_OnLoadedIntoWorldE += () => UIManager.Instance!.QueueOnStackEmptiedEvent(ExplainFailure);
            GoHome(a_Session, data, a_Input);
        }
    }

    static void ExplainFailure()
    {
        if (Interruption.Postpone(ExplainFailure))
            return;
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Visit Failed", "This island cannot be opened at the moment.", "Okay");
    }

    static void GoHome(IGameSession a_Session, RemotePlayerDataManager a_Data, InputLock a_Input)
    {
        ServerSaveDataManager.ClearRemotePlayerInstance();
        a_Data.ClearData();
        // A parent has no island, and is still in the parents' menu.
        if (ScolaServerManager.GetCurrentUser()?.userType != ScolaUserType.parent && a_Session.LoadIntoCurrentPlayersEra())
            return;
        TransitionOverlay.Instance?.FadeOut(a_Input.Release);
    }
}
