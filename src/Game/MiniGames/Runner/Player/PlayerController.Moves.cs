/*
 * Turns the player's input into lane changes, jumps and dives, and places the runner accordingly.
 * While the run is moving, OnFrame calls Move and then ReadControls, so a lane change that
 * finishes in this frame already makes room for the next one. ReadControls keeps one pending move
 * and offers it to its Try method until that accepts it or the buffer time is over. Jumps and
 * dives are stored as end times on Timer, from which IsJumping, IsSliding and the height follow.
 */
using System.Numerics;

namespace Pobbles.Game;

// Lane changes, jumps and dives.
public sealed partial class PlayerController
{
    const float LANES_PER_SECOND = 4,
        JUMP_SPEED = 6,
        GRAVITY = 9.81f,
        JUMP_SECONDS = 2 * JUMP_SPEED / GRAVITY,
        DIVE_RECOVERY_SECONDS = .3f;

    /// <summary>A move that cannot start yet is kept this long, so that a quick second key press is not lost.</summary>
    const float MOVE_BUFFER_SECONDS = .25f;

    /// <summary>How far the floor sinks during a dive.</summary>
    [Authored]
    float m_DiveHeight = -.2f;

    [Authored]
    float m_AnimationLength_Dive = 1;
    readonly RunnerControls m_Controls = new();
    Direction m_PendingMove;

    /// <summary>Values of <see cref="Timer"/>.</summary>
    float m_PendingMoveEnd,
        m_JumpEnd,
        m_SlideEnd;

    /// <summary>The lane that the runner is in or moving to: -1, 0 or 1.</summary>
    public int Lane { get; private set; }
    /// <summary>
    /// The exact comparison of floats works because the clamp in Move returns the lane's own X once
    /// it is within one step, so the runner does not stop just beside it.
    /// </summary>
    public bool IsStrafing => Owner.Position.X != m_TrackGenerator.LaneX(Lane);
    public bool IsJumping => Timer < m_JumpEnd;
    public bool IsSliding => Timer < m_SlideEnd;

    void ResetMoves()
    {
        Lane = 0;
        Height = 0;
        m_PendingMove = Direction.None;
        // With Timer back at 0, an end time of 0 counts as over, since both tests ask for Timer to
        // be less than it.
        m_JumpEnd = m_SlideEnd = 0;
    }

    void Move()
    {
        Vector3 position = Owner.Position;
        float step = m_TrackGenerator.DistBetweenRoads * LANES_PER_SECOND * Clock.Delta;
        position.X = Math.Clamp(m_TrackGenerator.LaneX(Lane), position.X - step, position.X + step);
        Owner.Position = position;

        // Height is a parabola over the time left, which works as well as the time elapsed because
        // the curve is symmetric. At take-off 1.22 s remain and (6 - 4.905 * 1.22) * 1.22 is about
        // 0; halfway, at 0.61 s, it peaks near 1.83.
        float untilLanding = m_JumpEnd - Timer;
        Height = IsJumping
            ? (JUMP_SPEED - GRAVITY / 2 * untilLanding) * untilLanding
            : m_TrackGenerator.GetGroundHeightAtPosition(position);
    }

    void ReadControls()
    {
        Direction move = m_Controls.Read();
        if (move != Direction.None)
        {
            // A newer move replaces the one that is waiting and restarts its time; moves do not
            // queue up.
            m_PendingMove = move;
            m_PendingMoveEnd = Timer + MOVE_BUFFER_SECONDS;
        }
        bool started = m_PendingMove switch
        {
            Direction.Left => TryStrafe(-1),
            Direction.Right => TryStrafe(1),
            Direction.Up => TryJump(),
            Direction.Down => TryDive(),
            _ => false,
        };
        if (started || Timer > m_PendingMoveEnd)
            m_PendingMove = Direction.None;
    }

    bool TryStrafe(int a_Side)
    {
        if (IsStrafing || Lane == a_Side)
            return false;
        // Looks one lane sideways from just above the road, whatever the height of a jump, because
        // Owner does not carry that height. A blocked move stays pending and may still succeed
        // once the obstacle is passed.
        Ray sideways = new(Owner.Position + Vector3.UnitY * .3f, Vector3.UnitX * a_Side);
        if (Physics.RayCast(sideways, m_TrackGenerator.DistBetweenRoads, Obstacle.LAYER) != null)
            return false;
        Lane += a_Side;
        if (!IsJumping && !IsSliding)
            m_Runner.PlayAnimationTrigger(a_Side < 0 ? EAnimTrigger.MoveLeft : EAnimTrigger.MoveRight);
        RunnerSoundManager.Play(RunnerSoundManager.MOVE_HORI);
        return true;
    }

    bool TryJump()
    {
        if (IsJumping)
            return false;
        m_JumpEnd = Timer + JUMP_SECONDS;
        // A jump cuts a dive short, whereas a dive has to wait for the landing.
        m_SlideEnd = 0;
        m_Runner.PlayAnimationTrigger(EAnimTrigger.Jump);
        RunnerSoundManager.Play(RunnerSoundManager.MOVE_JUMP);
        return true;
    }

    bool TryDive()
    {
        if (IsJumping || IsSliding)
            return false;
        // Sliding outlasts the floor's drop by the recovery time: 1.3 s in all with the default
        // length of 1 s. Until then obstacles with SlideToEvade let the runner through.
        m_SlideEnd = Timer + m_AnimationLength_Dive + DIVE_RECOVERY_SECONDS;
        m_TrackGenerator.PlayFloorDropSequence(m_DiveHeight, m_AnimationLength_Dive);
        m_Runner.PlayAnimationTrigger(EAnimTrigger.Dive);
        RunnerSoundManager.Play(RunnerSoundManager.MOVE_SLIDE);
        return true;
    }
}
