using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Support;

/// <summary>Plays a mini-game with the pointer and the keys, one frame per call.</summary>
/// <param name="a_Reaction">Seconds between two actions.</param>
/// <param name="a_Error">The largest aiming error in world units.</param>
public sealed class SimulatedPlayer(float a_Reaction, float a_Error)
{
    /// <summary>How long the player watches the effect of a tap when there is nothing else to aim at.</summary>
    const float WATCH_SECONDS = .35f;

    /// <summary>A quick player could run for ever, so each one stops steering after this many seconds divided by its reaction.</summary>
    const float RUNNER_PATIENCE = 42;

    readonly Random m_Random = new(3);
    readonly SimulatedRunner m_Runner = new(a_Reaction, a_Error);
    double m_NextAction;
    Vector3? m_NextTap;
    FallingStatue? m_Chased;
    float m_ChaseError;

    float Error => (m_Random.NextSingle() * 2 - 1) * a_Error;

    public void Act(MiniGameManager a_Game)
    {
        if (a_Game is MiniGameManager_EndlessRunner)
        {
            if (PlayerController.Instance!.Timer < RUNNER_PATIENCE / a_Reaction)
                m_Runner.Act();
            return;
        }
        if (a_Game is MiniGameManager_FallingStatues statues)
        {
            Steer(statues.Player.Owner.Position.X);
            return;
        }
        if (Input.IsDown)
            Input.Release();
        if (Clock.Now < m_NextAction)
            return;
        if (m_NextTap is { } position)
        {
            Input.MoveTo(Camera.Main!.WorldToScreen(position + Vector3.UnitX * Error).AsVector2());
            Input.Press();
        }
        Vector3? previous = m_NextTap;
        m_NextTap = TapTargets(a_Game).Where(a_Position => a_Position != previous).Cast<Vector3?>().FirstOrDefault();
        if (m_NextTap != null)
            m_NextAction = Clock.Now + a_Reaction;
        else if (previous != null)
            m_NextAction = Clock.Now + WATCH_SECONDS;
    }

    static IEnumerable<Vector3> TapTargets(MiniGameManager a_Game) =>
        a_Game switch
        {
            MiniGameManager_ShootingGallery { IsRoundActive: false } => [Vector3.Zero],
            MiniGameManager_ShootingGallery => Scenes
                .FindAll<ShootingGallery_Target>()
                .Where(a_Target => a_Target.IsActive)
                .Select(a_Target => a_Target.Centre),
            _ => Scenes
                .FindAll<GameEntity_FlimboWhackHole>()
                .Where(a_Hole => a_Hole is { AcceptsTap: true, IsTypeDoNotTap: false })
                .OrderBy(a_Hole => a_Hole.SequenceState)
                .Select(a_Hole => a_Hole.Owner.Position + Vector3.UnitY),
        };

    /// <summary>Runs to the lowest statue or heart, and takes no notice of bombs.</summary>
    void Steer(float a_PlayerX)
    {
        FallingStatue? lowest = Scenes
            .FindAll<FallingStatue>()
            .Where(a_Statue => a_Statue.IsFalling && a_Statue.StatueType != EStatueType.Bomb)
            .MinBy(a_Statue => a_Statue.Owner.Position.Y);
        if (lowest != m_Chased)
        {
            m_Chased = lowest;
            m_ChaseError = Error;
            m_NextAction = Clock.Now + a_Reaction / 2;
        }
        float distance = lowest == null || Clock.Now < m_NextAction ? 0 : lowest.Owner.Position.X + m_ChaseError - a_PlayerX;
        Hold(Key.Left, distance < -.3f);
        Hold(Key.Right, distance > .3f);
    }

    static void Hold(Key a_Key, bool a_Down)
    {
        if (a_Down && !Input.IsHeld(a_Key))
            Input.KeyDown(a_Key);
        else if (!a_Down && Input.IsHeld(a_Key))
            Input.KeyUp(a_Key);
    }
}
