using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>The friend that every player has from the start, with an island to visit.</summary>
/// <param name="MaskedId">The friend's public user id.</param>
/// <param name="ScreenName">Full name and user name, joined by "_".</param>
/// <param name="Island">The friend's save, in the format that the game uploads.</param>
/// <param name="Level">The sum of the friend's levels in all eras, as shown in friends lists.</param>
public sealed record DefaultFriend(string MaskedId, string ScreenName, byte[] Island, int Level = 1)
{
    const string ITEM = "default-friend";

    /// <summary>
    /// Creates the friend's account if it is missing, and stores the island if it has changed since the last start.
    /// </summary>
    internal void AddToDatabase(GameDatabase a_Database)
    {
        a_Database.Execute(
            """
            insert into Users (Id, MaskedId, PasswordSalt, PasswordHash, ScreenName, Created, LastLogin) values (@MaskedId, @MaskedId, x'', x'', @ScreenName, @Now, @Now)
                on conflict do update set ScreenName = @ScreenName;
            insert into Extensions values (@MaskedId, 'USER', 'GameSave', @ITEM) on conflict do nothing;
            insert or replace into Extensions values (@MaskedId, 'USER', 'PlayerLevel', cast(@Level as text));
            insert into Items (Id, Owner, Title, Description, ContentType, VideoUrl, Visibility, Filter, Created, Updated) values (@ITEM, @MaskedId, 'Title', '', '', '', @PUBLIC, 0, @Now, @Now)
                on conflict do nothing
            """,
            new
            {
                MaskedId,
                ScreenName,
                Level,
                ITEM,
                Visibility.PUBLIC,
                Now = GameOperations.Text(ServerClock.UtcNow),
            }
        );
        byte[]? stored = a_Database.One<byte[]>(
            "select Content from Files where ItemId = @ITEM and Name = @Name",
            new { ITEM, Name = GameContentFiles.CONTENT }
        );
        if (stored == null || !stored.AsSpan().SequenceEqual(Island))
            GameContentFiles.Store(a_Database, ITEM, (GameContentFiles.CONTENT, Island));
    }

    /// <summary>Grants a request for help with a building at once, by setting the record's last byte ("help provided").</summary>
    internal void Help(GameSubmitData a_Game)
    {
        if (a_Game.action != GameSubmitData.GameSubmitAction.CREATE || a_Game.gameData is not { Length: > 0 } data)
            return;
        if (!a_Game.players.Exists(a_Player => a_Player.userName == MaskedId && a_Player.active))
            return;
        data[^1] = 1;
        foreach (GamePlayer player in a_Game.players)
            player.active = !player.active;
    }
}
