namespace Pobbles.Engine.Tests;

/// <summary>The engine is one for the whole process, so its tests run one after the other, each with a fresh run and its own folder.</summary>
[CollectionDefinition("Engine", DisableParallelization = true)]
public sealed class EngineCollection;

public abstract class EngineTest : IDisposable
{
    protected List<string> Lines { get; } = [];

    protected EngineTest()
    {
        Folders.UserData = Directory.CreateTempSubdirectory("pobbles").FullName;
        Application.Reopen();
        Log.Written += Listen;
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
        Directory.Delete(Folders.UserData, true);
        GC.SuppressFinalize(this);
    }
}
