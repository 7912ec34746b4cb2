using Dapper;
using Microsoft.Data.Sqlite;

namespace Pobbles.Servers;

/// <summary>A server's SQLite database, with durable commits. Operations run one at a time.</summary>
abstract class Database : IDisposable
{
    readonly SqliteConnection m_Connection;
    SqliteTransaction? m_Transaction;

    /// <param name="a_File">Created if it does not exist.</param>
    /// <param name="a_Upgrades">
    /// The SQL scripts that lead from each schema version to the next, starting with an empty file. The version of a file is
    /// the number of scripts applied to it, so change the schema by appending a script, never by editing a released one.
    /// </param>
    /// <exception cref="InvalidDataException">A later release wrote the file. It is left unchanged.</exception>
    protected Database(string a_File, string[] a_Upgrades)
    {
        m_Connection = new(new SqliteConnectionStringBuilder { DataSource = a_File, Pooling = false }.ToString());
        try
        {
            m_Connection.Open();
            Upgrade(a_Upgrades);
            m_Connection.Execute("pragma journal_mode = wal; pragma synchronous = full;");
        }
        catch (Exception error)
        {
            m_Connection.Dispose();
            if (IsDiskFull(error))
                throw new DiskFullException();
            throw;
        }
    }

    /// <summary>Depending on the file that cannot grow, SQLite reports a full disk or only an I/O error.</summary>
    bool IsDiskFull(Exception a_Error)
    {
        const int MIN_FREE_BYTES = 1 << 20;
        if (a_Error is not SqliteException { SqliteErrorCode: int code })
            return false;
        if (code != SQLitePCL.raw.SQLITE_IOERR)
            return code == SQLitePCL.raw.SQLITE_FULL;
        string folder = Path.GetDirectoryName(Path.GetFullPath(m_Connection.DataSource))!;
        return new DriveInfo(folder).AvailableFreeSpace < MIN_FREE_BYTES;
    }

    /// <summary>Applies all missing scripts or none. The write lock keeps two starting games from both applying them.</summary>
    void Upgrade(string[] a_Upgrades)
    {
        using SqliteTransaction transaction = m_Connection.BeginTransaction(deferred: false);
        int version = m_Connection.ExecuteScalar<int>("pragma user_version", transaction: transaction);
        if (version > a_Upgrades.Length)
        {
            throw new InvalidDataException(
                $"{Path.GetFileName(m_Connection.DataSource)} was saved by a newer version of the game. Please update the game."
            );
        }
        if (version == a_Upgrades.Length)
            return;
        foreach (string script in a_Upgrades[version..])
            m_Connection.Execute(script, transaction: transaction);
        m_Connection.Execute($"pragma user_version = {a_Upgrades.Length}", transaction: transaction);
        transaction.Commit();
    }

    /// <summary>
    /// Runs an operation in a transaction, which is rolled back if it throws. It takes the write lock at once: SQLite can never
    /// grant that to a transaction that began by reading if another game with the same file has written since.
    /// </summary>
    public T Run<T>(Func<T> a_Operation)
    {
        lock (m_Connection)
        {
            try
            {
                using (m_Transaction = m_Connection.BeginTransaction(deferred: false))
                {
                    T? result = a_Operation();
                    m_Transaction.Commit();
                    return result;
                }
            }
            catch (SqliteException error) when (IsDiskFull(error))
            {
                throw new DiskFullException();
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

/// <summary>Thrown when there is no room on the disk. The stored data is unchanged.</summary>
sealed class DiskFullException() : IOException("The disk of this computer is full. Pobbles needs some room on it to save.");
