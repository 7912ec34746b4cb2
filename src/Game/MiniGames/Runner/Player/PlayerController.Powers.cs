/*
 * Counts gems, fills the meter that starts a sprint, and applies the shield, the magnet and the
 * big gem. OnContact passes what the runner touches to the two Collide methods, and UpdatePowers,
 * called from OnFrame after Timer has advanced, drains the meter, ends the magnet and makes the
 * runner blink. Whether a power is on is stored nowhere but in the active state of its effect
 * object, so switching the effect switches the power.
 */
using System.Numerics;

namespace Pobbles.Game;

// Gems, the sprint that they earn, and the power-ups.
public sealed partial class PlayerController
{
    public const float POWERUP_METER_MAX_VALUE = 50;
    const int LIVES = 2;

    /// <summary>In seconds.</summary>
    [Authored]
    float m_SprintTime = 5;
    SceneObject m_ShieldEffect,
        m_SprintEffect,
        m_MagnetEffect;
    SphereCollider m_MagnetCollider;
    float m_MagnetEnd;

    public int CoinsCollected { get; private set; }

    /// <summary>Filled by gems. When it is full a sprint starts, which lasts until it has drained.</summary>
    public float PowerupMeter { get; private set; }
    public bool SprintEnabled => m_SprintEffect.ActiveSelf;
    public bool ShieldIsActive => m_ShieldEffect.ActiveSelf;
    public bool MagnetIsActive => m_MagnetEffect.ActiveSelf;

    /// <summary>Where a gem that the magnet has caught flies to.</summary>
    public Vector3 Centre => m_Collider.WorldCentre;

    public void AddCoin(int a_Value)
    {
        CoinsCollected += a_Value;
        if (SprintEnabled)
            return;
        // Whatever exceeds the maximum is lost: 48 plus a big gem of 5 gives 50. The cap also lets
        // every sprint start from the same full meter and so last equally long.
        PowerupMeter = MathF.Min(PowerupMeter + a_Value, POWERUP_METER_MAX_VALUE);
        if (PowerupMeter < POWERUP_METER_MAX_VALUE)
            return;
        // A sprint also heals: a life lost to an obstacle is given back.
        LivesLeft = LIVES;
        m_SprintEffect.SetActive(true);
        RunnerSoundManager.Play(RunnerSoundManager.SPRINT_MODE);
        ShowLabel("Speed Boost!");
    }

    void ResetPowers()
    {
        LivesLeft = LIVES;
        CoinsCollected = 0;
        PowerupMeter = 0;
        m_GodModeEnd = 0;
        EndPowers();
    }

    void EndPowers()
    {
        m_ShieldEffect.SetActive(false);
        m_SprintEffect.SetActive(false);
        m_MagnetEffect.SetActive(false);
        // Needed here because UpdatePowers stops running when the runner dies, which could leave
        // the model lit in the middle of a blink.
        m_Runner.ShowGlow(false);
    }

    void UpdatePowers()
    {
        if (SprintEnabled)
            DrainMeter();
        if (MagnetIsActive && Timer >= m_MagnetEnd)
        {
            m_MagnetEffect.SetActive(false);
            RunnerSoundManager.Play(RunnerSoundManager.PUP_EXPIRED);
        }
        // Alternates by tenths of a second: at 3.24 s the quotient is cut to 32, which is even, so
        // the glow shows; at 3.31 s it is 33 and the glow is off.
        m_Runner.ShowGlow(GodModeEnabled && (int)(Timer / BLINK_SECONDS) % 2 == 0);
    }

    void DrainMeter()
    {
        // Empties a full meter in m_SprintTime seconds: by default 50 / 5 = 10 points per second.
        // Gems taken meanwhile do not refill it, as AddCoin returns early during a sprint.
        PowerupMeter = MathF.Max(0, PowerupMeter - POWERUP_METER_MAX_VALUE / m_SprintTime * Clock.Delta);
        if (PowerupMeter > 0)
            return;
        m_SprintEffect.SetActive(false);
        // Drops what Accelerate has added, so the run goes on at m_StartSpeed: by default 0.2 * 30
        // = 6 units per second, after 9 in the sprint.
        m_SpeedGained = 0;
        RunnerSoundManager.Play(RunnerSoundManager.PUP_EXPIRED);
        // The sprint may end right in front of an obstacle.
        Glow();
    }

    void OnCoinCollide(Coin a_Gem)
    {
        a_Gem.Owner.SetActive(false);
        Particles.Once("RunnerGemTaken", Centre + Vector3.UnitZ * 1.5f);
        RunnerSoundManager.Play(RunnerSoundManager.COIN);
        AddCoin(1);
    }

    void OnPowerupCollide(Powerup a_Powerup)
    {
        a_Powerup.Owner.SetActive(false);
        Particles.Once("RunnerPowerupTaken", Centre + Vector3.UnitZ * 3);
        switch (a_Powerup.Type)
        {
            case PowerupType.Shield:
                RunnerSoundManager.Play(RunnerSoundManager.PUP_SHIELD);
                m_ShieldEffect.SetActive(true);
                ShowLabel("Shield!");
                break;
            case PowerupType.Magnet:
                RunnerSoundManager.Play(RunnerSoundManager.PUP_MAGNET);
                m_MagnetEffect.SetActive(true);
                // Counts from now, so a second magnet restarts the time instead of adding to what
                // is left.
                m_MagnetEnd = Timer + a_Powerup.Duration;
                ShowLabel("Magnet!");
                break;
            case PowerupType.BigCoin:
                RunnerSoundManager.Play(RunnerSoundManager.BIG_COIN);
                MiniGameCallout.Show("Big Gem!", Centre + Vector3.UnitY * .5f);
                // Goes the same way as ordinary gems, so it raises the score and may itself start
                // a sprint.
                AddCoin(a_Powerup.Value);
                break;
        }
    }
}
