namespace Pobbles.Game;

/// <summary>Loads the runner's scene. The runner has no difficulty levels.</summary>
public sealed class RunnerGameLoader : MiniGameLoader
{
    static RunnerGameLoader() => Statics.OnReset(() => Instance = null);

    /// <summary>The loader that waits for the outcome; null if the runner was started from the chooser.</summary>
    public static RunnerGameLoader? Instance { get; private set; }

    internal static string SceneName => HelperFunctions.GetSceneNameForMiniGame(MiniGameType.MG02_EndlessRunner);

    protected override void LoadIntoMiniGame(int a_Difficulty)
    {
        Instance = this;
        PLXApplication.LoadLevelThroughBlank(SceneName);
    }

    protected override void MiniGameCompleteCalled() => Instance = null;
}
