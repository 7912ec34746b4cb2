namespace Pobbles.Servers;

/// <summary>The game server's tables: users, island saves, friendships, shared records and leaderboards.</summary>
sealed class GameDatabase(string a_File) : Database(a_File, [VERSION_1, VERSION_2])
{
    // "if not exists": files from before schema versions were recorded have version 0 but hold these tables.
    const string VERSION_1 = """
        create table if not exists Users (
            Id text primary key, MaskedId text not null unique, PasswordSalt blob not null, PasswordHash blob not null,
            ScreenName text not null default '', Email text not null default '', Created text not null, LastLogin text not null);
        create table if not exists LatestLogins (MaskedId text primary key, ServerId text not null);
        create table if not exists Extensions (MaskedId text not null, Type text not null, Name text not null, Metadata text not null, primary key (MaskedId, Type, Name));
        create table if not exists Platforms (MaskedId text not null, Platform text not null, NativeId text not null collate nocase, Metadata text not null, primary key (MaskedId, Platform));
        create index if not exists PlatformsByNativeId on Platforms (Platform, NativeId);
        create table if not exists Items (
            Id text primary key, Owner text not null, Title text not null, Description text not null, ContentType text not null, VideoUrl text not null,
            Visibility integer not null, Filter integer not null, Created text not null, Updated text not null, BinaryVersion integer not null default 0);
        create table if not exists Files (ItemId text not null, Name text not null, Content blob not null, primary key (ItemId, Name));
        create table if not exists Ratings (ItemId text not null, MaskedId text not null, Rating integer not null, Comment text not null, primary key (ItemId, MaskedId));
        create table if not exists Flags (ItemId text not null, MaskedId text not null, Reason text not null, At text not null, primary key (ItemId, MaskedId));
        create table if not exists Friendships (UserName text not null, FriendName text not null, Status integer not null, Message text not null, primary key (UserName, FriendName));
        create table if not exists Games (Id text primary key, Version integer not null, State integer not null, Data blob not null, Updated text not null);
        create table if not exists GamePlayers (GameId text not null, UserName text not null, Role integer not null, Active integer not null, Alert integer not null, primary key (GameId, UserName));
        create table if not exists Scores (Board text not null, MaskedId text not null, Score integer not null, ScreenName text not null, Updated text not null, primary key (Board, MaskedId));
        create table if not exists GlobalScores (Board text primary key, Total integer not null);
        create table if not exists Keys (Name text primary key, Value blob not null);
        """;

    /// <summary>Marks an accepted request until the player who sent it has seen the answer.</summary>
    const string VERSION_2 = "alter table Friendships add column IsNews integer not null default 0";
}
