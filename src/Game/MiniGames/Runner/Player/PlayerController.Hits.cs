using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

// Contacts with obstacles and pits, and the end of the run.
public sealed partial class PlayerController
{
    const float GLOW_SECONDS = 1,
        BLINK_SECONDS = .1f,
        WATER_HEIGHT = -.5f,
        SUNK_HEIGHT = -.7f,
        FALL_DISTANCE = 3;

    /// <summary>For trying out a track: neither obstacles nor pits end the run.</summary>
    [Authored]
    bool m_TestingInvincible;
    BoxCollider m_Collider;
    float m_GodModeEnd;

    public int LivesLeft { get; private set; }

    /// <summary>True while the runner blinks and nothing hurts it.</summary>
    public bool GodModeEnabled => Timer < m_GodModeEnd;

    /// <summary>Ends the run with the score reached so far.</summary>
    public void ForceQuit()
    {
        ResumeGame();
        Death();
    }

    void OnContact(Collider a_Other)
    {
        if (!IsMoving)
            return;
        SceneObject other = a_Other.Owner;
        if (other.Get<Coin>() is { } gem)
            OnCoinCollide(gem);
        else if (other.Get<Powerup>() is { } powerup)
            OnPowerupCollide(powerup);
        else if (other.Above<Obstacle>() is { } obstacle)
            OnObstacleCollide(obstacle);
        else
            OnWallCollide(other.Above<TrackSegment>()!);
    }

    void OnObstacleCollide(Obstacle a_Obstacle)
    {
        if (a_Obstacle.SlideToEvade && IsSliding)
            return;
        a_Obstacle.Smash();
        if (GodModeEnabled || SprintEnabled)
            return;
        Glow();
        CameraShake.Instance!.Shake();
        if (ShieldIsActive)
        {
            RunnerSoundManager.Play(RunnerSoundManager.PUP_SHIELD);
            m_ShieldEffect.SetActive(false);
            return;
        }
        RunnerSoundManager.Play(Chance.Of([RunnerSoundManager.HIT_1, RunnerSoundManager.HIT_2]));
        if (LivesLeft <= 1)
        {
            if (!m_TestingInvincible)
                Death();
            return;
        }
        m_Runner.PlayAnimationTrigger(EAnimTrigger.GetHit);
        RunnerSoundManager.Play(RunnerSoundManager.DORMANT);
        LivesLeft--;
        PowerupMeter = 0;
    }

    /// <summary>A wall is the edge of a pit. It ends the run, unless the runner blinks: then it steps aside.</summary>
    void OnWallCollide(TrackSegment a_Segment)
    {
        if (GodModeEnabled || m_TestingInvincible)
        {
            Lane = a_Segment.WalkableLanes.MinBy(a_Lane => MathF.Abs(m_TrackGenerator.LaneX(a_Lane) - Owner.Position.X));
            return;
        }
        Death(SUNK_HEIGHT);
        StartRoutine(FallIntoWater());
    }

    void Glow() => m_GodModeEnd = Timer + GLOW_SECONDS;

    void Death(float a_RestHeight = 0)
    {
        IsDead = true;
        LivesLeft = 0;
        m_GodModeEnd = 0;
        EndPowers();
        RunnerSoundManager.Play(RunnerSoundManager.HIT_2);
        m_Runner.Tumble();
        StartRoutine(SinkTo(a_RestHeight));
    }

    IEnumerator SinkTo(float a_Height)
    {
        for (float speed = 1; Height > a_Height; speed += 2 * GRAVITY * Clock.Delta)
        {
            Height = MathF.Max(a_Height, Height - speed * Clock.Delta);
            yield return null;
        }
    }

    /// <summary>Carries the runner past the edge of the pit, where the camera can see it float.</summary>
    IEnumerator FallIntoWater()
    {
        m_Shadow.SetActive(false);
        for (float end = Z + FALL_DISTANCE; Z < end || Height > SUNK_HEIGHT; )
        {
            Owner.Position += Vector3.UnitZ * Speed * Clock.Delta;
            yield return null;
        }
        Particles.Once("RunnerSplash", Owner.Position + Vector3.UnitY * WATER_HEIGHT);
        RunnerSoundManager.Play(RunnerSoundManager.FALL_WATER);
    }
}
