/*
 * Runs one spot as a routine that lasts for the round: wait, ask the manager what to show, stay up
 * until hit or out of time, then go down. GetHit only sets m_Hit, which the routine notices at its
 * next step; an enemy that is not hit in time costs a heart. IsActive holds the logical state, and
 * OnFrame eases the looks towards it, so a target can still be seen shrinking after it has stopped
 * counting. OnFirstFrame must run before the first round, as it supplies the start position and
 * the ring.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A spot of the gallery where an enemy, a heart or a bundle of arrows pops up now and then.</summary>
public sealed class ShootingGallery_Target : Component
{
    public enum TargetType
    {
        Enemy,
        Health,
        Ammo,
    }

    /// <summary>In world units. The width is a little more than a model's, so that near misses count.</summary>
    const float HALF_WIDTH = 1.4f,
        CENTRE_HEIGHT = 1.6f;
    const float POP_SECONDS = .2f;

    /// <summary>How far the target slides while it is up. Zero for one that stands still.</summary>
    [Authored]
    Vector3 m_Travel;
    SceneObject m_Looks,
        m_HealthTargetParent,
        m_AmmoTargetParent;
    SceneObject[] m_EnemyModels;
    ShootingGallery_TargetAttackUI? m_EnemyAttackBlip;
    Vector3 m_StartPosition;
    /// <summary>
    /// From 0, hidden, to 1, at full size.
    /// </summary>
    float m_ShownShare;
    bool m_Hit;

    public bool IsActive { get; private set; }
    public TargetType Type { get; private set; }
    public Vector3 Centre => Owner.Position + Vector3.UnitY * CENTRE_HEIGHT;

    MiniGameManager_ShootingGallery Game => Owner.Above<MiniGameManager_ShootingGallery>()!;

    public bool Covers(float a_ViewportX)
    {
        // Projects both edges at the current position, so the test follows a target that slides.
        Vector3 side = Vector3.UnitX * HALF_WIDTH;
        Camera camera = Camera.Main!;
        return a_ViewportX >= camera.WorldToView(Centre - side).X && a_ViewportX <= camera.WorldToView(Centre + side).X;
    }

    public void OnRoundStarted(RoundVals a_Round) => StartRoutine(PopUpRepeatedly(a_Round));

    public void OnRoundEnded()
    {
        // Stopping the routine first means that it can neither take a heart nor pop up again after
        // the round.
        StopRoutines();
        DeActivate();
    }

    public void GetHit()
    {
        // If the target has already gone down, the flag has no effect on the next appearance,
        // because Activate clears it.
        m_Hit = true;
        (string sound, string effect) = Type switch
        {
            TargetType.Health => ("Heart", "FlimboLoved"),
            TargetType.Ammo => ("CatchGold", "CollectEnergy"),
            _ => ("Hit", "SmokeRingPuffs"),
        };
        MiniGameSounds.Play(sound);
        Particles.Once(effect, Owner.Position);
    }

    protected override void OnFirstFrame()
    {
        m_StartPosition = Owner.Position;
        m_EnemyAttackBlip = Game.MinigameUI.CreateAttackBlip();
    }

    protected override void OnFrame()
    {
        // Moves by the frame's part of POP_SECONDS, so a target that goes down halfway through its
        // pop shrinks from the size it has reached.
        m_ShownShare = Math.Clamp(m_ShownShare + (IsActive ? 1 : -1) * Clock.Delta / POP_SECONDS, 0, 1);
        m_Looks.SetActive(m_ShownShare > 0);
        // The square root lets the width run ahead of the height: at a share of .25 the target is
        // half as wide but a quarter as high.
        m_Looks.LocalScale = new(MathF.Sqrt(m_ShownShare), m_ShownShare, MathF.Sqrt(m_ShownShare));
    }

    IEnumerator PopUpRepeatedly(RoundVals a_Round)
    {
        while (true)
        {
            yield return Wait.Seconds(Chance.Between(a_Round.minPopupTime, a_Round.maxPopupTime));
            TargetType type = Game.ChooseTargetType();
            // An enemy over the limit gives up its turn and waits a whole new interval. Hearts and
            // arrows are not held back by this limit.
            if (type == TargetType.Enemy && !Game.CanSpawnNewTarget())
                continue;

            Activate(type);
            float seconds = Chance.Between(a_Round.minActiveTime, a_Round.maxActiveTime);
            for (float time = 0; time < seconds && !m_Hit; time += Clock.Delta)
            {
                // Computed from the start position rather than added up, so each appearance begins
                // at the same place.
                Owner.Position = m_StartPosition + m_Travel * (time / seconds);
                if (Type == TargetType.Enemy)
                    m_EnemyAttackBlip!.Show(Centre, time / seconds);
                yield return null;
            }
            // Type outlasts this call, and the checks below rely on that. The target goes down
            // before a heart is taken, since LoseHealth may end the game and stop this routine.
            DeActivate();
            if (Type != TargetType.Enemy)
            {
                MiniGameSounds.Play("Vanish");
            }
            else if (!m_Hit)
            {
                MiniGameCallout.Show("Ouch!", Centre);
                Game.LoseHealth(1);
            }
        }
    }

    void Activate(TargetType a_Type)
    {
        Type = a_Type;
        IsActive = true;
        m_Hit = false;
        // Null for a heart or a bundle, which matches no model and so hides all the enemies.
        SceneObject? enemy = a_Type == TargetType.Enemy ? Chance.Of(m_EnemyModels) : null;
        foreach (SceneObject model in m_EnemyModels)
            model.SetActive(model == enemy);
        m_HealthTargetParent.SetActive(a_Type == TargetType.Health);
        m_AmmoTargetParent.SetActive(a_Type == TargetType.Ammo);
        MiniGameSounds.Play("Pop");
        Particles.Once("WhackHoleDust", m_StartPosition);
    }

    void DeActivate()
    {
        IsActive = false;
        // The ring is a separate object that the loop above no longer updates, so it has to be
        // hidden here.
        m_EnemyAttackBlip!.Owner.SetActive(false);
    }
}
