/*
 * Opens small SQLite files through a Database subclass to check how upgrades, refusals and damage
 * are handled. The length of the list of upgrade statements acts as the release, so opening the
 * same path with a longer or shorter list plays a later or an older one. xUnit builds a new
 * instance for each test, which gives it a folder of its own that Dispose removes. The test about
 * claims instead spoils the database of a learning server and looks at its reply.
 */
using System.Net;
using System.Text.Json.Nodes;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Pobbles.Servers.Tests;

public sealed class SchemaTests : IDisposable
{
    const string FIRST = "create table Pets (Name text); insert into Pets values ('Rex')";
    const string SECOND = "alter table Pets add Age integer default 3";

    readonly DirectoryInfo m_Folder = Directory.CreateTempSubdirectory("schema");

    sealed class Pets(string a_File, string[] a_Upgrades) : Database(a_File, a_Upgrades);

    string FilePath => Path.Combine(m_Folder.FullName, "pets.db");

    Pets Open(params string[] a_Upgrades) => new(FilePath, a_Upgrades);

    [Fact]
    public void ALaterReleaseUpgradesAFileOnceAndAFailedUpgradeLeavesNoTrace()
    {
        Open(FIRST).Dispose();
        // SECOND runs before the drop fails. The next open must still bring the file to the second
        // release, and the one after it must run nothing again, since SQLite refuses to create the
        // same table or column twice.
        Assert.Throws<SqliteException>(() => Open(FIRST, SECOND, "drop table Missing"));
        Open(FIRST, SECOND).Dispose();
        using Pets pets = Open(FIRST, SECOND);
        Assert.Equal(["Rex3"], pets.Query<string>("select Name || Age from Pets"));
    }

    [Fact]
    public void AnOlderReleaseRefusesANewerFileAndLeavesItUnchanged()
    {
        Open(FIRST, SECOND).Dispose();
        byte[] before = File.ReadAllBytes(FilePath);
        Assert.Contains("newer version", Assert.Throws<InvalidDataException>(() => Open(FIRST)).Message);
        Assert.Equal(before, File.ReadAllBytes(FilePath));
    }

    [Fact]
    public void ADamagedFileIsNamedToTheFamilyAndLeftUnchanged()
    {
        File.WriteAllText(FilePath, new string('x', 9000));
        StorageException error = Assert.Throws<StorageException>(() => Open(FIRST));
        Assert.StartsWith($"The file {FilePath} is damaged.", error.Message);
        Assert.IsType<SqliteException>(error.InnerException);
        Assert.Equal(9000, new FileInfo(FilePath).Length);
    }

    /// <summary>The game does not read the reply to "claimed": it would pay the gift again at the next start.</summary>
    [Fact]
    public void AClaimThatADamagedFileCannotHoldIsNotReportedAsDone()
    {
        using LearningClient client = new();
        List<Exception> failures = [];
        client.Server.Failed += failures.Add;
        using (SqliteConnection file = new($"Data Source={client.Folder}/learning.db;Pooling=false"))
        {
            file.Open();
            // Points Gifts to a page that the small file does not have, so using the table fails.
            // The changed schema version makes a connection that is already open load the altered
            // schema.
            file.Execute("pragma writable_schema = on; update sqlite_master set rootpage = 99999 where name = 'Gifts'");
            file.Execute("pragma schema_version = 99999");
        }

        JsonNode reply = client.Rest("/user/gifts/1", ("_id", "1"), ("status", "true"));
        Assert.Equal(HttpStatusCode.InsufficientStorage, client.LastStatus);
        Assert.Contains("is damaged", reply["errors"]![0]!["message"]!.ToString());
        Assert.IsType<SqliteException>(Assert.Single(failures).InnerException);
    }

    [Fact]
    public void TwoGamesMayReadAndThenWriteAtTheSameTime()
    {
        using Pets one = Open(FIRST, SECOND);
        using Pets other = Open(FIRST, SECOND);
        using Barrier start = new(2);
        // The barrier starts both threads together, and the pause between reading and writing
        // widens the overlap. If Run let both read the same age, an increase would be lost: three
        // from each on top of 3 must give 9.
        void Grow(Pets a_Pets)
        {
            start.SignalAndWait();
            for (int year = 0; year < 3; year++)
            {
                a_Pets.Run(() =>
                {
                    int age = a_Pets.One<int>("select Age from Pets");
                    Thread.Sleep(5);
                    return a_Pets.Execute("update Pets set Age = @age + 1", new { age });
                });
            }
        }

        Parallel.Invoke(() => Grow(one), () => Grow(other));
        Assert.Equal(9, one.Run(() => one.One<int>("select Age from Pets")));
    }

    public void Dispose() => m_Folder.Delete(recursive: true);
}
