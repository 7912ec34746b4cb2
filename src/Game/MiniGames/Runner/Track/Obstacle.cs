using System.Numerics;

namespace Pobbles.Game;

public enum ObstacleType
{
    /// <summary>Rolls towards the runner.</summary>
    Movable,

    /// <summary>Can be jumped over or dived under.</summary>
    Destructible,

    /// <summary>Too tall to jump over: the runner must change lanes.</summary>
    Standalone,
}

/// <summary>Something on the runner's track that costs a life.</summary>
public class Obstacle : Component
{
    public const string LAYER = "Obstacle";

    /// <summary>It fades out over this distance behind the runner, where it would block the view.</summary>
    const float FADE_DISTANCE = 1.5f;

    [Authored]
    bool m_SlideToEvade;
    bool m_IsCentered;
    int m_Lane;

    public ObstacleType Type { get; private set; }
    public bool SlideToEvade => m_SlideToEvade;
    public float Z => Owner.Position.Z;

    public void Initialise(ObstaclePrefab a_Prefab, int a_Lane)
    {
        Type = a_Prefab.Type;
        m_IsCentered = a_Prefab.IsCentered;
        m_Lane = a_Lane;
    }

    /// <summary>A centred obstacle spans all three lanes.</summary>
    public bool Blocks(int a_Lane) => m_IsCentered || a_Lane == m_Lane;

    public void Smash()
    {
        Particles.Once("RunnerSmash", Owner.Position + Vector3.UnitZ * 2);
        MiniGameSounds.Play("Smash");
        Owner.SetActive(false);
    }

    protected override void OnLateFrame()
    {
        float behind = PlayerController.Instance!.Z - Z;
        if (behind <= 0)
            return;
        foreach (Model model in Owner.AllBelow<Model>())
            model.Opacity = MathF.Max(0, 1 - behind / FADE_DISTANCE);
        if (behind > FADE_DISTANCE)
            Owner.SetActive(false);
    }
}

public sealed class MovingObstacle : Obstacle
{
    /// <summary>In units per second.</summary>
    [Authored]
    float m_Speed = 3;

    [Authored]
    float m_Radius = .4f;
    SceneObject m_Wheel;

    protected override void OnFirstFrame() => RunnerSoundManager.Instance!.PlayAmbient(RunnerSoundManager.BARREL, Owner);

    protected override void OnFrame()
    {
        if (!PlayerController.Instance!.IsMoving)
            return;
        Owner.Position -= Vector3.UnitZ * m_Speed * Clock.Delta;
        m_Wheel.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Z / m_Radius);
    }
}
