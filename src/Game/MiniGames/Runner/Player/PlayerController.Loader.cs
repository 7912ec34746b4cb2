namespace Pobbles.Game;

// Reports to the caller that started the runner through a loader.
public sealed partial class PlayerController
{
    public int GetBondGained() => (int)MathF.Round(Timer);

    /// <summary>Reports the run and loads the scene afresh.</summary>
    public void TryAgain()
    {
        FindLoader()?.MiniGameReplay(CoinsCollected, GetBondGained(), false);
        PLXApplication.LoadLevel(RunnerGameLoader.SceneName);
    }

    /// <summary>Reports the run as the last one. The loader's caller decides which scene follows.</summary>
    public void Exit() => FindLoader()?.MiniGameComplete(CoinsCollected, GetBondGained(), false);

    static RunnerGameLoader? FindLoader()
    {
        if (RunnerGameLoader.Instance == null)
            Log.Warning("RunnerGameLoader does not exist - cannot exit as you never entered the game properly.");
        return RunnerGameLoader.Instance;
    }
}
