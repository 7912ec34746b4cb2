using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>The friend whom every player has from the start, with an island to visit.</summary>
/// <param name="MaskedId">The id by which the game knows the friend.</param>
/// <param name="ScreenName">Full name and user name, joined by "_".</param>
/// <param name="Island">The friend's save, as the game uploads one.</param>
public sealed record DefaultFriend(string MaskedId, string ScreenName, byte[] Island)
{
    const string ITEM = "default-friend";

    /// <summary>Makes the friend known, and takes over an island that has changed since the last start.</summary>
    internal void MoveIn(GameDatabase a_Database)
    {
        a_Database.Execute(
            """
            insert into Users (Id, MaskedId, PasswordSalt, PasswordHash, ScreenName, Created, LastLogin) values (@MaskedId, @MaskedId, x'', x'', @ScreenName, @Now, @Now)
                on conflict do update set ScreenName = @ScreenName;
            insert into Extensions values (@MaskedId, 'USER', 'GameSave', @ITEM) on conflict do nothing;
            insert into Items (Id, Owner, Title, Description, ContentType, VideoUrl, Visibility, Filter, Created, Updated) values (@ITEM, @MaskedId, 'Title', '', '', '', @PUBLIC, 0, @Now, @Now)
                on conflict do nothing
            """,
            new
            {
                MaskedId,
                ScreenName,
                ITEM,
                Visibility.PUBLIC,
                Now = GameOperations.Text(ServerClock.UtcNow),
            }
        );
        byte[]? kept = a_Database.One<byte[]>(
            "select Content from Files where ItemId = @ITEM and Name = @Name",
            new { ITEM, Name = GameContentFiles.CONTENT }
        );
        if (kept == null || !kept.AsSpan().SequenceEqual(Island))
            GameContentFiles.Keep(a_Database, ITEM, (GameContentFiles.CONTENT, Island));
    }

    /// <summary>Whoever asks the friend for help with a building gets it: the record comes back with its last byte, "help provided", set.</summary>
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
