/*
 * Exercises what the engine keeps and reaches outside the process: preferences and a log file in
 * the user's folder, addresses handed to an opener, and web requests. The base class gives each
 * test its own temporary folder in Folders.UserData, so the tests can write preferences.json by
 * hand and then look at what the engine makes of it. Nothing leaves the machine: the opener is
 * replaced by a lambda and the web server is a socket on the loopback address.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class DeviceTests : EngineTest
{
    [Fact]
    public void PreferencesAreKeptAMomentAfterAChange()
    {
        Preferences.Set("name", "Zoe");
        Preferences.Set("size", 1.5f);
        // No Save is called here, so a second of frames must be enough for the changes to be
        // written.
        FrameLoop.Run(1);
        string folder = Folders.UserData;
        using Elsewhere other = new();
        Assert.False(Preferences.Has("name"));
        // The base class deletes whatever folder Folders.UserData names, and Elsewhere removes
        // only its own, so the first folder has to be put back before the test ends.
        Folders.UserData = folder;
        // "name" holds text that is no integer, so Integer answers with the 7 it was given.
        Assert.Equal(("Zoe", 1.5f, 7), (Preferences.Text("name"), Preferences.Number("size"), Preferences.Integer("name", 7)));
    }

    [Fact]
    public void TheLogFileKeepsTheLatestProblemsWithinItsBound()
    {
        string path = Folders.UserData + "/log.txt";
        LogFile log = new(path, 1000);
        Parallel.For(0, 500, a_Number => log.Write(LogLevel.Warning, $"problem {a_Number}"));
        log.Write(LogLevel.Error, "the last problem");
        log.Write(LogLevel.Info, "no problem");
        Assert.EndsWith("Error: the last problem\n", File.ReadAllText(path));
        // The bound of 1000 applies to one file, and the sum over names beginning with "log"
        // leaves room for a second one.
        Assert.InRange(Directory.GetFiles(Folders.UserData, "log*").Sum(f => new FileInfo(f).Length), 1000, 2100);
    }

    [Fact]
    public void TwoWindowsKeepEachOthersPreferences()
    {
        string file = Folders.UserData + "/preferences.json";
        Preferences.Set("mine", "Zoe");
        Preferences.Set("old", 1);
        Preferences.Save();
        // Writing the file directly plays the part of the second window.
        File.WriteAllText(file, """{"mine":"Zoe","old":"1","theirs":"Kofi"}""");
        Preferences.Set("mine", "Zoe12");
        Preferences.Delete("old");
        Preferences.Refresh();
        // After Refresh the unsaved change and the unsaved deletion win over the file, while the
        // key this side never touched comes in from it.
        Assert.Equal(("Zoe12", false, "Kofi"), (Preferences.Text("mine"), Preferences.Has("old"), Preferences.Text("theirs")));

        // Now "theirs" differs from the value read before, so Save must merge with the file as it
        // is at that moment and still leave out "old".
        File.WriteAllText(file, """{"mine":"Zoe","old":"1","theirs":"Ann"}""");
        Preferences.Save();
        Assert.Equal("""{"mine":"Zoe12","theirs":"Ann"}""", File.ReadAllText(file));
    }

    [Fact]
    public void OtherUsersCannotReadThePreferences()
    {
        if (OperatingSystem.IsWindows())
            return;
        const UnixFileMode OWNER = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        string file = Folders.UserData + "/preferences.json";
        File.WriteAllText(file, "{}");
        File.SetUnixFileMode(file, OWNER | UnixFileMode.OtherRead);
        Preferences.Set("name", "Zoe");
        // The mode is already narrowed after Set, before Save is called.
        Assert.Equal(OWNER, File.GetUnixFileMode(file));
        Preferences.Save();
        Assert.Equal(OWNER, File.GetUnixFileMode(file));
    }

    [Fact]
    public void DamagedPreferencesBeginAnewAndStayBesideThem()
    {
        File.WriteAllText(Folders.UserData + "/preferences.json", "{\"name\":");
        Assert.Equal("none", Preferences.Text("name", "none"));
        Assert.True(File.Exists(Folders.UserData + "/preferences.json.damaged"));
    }

    [Theory]
    [InlineData("https://example.org/a", true)]
    [InlineData("mailto:a@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("rm -rf", false)]
    public void OnlyWebAndMailAddressesAreOpened(string a_Address, bool a_Opened)
    {
        string? seen = null;
        Application.Opener = a => seen = a;
        Assert.Equal(a_Opened, Application.OpenAddress(a_Address));
        Assert.Equal(a_Opened, seen != null);
    }

    /// <summary>
    /// In the third case 50 bytes are promised and three arrive: the status stays 200, but the text
    /// is empty and the request has not succeeded. An answer without a status line gives status 0.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", 200, "hello", true)]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 3\r\n\r\nwhy", 404, "why", false)]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\ncut", 200, "", false)]
    [InlineData("no answer at all\r\n\r\n", 0, "", false)]
    public void AWebRequestAlwaysEnds(string a_Answer, int a_Status, string a_Text, bool a_Good)
    {
        using TcpListener server = new(IPAddress.Loopback, 0);
        server.Start();
        WebRequest request = WebRequest.Get($"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/");
        using (TcpClient client = server.AcceptTcpClient())
        {
            // "GET / HTTP/1.1" and its line end are exactly 16 bytes, so this waits for the
            // request line before answering.
            client.GetStream().ReadExactly(new byte[16]);
            client.GetStream().Write(Encoding.ASCII.GetBytes(a_Answer));
            // Only the sending side is closed, so the request sees the end of the answer while the
            // connection stays open until it is done.
            client.Client.Shutdown(SocketShutdown.Send);
            Assert.True(FrameLoop.RunUntil(() => request.IsDone));
        }
        Assert.Equal((a_Status, a_Text, a_Good), (request.Status, request.Text, request.Succeeded));
    }

    sealed class Elsewhere : IDisposable
    {
        /// <summary>
        /// Creating the object is what switches the folder: the initializer assigns the new path to
        /// Folders.UserData and to the field.
        /// </summary>
        readonly string m_Folder = Folders.UserData = Directory.CreateTempSubdirectory("pobbles").FullName;

        public void Dispose() => Directory.Delete(m_Folder, true);
    }
}
