/*
 * Moves one dropped object and decides how it ends. Each frame it falls, then is either caught, if
 * the player reaches it during play, or broken on the ground. Both endings go through Land, which
 * stops the falling, before they report to the game manager; the object then destroys itself after
 * a short animation or delay.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

public enum EStatueType
{
    Normal,
    Bomb,
    Health,
}

/// <summary>A statue, bomb or heart that falls until the player catches it or it reaches the ground.</summary>
public sealed class FallingStatue : Component
{
    const float SHRINK_SECONDS = .25f,
        RUBBLE_SECONDS = 3,
        SWAY_RADIANS = .18f;

    /// <summary>World units per second.</summary>
    [Authored]
    float m_FallSpeed = 5;

    [Authored]
    int m_Points = 10;

    [Authored]
    EStatueType m_StatueType;

    [Authored]
    AudioClip? m_CollectSound,
        m_BreakSound;

    [Authored]
    string m_CollectEffect = "",
        m_BreakEffect = "";

    SceneObject m_Solid,
        m_LandingMark;
    SceneObject? m_Broken;

    public int Points => m_Points;
    public EStatueType StatueType => m_StatueType;
    public bool IsFalling { get; private set; } = true;

    /// <summary>
    /// Found among the ancestors, so a statue must be created beneath the manager's object.
    /// </summary>
    MiniGameManager_FallingStatues Game => Owner.Above<MiniGameManager_FallingStatues>()!;

    protected override void OnFrame()
    {
        if (!IsFalling)
            return;
        float ground = Game.PlayAreaMin.Y;
        Vector3 position = Owner.Position;
        // Clamped so that a long frame cannot carry the statue below the ground.
        position.Y = MathF.Max(ground, position.Y - m_FallSpeed * Clock.Delta);
        Owner.Position = position;
        m_LandingMark.Position = position with { Y = ground };
        // The sway follows the height rather than time, and peaks at .18 radians, about 10
        // degrees.
        m_Solid.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin(position.Y) * SWAY_RADIANS);

        // The catch is tested first, so a statue that touches the ground within the player's reach
        // still counts as caught.
        if (Game.IsPlaying && Game.Player.Reaches(this))
            Collect();
        else if (position.Y <= ground)
            Break();
    }

    void Collect()
    {
        Land(m_CollectSound, m_CollectEffect);
        Game.CaughtStatue(this);
        StartRoutine(ShrinkIntoBasket());
    }

    void Break()
    {
        Land(m_BreakSound, m_BreakEffect);
        Game.MissedStatue(this);
        m_Solid.SetActive(false);
        m_Broken?.SetActive(true);
        Delay.Seconds(RUBBLE_SECONDS, Owner.Destroy, this);
    }

    void Land(AudioClip? a_Sound, string a_Effect)
    {
        IsFalling = false;
        m_LandingMark.SetActive(false);
        AudioManager.Instance?.PlaySound(a_Sound);
        Particles.Once(a_Effect, Owner.Position);
    }

    IEnumerator ShrinkIntoBasket()
    {
        Vector3 start = Owner.Position;
        for (float time = 0; time < SHRINK_SECONDS; time += Clock.Delta)
        {
            float share = time / SHRINK_SECONDS;
            // The basket's position is read anew each frame, so the statue follows a running
            // player. Halfway through, the share is .5 and the scale 1 - .25 = .75.
            Owner.Position = Vector3.Lerp(start, Game.Player.BasketPosition, share);
            Owner.LocalScale = new(1 - share * share);
            yield return null;
        }
        Owner.Destroy();
    }
}
