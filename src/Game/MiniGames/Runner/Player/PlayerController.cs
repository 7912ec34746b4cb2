using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The runner. Its object moves along +z and between the lanes; the child object Player carries the height of jumps and dives.
/// All its durations are measured on <see cref="Timer"/>, so a pause stops them.
/// </summary>
public sealed partial class PlayerController : BehaviourSingleton<PlayerController>
{
    const float UNITS_PER_SECOND_AT_FULL_SPEED = 30,
        MULTIPLIER_DISTANCE = 1000;
    static readonly string[] s_Multipliers = ["1.5x", "2x", "3x", "4x"];

    /// <summary>Shares of the full speed.</summary>
    [Authored]
    float m_StartSpeed = .2f,
        m_SprintSpeed = .3f,
        m_CapSpeed = 1;

    /// <summary>The share of the full speed that <see cref="Accelerate"/> adds per second.</summary>
    [Authored]
    float m_Acceleration = .01f;
    float m_SpeedGained;

    /// <summary>How far ahead the track is generated.</summary>
    [Authored]
    float m_SightDistance = 60;
    SceneObject m_Player,
        m_Shadow;
    Animator_RunnerBoat m_Runner;
    TrackGenerator m_TrackGenerator;
    SceneObject? m_Label;
    int m_MultipliersAnnounced;

    public bool GameStarted { get; private set; }
    public bool GamePaused { get; private set; }
    public bool IsDead { get; private set; }
    public bool IsMoving => GameStarted && !GamePaused && !IsDead;

    /// <summary>Seconds of running, without pauses.</summary>
    public float Timer { get; private set; }

    /// <summary>In units per second.</summary>
    public float Speed => (SprintEnabled ? m_SprintSpeed : m_StartSpeed + m_SpeedGained) * UNITS_PER_SECOND_AT_FULL_SPEED;
    public float Z => Owner.Position.Z;

    /// <summary>Stops counting when the run ends.</summary>
    public int Distance { get; private set; }
    public int Score => Distance + CoinsCollected;
    public float SightDistance => m_SightDistance;
    public float SightLimit => Z + m_SightDistance;

    /// <summary>Of the feet above the road.</summary>
    public float Height
    {
        get => m_Player.LocalPosition.Y;
        private set => m_Player.LocalPosition = Vector3.UnitY * value;
    }

    public void StartGame()
    {
        GameStarted = true;
        m_Runner.Run();
    }

    /// <summary>Ignored before the start and after the end.</summary>
    public void PauseGame()
    {
        if (!IsMoving)
            return;
        GamePaused = true;
        PauseDialogue.Instance!.Open();
    }

    public void ResumeGame() => GamePaused = false;

    /// <summary>Adds one frame's gain in speed, which lasts until the end of the next sprint. A run does not speed up by itself.</summary>
    public void Accelerate()
    {
        if (m_StartSpeed + m_SpeedGained < m_CapSpeed)
            m_SpeedGained += m_Acceleration * Clock.Delta;
    }

    public void ResetInstance()
    {
        StopRoutines();
        GameStarted = GamePaused = IsDead = false;
        Timer = 0;
        m_SpeedGained = 0;
        Distance = 0;
        m_MultipliersAnnounced = 0;
        Owner.Position = Vector3.Zero;
        m_Shadow.SetActive(true);
        ResetMoves();
        ResetPowers();
        m_Runner.Greet();
    }

    protected override void OnFirstFrame()
    {
        m_Collider.Entered += OnContact;
        m_MagnetCollider.Entered += a_Gem => a_Gem.Get<Coin>()!.MoveToPlayer();
        ResetInstance();
    }

    protected override void OnFrame()
    {
        if (!IsMoving)
            return;
        Owner.Position += Vector3.UnitZ * Speed * Clock.Delta;
        Distance = (int)MathF.Ceiling(Z);
        Timer += Clock.Delta;
        Move();
        ReadControls();
        UpdatePowers();
        if (m_MultipliersAnnounced < s_Multipliers.Length && Z >= (m_MultipliersAnnounced + 1) * MULTIPLIER_DISTANCE)
            ShowLabel($"{s_Multipliers[m_MultipliersAnnounced++]} Multiplier!");
    }

    /// <summary>Replaces the previous label, because two power-ups may be taken at the same time.</summary>
    void ShowLabel(string a_Text)
    {
        m_Label.OrNone()?.Destroy();
        m_Label = MiniGameCallout.ShowNotice(a_Text);
    }
}
