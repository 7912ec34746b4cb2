/*
 * Turns the manager's score and timer events into texts, a bar and a colour, and holds no game
 * state of its own. Presses go the other way: a ray from the camera looks for a hole that accepts
 * a tap, and the hole handles the click. A press that finds none raises dust where the ray meets
 * the ground.
 */
namespace Pobbles.Game;

/// <summary>Shows the score and the time left, and passes presses on to the holes.</summary>
public sealed class UIGroup_Minigame01_WhackAFlimboMainUI : Component
{
    const float HURRY_SECONDS = 8;

    Gauge m_TimerBar;
    Image m_Fill;
    Text m_ScoreValue;
    TouchArea m_Field;

    static MiniGameManager_WhackAFlimbo Manager => (MiniGameManager_WhackAFlimbo)MiniGameManager.Instance!;

    protected override void OnCreated()
    {
        Manager.m_OnScoreChangedE += a_Score => m_ScoreValue.Value = $"{a_Score}";
        Manager.m_OnTimerChangedE += UpdateTimerBar;
        m_Field.Pressed.Add(OnPressed);
    }

    void UpdateTimerBar(float a_SecondsLeft, float a_Limit)
    {
        m_TimerBar.Value = Math.Clamp(a_SecondsLeft / a_Limit, 0, 1);
        // Rounds up, so that 0.2 seconds left still reads 1. A penalty can push the time below 0,
        // which is shown as 0.
        m_TimerBar.Text = $"{Math.Max(0, (int)MathF.Ceiling(a_SecondsLeft))}";
        m_Fill.Colour = a_SecondsLeft < HURRY_SECONDS ? "Love" : "Experience";
    }

    /// <summary>A whack counts when the button goes down. Empty holes do not shield the ones behind them.</summary>
    void OnPressed(Contact a_Contact)
    {
        Ray ray = Camera.Main!.ScreenToRay(a_Contact.Position);
        GameEntity_FlimboWhackHole? hole = Physics
            .RayCastAll(ray)
            .OrderBy(a_Hit => a_Hit.Distance)
            .Select(a_Hit => a_Hit.Collider.Get<GameEntity_FlimboWhackHole>())
            .FirstOrDefault(a_Hole => a_Hole is { AcceptsTap: true });
        if (hole != null)
        {
            hole.OnEvent_Click(this);
        }
        else if (Ground.Current!.Hit(ray) is { } ground)
        {
            Particles.Once("WhackHoleDust", ground.Place);
            MiniGameSounds.Play("Thud");
        }
    }
}
