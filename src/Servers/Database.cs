using Dapper;
using Microsoft.Data.Sqlite;

namespace Pobbles.Servers;

/// <summary>A server's SQLite database, with durable commits. Operations run one at a time.</summary>
abstract class Database : IDisposable
{
    readonly SqliteConnection m_Connection;
    SqliteTransaction? m_Transaction;

    protected Database(string a_File, string a_Tables)
    {
        m_Connection = new(new SqliteConnectionStringBuilder { DataSource = a_File, Pooling = false }.ToString());
        m_Connection.Open();
        m_Connection.Execute("pragma journal_mode = wal; pragma synchronous = full;" + a_Tables);
    }

    /// <summary>Runs an operation in a transaction, which is rolled back if it throws.</summary>
    public T Run<T>(Func<T> a_Operation)
    {
        lock (m_Connection)
        {
            using (m_Transaction = m_Connection.BeginTransaction(deferred: true))
            {
                T? result = a_Operation();
                m_Transaction.Commit();
                return result;
            }
        }
    }

    public IEnumerable<T> Query<T>(string a_Sql, object? a_Values = null) =>
        m_Connection.Query<T>(a_Sql, a_Values, m_Transaction);

    public T? One<T>(string a_Sql, object? a_Values = null) =>
        m_Connection.QueryFirstOrDefault<T>(a_Sql, a_Values, m_Transaction);

    public int Execute(string a_Sql, object? a_Values = null) => m_Connection.Execute(a_Sql, a_Values, m_Transaction);

    public void Dispose()
    {
        lock (m_Connection)
            m_Connection.Dispose();
    }
}
