/*
 * Runs a saving game in a process of its own, ends it abruptly several times and checks that the
 * island never falls behind the last change it reported. The process prints the number of the
 * change it found at the start, then those it has saved; a listening thread keeps the latest in
 * m_Confirmed. Meanwhile, on Linux, the test suspends the process again and again, copies the
 * database files and reads the island from the copy. The rounds use the same folder, so each start
 * must find what the one before confirmed.
 */
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>
/// Whenever the process dies, the last confirmed save is on disk, complete. A suspended process
/// has the same files on disk as one killed at that moment, so one process can simulate many crashes.
/// </summary>
[Collection("Engine")]
public sealed class CrashTests : EngineTest
{
    const int DEATHS = 8;
    const int MOMENTS = 40;
    /// <summary>
    /// The Linux numbers of SIGSTOP and SIGCONT.
    /// </summary>
    const int STOP = 19;
    const int CONTINUE = 18;

    /// <summary>
    /// Written by the listening thread and read by the test while both run, hence the Volatile
    /// calls; plain access is enough before Start and after Join.
    /// </summary>
    int m_Confirmed;

    [Fact]
    public void NoConfirmedChangeIsLostAtAnyMoment()
    {
        for (int death = 0; death < DEATHS; death++)
        {
            using Process game = Process.Start(
                new ProcessStartInfo("dotnet", [typeof(SavingProcess).Assembly.Location, Folders.UserData, $"{death}"])
                {
                    RedirectStandardOutput = true,
                }
            )!;
            try
            {
                // The first line is what the new process found on disk after the previous kill.
                int found = ReadChange(game);
                Assert.True(found >= m_Confirmed, $"the island went back from {m_Confirmed} to {found}");
                m_Confirmed = found;
                Thread listening = new(() =>
                {
                    for (int change = ReadChange(game); change >= 0; change = ReadChange(game))
                        Volatile.Write(ref m_Confirmed, change);
                });
                listening.Start();
                for (int moment = 0; moment < MOMENTS && OperatingSystem.IsLinux(); moment++)
                    CheckWhatADeathWouldLeave(game);
                // The kill closes the output, which makes ReadChange return -1 and lets the
                // listener end; joining first would wait forever.
                game.Kill();
                listening.Join();
            }
            finally
            {
                // Needed when an assertion failed above, where the process may still be running or
                // suspended.
                game.Kill();
                game.WaitForExit();
            }
        }
        Assert.True(m_Confirmed > DEATHS, "hardly anything was saved");
    }

    void CheckWhatADeathWouldLeave(Process a_Game)
    {
        string copy = Directory.CreateDirectory(Folders.UserData + "/copy").FullName;
        // Read before the process stops, so this number is a lower bound for what the copy must
        // contain.
        int confirmed = Volatile.Read(ref m_Confirmed);
        HoldStill(a_Game);
        // Recent commits may exist only in the write-ahead log, so the two files belong together.
        foreach (string file in new[] { "game.db", "game.db-wal" })
            File.Copy($"{Folders.UserData}/Servers/{file}", $"{copy}/{file}");
        Assert.Equal(0, kill(a_Game.Id, CONTINUE));

        using (GameDatabase database = new(copy + "/game.db"))
        {
            byte[]? island = database.Run(() =>
                database.One<byte[]>(
                    "select Content from Files join Items on Id = ItemId where Owner <> @DefaultFriendId",
                    new { Deployment.DefaultFriendId }
                )
            );
            int found = SavingProcess.Read(CloudSave.Decode(island));
            Assert.True(found >= confirmed, $"{confirmed} was confirmed, {found} is there");
        }
        // File.Copy does not overwrite, so the next moment needs an empty folder.
        Directory.Delete(copy, true);
    }

    /// <summary>
    /// The signal call can return before the threads have stopped. In /proc the state letter
    /// follows the bracketed name, and T means stopped; copying waits until every thread shows it.
    /// </summary>
    static void HoldStill(Process a_Game)
    {
        Assert.Equal(0, kill(a_Game.Id, STOP));
        // Each thread finishes the system call that it is in.
        while (
            Directory
                .EnumerateDirectories($"/proc/{a_Game.Id}/task")
                .Any(a_Thread => !File.ReadAllText(a_Thread + "/stat").Contains(") T "))
        )
        {
            Thread.Yield();
        }
    }

    /// <summary>The next change that the process reports; -1 once it has exited.</summary>
    static int ReadChange(Process a_Game) =>
        int.TryParse(a_Game.StandardOutput.ReadLine(), CultureInfo.InvariantCulture, out int change) ? change : -1;

    [DllImport("libc")]
    static extern int kill(int a_Process, int a_Signal);
}
