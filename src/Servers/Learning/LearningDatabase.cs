/*
 * Defines the SQLite schema as a list of scripts, one for each version, which the base class
 * receives in order. The order matters, because later scripts alter tables that the first one
 * creates. LearningRecords inserts into Statements, Answers and Lessons without naming columns, so
 * a new column there also needs a value in those inserts, in the same position. It also reads
 * these tables by rowid as the order of arrival, so they must keep their implicit rowid. The
 * primary keys of Answers and Choices carry the "on conflict" and "insert or ignore" logic of the
 * code that writes them.
 */
namespace Pobbles.Servers;

/// <summary>The learning server's tables: accounts, learning records, rewards, messages and battles.</summary>
sealed class LearningDatabase(string a_File) : Database(a_File, [VERSION_1, VERSION_2, VERSION_3, VERSION_4])
{
    // "if not exists": files from before schema versions were recorded have version 0 but hold these tables.
    const string VERSION_1 = """
        create table if not exists Accounts (
            Id text primary key, UserName text not null unique collate nocase, Type integer not null, Email text not null default '',
            PasswordSalt blob not null, PasswordHash blob not null, Administrator integer not null default 0, ParentId text,
            FirstName text not null default '', LastName text not null default '', Gender text not null default '', Birthday text not null default '',
            Country text not null default '', Avatar text not null default '', School text not null default '', Category text not null default 'normal',
            Grade text not null default '', GradeChangesLeft integer not null default 3,
            TimeLimit integer not null default 0, Social integer not null default 1, Gameplay integer not null default 1,
            Practice integer not null default 1, Lock integer not null default 0,
            Credit integer not null default 50, CreditToken text not null default '', Created text not null);
        create index if not exists AccountsOfParent on Accounts (ParentId);
        create table if not exists Sessions (TokenHash blob primary key, AccountId text not null, Created text not null);
        create table if not exists Grades (AccountId text not null, Grade text not null, primary key (AccountId, Grade));
        create table if not exists Statements (Id text primary key, AccountId text not null, At text not null, Text text not null);
        create table if not exists Answers (
            AccountId text not null, Quiz text not null, Item text not null, Subtopic text not null, Correct integer not null, Seconds real not null,
            Given text not null, Blanks text not null, At text not null, primary key (AccountId, Quiz, Item));
        create table if not exists Lessons (AccountId text not null, Subtopic text not null, Seconds real not null, At text not null);
        create index if not exists LessonsOfAccount on Lessons (AccountId);
        create table if not exists Choices (
            AccountId text not null, Subtopic text not null, Active integer not null default 1, Reassess integer not null default 0, primary key (AccountId, Subtopic));
        create table if not exists Awards (AccountId text not null, Reason text not null, Credit integer not null, At text not null);
        create table if not exists Points (AccountId text not null, Reason text not null, Points integer not null, At text not null, primary key (AccountId, Reason));
        create table if not exists Gifts (
            Id text primary key, AccountId text not null, Reason text not null, Title text not null, Message text not null, Items text not null,
            Claimed integer not null default 0, Created text not null, unique (AccountId, Reason));
        create table if not exists Messages (
            Id text primary key, AccountId text not null, Reason text not null, Title text not null, Content text not null, Type text not null,
            Read integer not null default 0, Created text not null, unique (AccountId, Reason));
        create table if not exists Battles (
            AccountId text not null, Code text not null, Score integer not null, Enemies integer not null, Buildings integer not null, Towers integer not null,
            At text not null, primary key (AccountId, Code));
        """;

    const string VERSION_2 = "alter table Answers add Position integer not null default 0";

    /// <summary>
    /// SQLite has no "if not exists" for adding a column, so this script fails if it runs twice on
    /// the same file. The default is required too, since a "not null" column cannot be added
    /// without one. Existing accounts start with 0 and keep their Credit.
    /// </summary>
    const string VERSION_3 = "alter table Accounts add CreditSpent integer not null default 0";

    // Each grade has a leaderboard of its own, and points stay in the grade in which they were earned.
    const string VERSION_4 = """
        alter table Points add Grade text not null default '';
        update Points set Grade = coalesce((select Accounts.Grade from Accounts where Id = AccountId), '');
        """;
}
