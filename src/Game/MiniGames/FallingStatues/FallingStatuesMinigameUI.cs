namespace Pobbles.Game;

/// <summary>Score, hearts and steering. Each half of the window acts as the button in its corner, as do the arrow keys.</summary>
public sealed class FallingStatuesMinigameUI : Component
{
    Text m_ScoreText;
    MiniGameHearts m_Hearts;
    Button m_LeftButton,
        m_RightButton;

    static MiniGameManager_FallingStatues Manager => (MiniGameManager_FallingStatues)MiniGameManager.Instance!;

    protected override void OnCreated()
    {
        Manager.Event_ScoreChanged += a_Score => m_ScoreText.Value = $"{a_Score}";
        Manager.Event_HealthChanged += m_Hearts.Show;
    }

    // Input is polled, so that no direction stays held when the window loses the focus.
    protected override void OnFrame()
    {
        FallingStatuesPlayer player = Manager.Player;
        bool pointsLeft = Input.Pointer.X < Camera.Screen.X / 2;
        player.MoveLeft = Input.IsHeld(Key.Left) || (Input.IsDown && pointsLeft);
        player.MoveRight = Input.IsHeld(Key.Right) || (Input.IsDown && !pointsLeft);
        m_LeftButton.Posed = player.MoveLeft ? ControlState.Pressed : null;
        m_RightButton.Posed = player.MoveRight ? ControlState.Pressed : null;
    }
}

/// <summary>The menu of falling statues, which has no result lines of its own.</summary>
public sealed class FallingStatuesMinigameMenuUI : UIPopup_MiniGameMenuBase;
