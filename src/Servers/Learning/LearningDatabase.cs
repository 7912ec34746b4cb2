namespace Pobbles.Servers;

/// <summary>Everything that the learning server knows.</summary>
sealed class LearningDatabase(string a_File) : Database(a_File, TABLES)
{
    const string TABLES = """
        create table if not exists Accounts (
            Id text primary key, UserName text not null unique collate nocase, Type integer not null, Email text not null default '',
            PasswordSalt blob not null, PasswordHash blob not null, Administrator integer not null default 0, ParentId text,
            FirstName text not null default '', LastName text not null default '', Gender text not null default '', Birthday text not null default '',
            Country text not null default '', Avatar text not null default '', School text not null default '', Category text not null default 'normal',
            Grade text not null default '', GradeChangesLeft integer not null default 3,
            TimeLimit integer not null default 0, Social integer not null default 1, Gameplay integer not null default 1,
            Practice integer not null default 0, Lock integer not null default 0,
            Credit integer not null default 0, Created text not null);
        create index if not exists AccountsOfParent on Accounts (ParentId);
        create table if not exists Sessions (TokenHash blob primary key, AccountId text not null, Created text not null);
        create table if not exists Grades (AccountId text not null, Grade text not null, primary key (AccountId, Grade));
        """;
}
