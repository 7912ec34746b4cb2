using System.Globalization;
using Pobbles.Desktop;

namespace Pobbles.SimulatedChild;

/// <summary>The game and its local servers in a temporary data folder, under a clock that only frames and absences advance.</summary>
sealed class Computer : IDisposable
{
    /// <summary>The file in a copied data folder that holds the simulated time of the copy.</summary>
    const string TIME_FILE = "SimulatedTime.txt";

    /// <summary>In the past, so that the real game finds all timers of a copied folder elapsed.</summary>
    static readonly DateTime s_FirstDay = new(2025, 4, 7, 0, 0, 0, DateTimeKind.Local);

    LocalServers m_Servers;

    /// <param name="a_From">A folder written by <see cref="CopyDataTo"/>; null for a new installation.</param>
    public Computer(string? a_From, int a_Seed)
    {
        // The servers flush each write, which is far quicker in memory.
        string parent = Directory.Exists("/dev/shm") ? "/dev/shm" : Path.GetTempPath();
        Folders.UserData = Directory.CreateDirectory(Path.Combine(parent, $"pobbles-{Guid.NewGuid():N}")).FullName;
        Now = s_FirstDay;
        if (a_From != null)
        {
            Copy(a_From, Folders.UserData);
            Now = DateTime.Parse(File.ReadAllText(Path.Combine(a_From, TIME_FILE)), CultureInfo.InvariantCulture);
        }
        Application.Reopen();
        Chance.Seed(a_Seed);
        ServerClock.Device = () => Now.ToUniversalTime();
        Clock.Device = ServerClock.Device;
        m_Servers = LocalPlay.Start();
    }

    /// <summary>The local time.</summary>
    public DateTime Now { get; private set; }

    public void Open()
    {
        Scenes.Load(Constants.SCENE_PRE_MAIN_MENU);
        Step(Clock.LONGEST_FRAME);
    }

    public void Close()
    {
        Application.Close();
        AwaitServers();
        Application.Reopen();
    }

    public void StayOffUntil(DateTime a_Time) => Now = a_Time > Now ? a_Time : Now;

    /// <summary>Runs one frame. Beyond <see cref="Clock.LONGEST_FRAME"/> only timers advance, not motion.</summary>
    public void Step(float a_Seconds)
    {
        Now = Now.AddSeconds(a_Seconds);
        FrameLoop.Step(a_Seconds);
        AwaitServers();
    }

    /// <summary>Copies the data folder. The game must be closed.</summary>
    public void CopyDataTo(string a_Folder)
    {
        m_Servers.Dispose();
        if (Directory.Exists(a_Folder))
            Directory.Delete(a_Folder, true);
        Copy(Folders.UserData, a_Folder);
        File.WriteAllText(Path.Combine(a_Folder, TIME_FILE), Now.ToString("s", CultureInfo.InvariantCulture));
        m_Servers = LocalPlay.Start();
    }

    public void Dispose()
    {
        Application.Reopen();
        m_Servers.Dispose();
        Directory.Delete(Folders.UserData, true);
    }

    /// <summary>Makes every reply arrive in the next frame, however busy the machine is.</summary>
    static void AwaitServers() => SpinWait.SpinUntil(() => !MainThread.HasBackgroundWork, TimeSpan.FromMinutes(1));

    static void Copy(string a_From, string a_To)
    {
        foreach (string file in Directory.EnumerateFiles(a_From, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(a_To, Path.GetRelativePath(a_From, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }
}
