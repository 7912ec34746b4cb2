/*
 * Creates, reads and answers the records through which two players share a build. A fetched record
 * is closed if it has expired, otherwise it becomes a notification whose response runs one of the
 * two Process methods, or goes straight to the asker's handler if help was refused. NewRecord
 * builds each outgoing record, and QueueReply ties an answer to the record it replies to. The
 * handlers depend on FindPlayers, which yields nobody while social features are off, so they then
 * change and send nothing.
 */
using Pobbles.GameNet;
using static Pobbles.GameNet.GamePlayer;
using static Pobbles.GameNet.GameSubmitData;

namespace Pobbles.Game;

// The game records of a collaborative build. The asker (the referee) creates one, the friend updates it with an answer, and the
// asker finishes it. The player whose turn it is has the active flag.
public sealed partial class BuildingManager
{
    const string UNKNOWN_FRIEND_NAME = "Your Friend";

    /// <summary>
    /// Worked out again at each read, so a request, an answer and a normal closing each carry a
    /// full new period counted from the moment they are built.
    /// </summary>
    static DateTime NewExpiry =>
        ServerManager.GetEstimatedServerTimeNow().AddMinutes(Constants.COLLABORATION_REQUEST_COOLDOWN_MINUTES);

    /// <summary>Null if social features are off or the building's next level cannot be asked for.</summary>
    public GameSubmitData? GenerateGameSubmitDataForCollaborativeBuildRequest(
        GameEntity_Building a_Building,
        SingleFriendData a_Friend
    )
    {
        if (!IsSocialAllowed("creation of a Collaborative Building Event GameSubmitData"))
            return null;
        GamePlayer me = new() { userName = GameManager.Instance!.MyMaskedUserID, role = PlayerRole.REFEREE };
        GamePlayer friend = new() { userName = a_Friend.UserID, role = PlayerRole.PLAYER };
        // The friend has the first turn: the record starts with the friend active and the asker
        // inactive.
        GameSubmitData request = NewRecord(me, friend, true, GameSubmitAction.CREATE);
        // Help is asked for the level after the current one, so a building at level 2 asks for
        // level 3.
        int level = a_Building.UpgradeComponent.CurrentLevel + 1;
        return request.SetCollaborativeBuildingData(NewExpiry, new(a_Building.EntityUniqueID, level, false)) ? request : null;
    }

    /// <summary>Handles a fetched record. Returns false if it cannot be processed.</summary>
    public bool GenerateGameNotificationForCollaborativeBuildEventFromGameDetail(GameDetail a_Record)
    {
        // The pattern matches only if both players are found, so it also stops here when social
        // features are off.
        if (FindPlayers(a_Record) is not (GamePlayer me, GamePlayer other))
            return false;
        // The record is valid but waits for the other player, so it counts as handled and nothing
        // is shown.
        if (!me.active)
            return true;
        // Tested before the payload is read, so an expired record can be closed even if its data
        // cannot be understood. Whichever player has the turn closes it, and a record that expires
        // exactly now counts as expired.
        if (a_Record.GetGameExpireDate() <= ServerManager.GetEstimatedServerTimeNow())
        {
            // Passing false leaves neither player active. The data goes back as it came, which
            // also keeps its old expiry.
            GameSubmitData closing = NewRecord(me, other, false, GameSubmitAction.FINISH);
            closing.gameData = a_Record.data;
            QueueReply(a_Record, closing);
            return true;
        }
        // Fails if the data cannot be read, the building type is unknown or the level has no
        // upgrade data, since the message needs the building's name. No reply is sent in that
        // case.
        if (a_Record.GetDeserialisedData() is not { } payload || BuildingNameOf(payload) is not { } name)
            return false;
        if (me.role == PlayerRole.PLAYER)
        {
            Notify(
                $"My Pobbles need your help to build {name.WithArticle()}!",
                RemoteUserCollaborativeBuildEvent_ProcessLocalUserResponse,
                true
            );
        }
        else if (me.role == PlayerRole.REFEREE && payload.m_HelpProvided)
        {
            Notify(
                $"I've sent someone to help you build the {name}!",
                LocalUserCollaborativeBuildEvent_ProcessRemoteUserResponse,
                false
            );
        }
        else if (me.role == PlayerRole.REFEREE)
        {
            // A refusal is not announced. The handler adds no helper because m_HelpProvided is
            // false, but it still finishes the record.
            LocalUserCollaborativeBuildEvent_ProcessRemoteUserResponse(a_Record, false);
        }
        return true;

        void Notify(string a_Message, Action<GameDetail, bool> a_OnResponse, bool a_CanIgnore) =>
            UIPopup_GameNotifications.Instance!.NotificationsList_QueueNotification(
                a_Record,
                other.userName!,
                a_Message,
                a_OnResponse,
                a_CanIgnore,
                UNKNOWN_FRIEND_NAME
            );
    }

    /// <summary>Queues this player's answer to a friend's request for help.</summary>
    public void RemoteUserCollaborativeBuildEvent_ProcessLocalUserResponse(GameDetail a_Record, bool a_Accepted)
    {
        // The players are looked up again because the answer comes some time after the
        // notification was queued, and social features may have been turned off since.
        if (FindPlayers(a_Record) is not (GamePlayer me, GamePlayer other) || a_Record.GetDeserialisedData() is not { } payload)
            return;
        // A refusal is sent too, with m_HelpProvided false. Without it the asker would not get the
        // turn and could not finish the record before it expires.
        GameSubmitData answer = NewRecord(me, other, true, GameSubmitAction.UPDATE);
        if (!answer.SetCollaborativeBuildingData(NewExpiry, payload with { m_HelpProvided = a_Accepted }))
            return;
        QueueReply(a_Record, answer);
        // Reached only after the answer has been queued, so a refusal or an answer that could not
        // be built earns no badge progress.
        if (a_Accepted)
            BadgesManager.LocalPlayerInstance!.AddProgressForBadge(BadgesManager.BADGE_ID_HELP_FRIENDS, 1);
    }

    /// <summary>Takes a friend's answer: lists the friend as a helper if the record says so, and finishes the record.</summary>
    public void LocalUserCollaborativeBuildEvent_ProcessRemoteUserResponse(GameDetail a_Record, bool a_Accepted)
    {
        if (FindPlayers(a_Record) is not (GamePlayer me, GamePlayer other) || a_Record.GetDeserialisedData() is not { } payload)
            return;
        // The friend's decision is read from the record, not from a_Accepted. The turn is checked
        // as well, so a record that is not waiting for this player adds no helper.
        if (me.active && payload.m_HelpProvided)
        {
            AddCollaborationHelper(payload.m_BuildingID, other.userName!);
            // The save is requested before the closing record is queued. The other way round, the
            // record could be finished while the helper was not yet stored.
            ServerSaveDataManager.LocalPlayerInstance!.SaveWithoutDelay();
        }
        GameSubmitData closing = NewRecord(me, other, true, GameSubmitAction.FINISH);
        if (closing.SetCollaborativeBuildingData(NewExpiry, payload))
            QueueReply(a_Record, closing);
        // Runs whether or not help was given. The building may no longer exist, hence the null
        // check.
        GetBuilding(payload.m_BuildingID)?.CheckForDisplayBubbleIcons();
    }

    /// <summary>
    /// Logs only when the action is refused; the caller chooses what to return in that case.
    /// </summary>
    bool IsSocialAllowed(string a_Action)
    {
        if (!SocialAccess.IsAllowed)
            Log.Info($"[{Owner.Name}] Skipping {a_Action} as this user has social controls disabled.");
        return SocialAccess.IsAllowed;
    }

    /// <summary>Null for a player who is not in the record. Both are null if social features are off.</summary>
    (GamePlayer? Me, GamePlayer? Other) FindPlayers(GameDetail a_Record)
    {
        if (!IsSocialAllowed("processing of a Collaborative Building Event request"))
            return (null, null);
        string myID = GameManager.Instance!.MyMaskedUserID;
        return (
            a_Record.players.Find(a_Player => a_Player.userName == myID),
            a_Record.players.FindLast(a_Player => a_Player.userName != myID)
        );
    }

    static string? BuildingNameOf(GameDetailData_CollaborativeBuilding a_Payload)
    {
        // The type is the part of the building id before the first colon, so "hut:12" looks up
        // "hut". An id without a colon is used whole.
        DBData_Building? type = BuildingsDatabase.Instance!.GetData(a_Payload.m_BuildingID.Split(':')[0]);
        return type?.GetUpgradeData(a_Payload.m_UpgradeLevel)?.m_BuildingName;
    }

    /// <summary>
    /// The local player is inactive in each record sent from here, so sending hands over the turn,
    /// or ends all turns if a_IsOthersTurn is false.
    /// </summary>
    static GameSubmitData NewRecord(GamePlayer a_Me, GamePlayer a_Other, bool a_IsOthersTurn, GameSubmitAction a_Action) =>
        ServerManager.GetGameSubmitData([], [WithTurn(a_Me, false), WithTurn(a_Other, a_IsOthersTurn)], a_Action, false, false);

    /// <summary>
    /// Makes a new player instead of changing the flag in place, because the players passed in may
    /// belong to a received record.
    /// </summary>
    static GamePlayer WithTurn(GamePlayer a_Player, bool a_Active) =>
        new()
        {
            userName = a_Player.userName,
            role = a_Player.role,
            active = a_Active,
        };

    /// <summary>
    /// The id and version come from the received record, so the reply refers to that record in the
    /// state in which it was read.
    /// </summary>
    static void QueueReply(GameDetail a_Received, GameSubmitData a_Reply)
    {
        a_Reply.gameId = a_Received.gameId!;
        a_Reply.version = a_Received.version;
        MessagingManager.Instance!.QueueGameSubmitData(a_Reply);
    }
}
