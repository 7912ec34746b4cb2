using System.Collections.Concurrent;
using Pobbles.Servers;

namespace Pobbles.Support;

/// <summary>
/// The engine is process-wide, so its tests run in sequence. Each starts at noon with the statics of a new process, a fixed
/// random seed and an empty user folder, and fails if the engine catches an exception that the test has not declared with
/// <see cref="ExpectException{T}"/>.
/// </summary>
[Collection("Engine")]
public abstract class EngineTest : IDisposable
{
    readonly ConcurrentQueue<Exception> m_Caught = [];
    readonly List<Predicate<Exception>> m_Expected = [];

    /// <summary>The log, each line starting with its level.</summary>
    protected List<string> Lines { get; } = [];

    protected EngineTest()
    {
        TestClock.Reset();
        Clock.Device = () => ServerClock.UtcNow;
        Folders.UserData = Directory.CreateTempSubdirectory("pobbles").FullName;
        Application.Reopen();
        Chance.Seed(1);
        Log.Written += Listen;
        Log.ExceptionCaught += m_Caught.Enqueue;
    }

    /// <summary>Allows the engine to catch exceptions of exactly this type whose message contains the text.</summary>
    protected void ExpectException<T>(string a_Text = "")
        where T : Exception => m_Expected.Add(a_Error => a_Error.GetType() == typeof(T) && a_Error.Message.Contains(a_Text));

    /// <summary>Runs at the end of every test. Long waits call it too, to fail early and with the cause.</summary>
    protected void AssertNoUnexpectedException()
    {
        List<Exception> unexpected = [];
        while (m_Caught.TryDequeue(out Exception? error))
        {
            if (!m_Expected.Any(a_Matches => a_Matches(error)))
                unexpected.Add(error);
        }
        if (unexpected.Count > 0)
        {
            Assert.Fail(
                $"Undeclared exception: {string.Join('\n', unexpected.Select(a_Error => a_Error.ToString()).Distinct().Take(5))}"
            );
        }
    }

    void Listen(LogLevel a_Level, string a_Text)
    {
        lock (Lines)
            Lines.Add($"{a_Level}: {a_Text}");
    }

    public virtual void Dispose()
    {
        Log.Written -= Listen;
        Application.Reopen();
        Log.ExceptionCaught -= m_Caught.Enqueue;
        Directory.Delete(Folders.UserData, true);
        GC.SuppressFinalize(this);
        AssertNoUnexpectedException();
    }
}
