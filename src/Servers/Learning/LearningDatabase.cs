using Dapper;
using Microsoft.Data.Sqlite;

namespace Pobbles.Servers;

/// <summary>Everything that the learning server knows, in one file that survives a power cut. Operations run one after the other.</summary>
sealed class LearningDatabase : IDisposable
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

    readonly SqliteConnection m_Connection;
    SqliteTransaction? m_Transaction;

    public LearningDatabase(string a_File)
    {
        m_Connection = new(new SqliteConnectionStringBuilder { DataSource = a_File, Pooling = false }.ToString());
        m_Connection.Open();
        m_Connection.Execute("pragma journal_mode = wal; pragma synchronous = full;" + TABLES);
    }

    /// <summary>Runs one operation: all of its changes are kept, or none.</summary>
    public T Run<T>(Func<T> a_Operation)
    {
        lock (m_Connection)
        {
            using (m_Transaction = m_Connection.BeginTransaction(deferred: true))
            {
                var result = a_Operation();
                m_Transaction.Commit();
                return result;
            }
        }
    }

    public IEnumerable<T> Query<T>(string a_Sql, object? a_Values = null) => m_Connection.Query<T>(a_Sql, a_Values, m_Transaction);

    public T? One<T>(string a_Sql, object? a_Values = null) => m_Connection.QueryFirstOrDefault<T>(a_Sql, a_Values, m_Transaction);

    public int Execute(string a_Sql, object? a_Values = null) => m_Connection.Execute(a_Sql, a_Values, m_Transaction);

    public void Dispose()
    {
        lock (m_Connection)
            m_Connection.Dispose();
    }
}
