using System.Diagnostics.CodeAnalysis;
using Pobbles.Desktop;

namespace Pobbles.Playthrough;

/// <summary>
/// The whole game without a window: the shipped scenes, the local servers and simulated input. General steps are in
/// <c>Steps</c>; each subsystem has a folder with its own steps in <c>Computer.Subsystem.cs</c>, and usually its tests.
/// </summary>
public abstract partial class Computer : EngineTest
{
    protected const float FRAME = 1 / 30f;

    protected LocalServers Servers { get; private set; }

    protected Computer() => StartServers();

    [MemberNotNull(nameof(Servers))]
    protected void StartServers() => Servers = LocalPlay.Start();

    /// <summary>Starts the game.</summary>
    protected void Start()
    {
        Scenes.Loaded -= ApplyStoryMode;
        Scenes.Loaded += ApplyStoryMode;
        Scenes.Loaded -= ApplyChallengeMode;
        Scenes.Loaded += ApplyChallengeMode;
        Scenes.Load(Constants.SCENE_PRE_MAIN_MENU);
        FrameLoop.Step();
    }

    /// <summary>Closes the window. Afterwards only files remain: the statics are those of a new process.</summary>
    protected static void Close()
    {
        Application.Close();
        Application.Reopen();
    }

    public override void Dispose()
    {
        Application.Reopen();
        Scenes.Loaded -= ApplyStoryMode;
        Scenes.Loaded -= ApplyChallengeMode;
        Servers.Dispose();
        base.Dispose();
    }
}
