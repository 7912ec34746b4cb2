using System.Buffers.Binary;
using System.Security.Cryptography;
using Pobbles.GameNet;
using static Pobbles.GameNet.GameDetail;
using static Pobbles.GameNet.GameSubmitData;

namespace Pobbles.Servers;

// The small records that players exchange, such as requests for help with a building. A record's data starts with a header that
// holds the expiry; the rest says what the record is about.
sealed partial class GameOperations
{
    const int EXPIRY_INDEX = 3,
        PAYLOAD_INDEX = 11;

    /// <summary>
    /// Added to the twelve hours for which the game asks. Children who share a computer often play a day or more apart, and would
    /// never see each other's requests and answers.
    /// </summary>
    const int EXTRA_DAYS = 7;

    /// <summary>Only a record's own players may change it, and only the version that they have seen.</summary>
    GameSubmitResp SaveGames(string a_MaskedId, GameSubmitReq a_Request)
    {
        GameSubmitResp response = new();
        foreach (GameSubmitData game in a_Request.games)
        {
            bool isNew = game.action == GameSubmitAction.CREATE;
            string id = isNew ? IdOf(game) : game.gameId;
            if (!isNew && !IsPlayerOfGame(a_MaskedId, id))
                continue;
            // A player whose game was closed before the response arrived sends the records again. They are out of date by then.
            if (VersionOf(id) == game.version)
            {
                if (isNew)
                    CloseEarlierRequest(a_MaskedId, game);
                m_Friend.Help(game);
                SaveGame(id, game);
            }
            response.games.Add(new() { gameId = id, version = VersionOf(id) });
        }
        return response;
    }

    /// <summary>The id depends only on the contents, so a new record that arrives twice is recognised.</summary>
    static string IdOf(GameSubmitData a_New) =>
        Convert.ToHexStringLower(SHA256.HashData(new ProtoBufSerializer().Serialize(a_New)).AsSpan(0, 16));

    /// <summary>0 if there is no such record.</summary>
    int VersionOf(string a_Id) => m_Database.One<int>("select Version from Games where Id = @a_Id", new { a_Id });

    /// <summary>A player who asks a friend for the same thing again replaces the request that the friend has not answered.</summary>
    void CloseEarlierRequest(string a_MaskedId, GameSubmitData a_New)
    {
        GamePlayer? friend = a_New.players.Find(a_Player => a_Player.active);
        if (friend == null || a_New.gameData is not { Length: > PAYLOAD_INDEX } data)
            return;
        m_Database.Execute(
            """
            update Games set State = @COMPLETE where State = @ACTIVE and substr(Data, @PayloadStart) = @Payload
                and Id in (select GameId from GamePlayers where UserName = @a_MaskedId)
                and Id in (select GameId from GamePlayers where UserName = @userName and Role = @role and Active)
            """,
            new
            {
                a_MaskedId,
                friend.userName,
                friend.role,
                PayloadStart = PAYLOAD_INDEX + 1,
                Payload = data[PAYLOAD_INDEX..],
                GameState.ACTIVE,
                GameState.COMPLETE,
            }
        );
    }

    void SaveGame(string a_Id, GameSubmitData a_Game)
    {
        m_Database.Execute(
            """
            insert into Games values (@a_Id, 1, @State, @Data, @Now) on conflict do update set Version = Version + 1, State = @State, Data = @Data, Updated = @Now;
            delete from GamePlayers where GameId = @a_Id
            """,
            new
            {
                a_Id,
                State = a_Game.action is GameSubmitAction.CREATE or GameSubmitAction.UPDATE
                    ? GameState.ACTIVE
                    : GameState.COMPLETE,
                Data = Prolong(a_Game.gameData ?? []),
                Now = Text(ServerClock.UtcNow),
            }
        );
        foreach (GamePlayer player in a_Game.players)
        {
            m_Database.Execute(
                "insert or replace into GamePlayers values (@a_Id, @userName, @role, @active, @alert)",
                new
                {
                    a_Id,
                    player.userName,
                    player.role,
                    player.active,
                    player.alert,
                }
            );
        }
    }

    /// <summary>Moves the expiry, a date in the binary form of .NET. Data without a header is returned unchanged.</summary>
    static byte[] Prolong(byte[] a_Data)
    {
        if (a_Data.Length < PAYLOAD_INDEX)
            return a_Data;
        byte[] prolonged = [.. a_Data];
        Span<byte> expiry = prolonged.AsSpan(EXPIRY_INDEX);
        BinaryPrimitives.WriteInt64LittleEndian(
            expiry,
            BinaryPrimitives.ReadInt64LittleEndian(expiry) + EXTRA_DAYS * TimeSpan.TicksPerDay
        );
        return prolonged;
    }

    bool IsPlayerOfGame(string a_MaskedId, string a_Id) =>
        m_Database.One<int>(
            "select count(*) from GamePlayers where GameId = @a_Id and UserName = @a_MaskedId",
            new { a_Id, a_MaskedId }
        ) > 0;

    GameListResp ListGames(string a_MaskedId, GameListReq.GameListStatus a_Status)
    {
        GameListResp response = new() { timestamp = Text(ServerClock.UtcNow) };
        response.games.AddRange(
            GamesOf(
                a_MaskedId,
                "State = @a_Status or @a_Status = @ALL",
                new
                {
                    a_MaskedId,
                    a_Status,
                    GameListReq.GameListStatus.ALL,
                }
            )
        );
        return response;
    }

    GameUpdateResp GetGame(string a_MaskedId, string? a_Id) =>
        new()
        {
            gameDetail =
                GamesOf(a_MaskedId, "Id = @a_Id", new { a_MaskedId, a_Id }).FirstOrDefault()
                ?? throw new Refusal(GameErrors.UNKNOWN, "You are in no such game."),
        };

    GameDetail[] GamesOf(string a_MaskedId, string a_Which, object a_Values)
    {
        GameDetail[] games =
        [
            .. m_Database.Query<GameDetail>(
                $"""
                select Id as gameId, Version, State, Data, Updated as lastUpdated from Games join GamePlayers on GameId = Id
                where UserName = @a_MaskedId and ({a_Which}) order by Games.rowid
                """,
                a_Values
            ),
        ];
        foreach (GameDetail game in games)
        {
            game.players.AddRange(
                m_Database.Query<GamePlayer>(
                    "select UserName, Role, Active, Alert from GamePlayers where GameId = @gameId order by rowid",
                    new { game.gameId }
                )
            );
        }
        return games;
    }
}
