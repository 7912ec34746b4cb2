using Dapper;
using Microsoft.Data.Sqlite;
using SQLitePCL;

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
            if (Explain(error) is { } explained)
                throw explained;
            throw;
        }
    }

    /// <summary>Null for an error that is not the fault of the disk.</summary>
    StorageException? Explain(Exception a_Error)
    {
        if (a_Error is not SqliteException { SqliteErrorCode: int code })
            return null;
        if (IsDiskFull(code))
            return new DiskFullException(a_Error);
        if (code is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB)
            return Damaged(a_Error);
        string? reason = code switch
        {
            raw.SQLITE_READONLY or raw.SQLITE_PERM or raw.SQLITE_CANTOPEN => StorageException.FORBIDDEN,
            raw.SQLITE_BUSY or raw.SQLITE_IOERR => "Pobbles cannot reach its saved games at the moment. "
                + "Please close other programs. If that does not help, restart the computer.",
            _ => null,
        };
        return reason == null ? null : new(reason, a_Error);
    }

    /// <summary>For a file whose content cannot be used.</summary>
    public StorageException Damaged(Exception a_Cause) =>
        new(
            $"The file {m_Connection.DataSource} is damaged. "
                + "If you have a copy of the folder with the saved games, please put it back. "
                + "If not, give the folder another name, and Pobbles begins with a new island.",
            a_Cause
        );

    /// <summary>Depending on the file that cannot grow, SQLite reports a full disk or only an I/O error.</summary>
    bool IsDiskFull(int a_Code)
    {
        const int MIN_FREE_BYTES = 1 << 20;
        if (a_Code != raw.SQLITE_IOERR)
            return a_Code == raw.SQLITE_FULL;
        string folder = Path.GetDirectoryName(Path.GetFullPath(m_Connection.DataSource))!;
        // Not ready if the disk has been unplugged.
        return new DriveInfo(folder) is { IsReady: true, AvailableFreeSpace: < MIN_FREE_BYTES };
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
            catch (SqliteException error) when (Explain(error) is { } explained)
            {
                throw explained;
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

/// <summary>The saved games cannot be read or written. The message tells a family why, and what to do.</summary>
class StorageException(string a_Message, Exception a_Cause) : IOException(a_Message, a_Cause)
{
    public const string FORBIDDEN =
        "Pobbles is not allowed to change its saved games. Please allow your user account to write to their folder.";
}

/// <summary>Thrown when there is no room on the disk. The stored data is unchanged.</summary>
sealed class DiskFullException(Exception a_Cause)
    : StorageException("The disk of this computer is full. Pobbles needs some room on it to save.", a_Cause);
