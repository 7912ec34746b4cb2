/*
 * Lets tests call the game's learning services against a local HTTP server and wait for the
 * callbacks by stepping frames. The class fixture owns the server and its folder; each test's
 * constructor clears the faults and points the global Deployment settings at that server, and
 * Dispose signs the user out and restores the address and the statement key. Answer does the
 * waiting, and Response, Report and Login are built on it. Settings, current user and name counter
 * are static, so the tests must run one after another, which the shared collection ensures.
 */
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>One local learning server for all tests of a class.</summary>
public sealed class LearningServer : IDisposable
{
    readonly string m_Folder = Directory.CreateTempSubdirectory("pobbles").FullName;

    public LearningServer() => Http = new(m_Folder);

    public HttpServer Http { get; }

    public void Dispose()
    {
        Http.Dispose();
        // The server must be disposed first, as it works in this folder; true deletes the contents
        // as well.
        Directory.Delete(m_Folder, true);
    }
}

/// <summary>Runs operations against the local learning server and waits for their replies.</summary>
[Collection("Engine")]
public abstract class LearningTest : EngineTest, IClassFixture<LearningServer>
{
    static int s_Names;

    /// <summary>
    /// Field initialisers run before the constructor body, so this holds the values from before the
    /// constructor overwrites them.
    /// </summary>
    readonly (string, string) m_Before = (Deployment.LearningServer, Deployment.StatementKey);

    protected LearningTest(LearningServer a_Server)
    {
        Server = a_Server.Http;
        Server.Faults.Clear();
        Deployment.LearningServer = Server.Address;
        Deployment.StatementKey = Deployment.LocalServerKey = Server.Key;
    }

    protected HttpServer Server { get; }

    /// <summary>A name that no other test uses.</summary>
    protected static string NewName() => $"Pupil{++s_Names}";

    protected static string Password { get; } = ScolaServerManager.Encrypt("secret99");

    /// <summary>Overrides the operation's next reply.</summary>
    protected void Reply(string a_Operation, string a_Text, int a_Status = 0) =>
        Server.Faults.Set(
            a_Operation,
            new()
            {
                Reply = a_Text,
                HttpStatus = a_Status,
                Times = 1,
            }
        );

    /// <summary>Returns the reply. Fails unless there is exactly one.</summary>
    protected static T Answer<T>(Action<Action<T>> a_Ask)
    {
        List<T> answers = [];
        a_Ask(answers.Add);
        // An answer during the call itself fails the test: callbacks have to come in a later
        // frame.
        Assert.Empty(answers);
        Assert.True(FrameLoop.RunUntil(() => answers.Count > 0, 30), "There was no answer.");
        // Two more frames give a second callback the chance to arrive, which Single would then
        // reject.
        FrameLoop.Step();
        FrameLoop.Step();
        return Assert.Single(answers);
    }

    protected static ScolaServerResponse Response(Action<ScolaServerCallback> a_Ask) =>
        Answer<ScolaServerResponse>(a_OnAnswer => a_Ask((_, a_Response) => a_OnAnswer(a_Response)));

    protected static T Report<T>(
        Func<ChildReportQuestion, ScolaServerCallback?, ScolaServerRequest> a_Report,
        ChildReportQuestion a_About
    )
    {
        ScolaServerResponse response = Response(a_Callback => a_Report(a_About, a_Callback));
        Assert.False(response.Failed, response.Error);
        return Assert.IsType<T>(response);
    }

    /// <summary>A new child, signed in.</summary>
    protected static ScolaUser SignInNewChild(string a_Grade = "2")
    {
        string name = NewName();
        ScolaServerResponse response = Response(a_Callback =>
            ScolaServerManager.RegisterChildUserViaQuentaConnect(name, Password, a_Grade, null, a_Callback)
        );
        Assert.False(response.Failed, response.Error);
        return SignIn(name);
    }

    protected static ScolaUser SignIn(string a_Name)
    {
        // Login returns either outcome as an object, so the type check is what turns an error into
        // a failed test.
        ScolaUser user = Assert.IsType<ScolaUser>(Login(a_Name, Password));
        ScolaServerManager.SetCurrentUser(user);
        return user;
    }

    /// <summary>Returns the user or the error.</summary>
    protected static object Login(string a_Name, string a_Password) =>
        Answer<object>(a_OnAnswer =>
            ScolaServerManager.Login(a_Name, a_Password, null, null, null, ScolaUserLoginMethod.Default, a_OnAnswer, a_OnAnswer)
        );

    public override void Dispose()
    {
        ScolaServerManager.SetCurrentUser(null);
        (Deployment.LearningServer, Deployment.StatementKey) = m_Before;
        base.Dispose();
    }
}
