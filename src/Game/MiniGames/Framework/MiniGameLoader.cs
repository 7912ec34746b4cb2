namespace Pobbles.Game;

/// <summary>Starts a mini-game for a caller and reports its outcome back. The chooser loads its games without one.</summary>
public class MiniGameLoader
{
    public delegate void OnMiniGameComplete(int a_Coins, int a_Bond, bool a_Won);

    OnMiniGameComplete? m_MiniGameCompleteDelegate;

    public void LoadMiniGame(int a_Difficulty, OnMiniGameComplete? a_OnComplete)
    {
        m_MiniGameCompleteDelegate = a_OnComplete;
        LoadIntoMiniGame(a_Difficulty);
    }

    /// <summary>Reports a game after which the player goes on playing.</summary>
    public void MiniGameReplay(int a_Coins, int a_Bond, bool a_Won)
    {
        if (m_MiniGameCompleteDelegate == null)
            Log.Error("MiniGameCompleteDelegate is null!");
        else
            m_MiniGameCompleteDelegate(a_Coins, a_Bond, a_Won);
    }

    /// <summary>Reports the last game.</summary>
    public void MiniGameComplete(int a_Coins, int a_Bond, bool a_Won)
    {
        MiniGameReplay(a_Coins, a_Bond, a_Won);
        MiniGameCompleteCalled();
    }

    protected virtual void LoadIntoMiniGame(int a_Difficulty) { }

    protected virtual void MiniGameCompleteCalled() { }
}
