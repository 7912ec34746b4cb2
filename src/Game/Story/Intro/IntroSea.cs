/*
 * Animates the sea, the raft's deck, a leaping fish and the weather from two values that the film
 * sets, Storm and Speed. Each frame first advances m_Time, from which the rocking, the wave
 * heights and the fish are computed. Colours are blended from the calm ones recorded at creation,
 * so lowering Storm to 0 brings the calm look back.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The water and weather of the opening film. Waves drift past the raft, so that it seems to sail while it stays in place.
/// </summary>
public sealed class IntroSea : Component
{
    const int WAVE_COUNT = 70;
    const float FIELD_WIDTH = 90;
    const float FIELD_LENGTH = 70;
    const float FIELD_AHEAD = 16;
    const float RAFT_HALF_WIDTH = 7.5f;
    const float FISH_INTERVAL_SECONDS = 2.6f;
    const float FISH_LEAP_SECONDS = 1.2f;

    static readonly Colour s_StormLight = new(190, 196, 228),
        s_StormSky = new(74, 86, 132),
        s_StormHorizon = new(128, 150, 178),
        s_StormCloud = new(96, 104, 140);

    Camera m_Camera;
    SceneObject m_Deck,
        m_Waves,
        m_Clouds,
        m_Fish,
        m_Rain;
    Colour m_CalmSky,
        m_CalmHorizon;
    float m_Time;

    /// <summary>From 0 for a calm morning to 1.</summary>
    public float Storm { get; set; }

    /// <summary>How fast the waves pass, in units a second.</summary>
    public float Speed { get; set; } = 2.5f;

    protected override void OnCreated()
    {
        m_CalmSky = m_Camera.Sky;
        m_CalmHorizon = m_Camera.Background;
        for (int i = 0; i < WAVE_COUNT; i++)
        {
            SceneObject wave = new("Wave", m_Waves);
            wave.Add<Model>().Name = "SeaWave";
            // Waves alternate between the two sides, at least RAFT_HALF_WIDTH from the middle, so
            // that none passes through the raft. Along z they start evenly spaced, one unit apart,
            // from 16 down to -53.
            float side = i % 2 == 0 ? 1 : -1;
            wave.LocalPosition = new(
                side * Chance.Between(RAFT_HALF_WIDTH, FIELD_WIDTH / 2),
                0,
                FIELD_AHEAD - FIELD_LENGTH * i / WAVE_COUNT
            );
        }
    }

    /// <summary>
    /// The sunlight is not part of this component, so the storm's tint would otherwise outlast the
    /// film.
    /// </summary>
    protected override void OnDestroyed() => Sunlight.Current?.Colour = Colour.White;

    protected override void OnFrame()
    {
        m_Time += Clock.Delta;
        RockRaft();
        MoveWaves();
        MoveFish();
        ShowWeather();
    }

    /// <summary>Near the beach they would lie on the land.</summary>
    public void HideWaves() => m_Waves.SetActive(false);

    void RockRaft()
    {
        float strength = 1 + 4 * Storm;
        // Adding 1 to the sine keeps the deck at or above its resting height: it rises by 0 to .16
        // in calm water and by 0 to .8 in a full storm.
        m_Deck.LocalPosition = new(0, .08f * strength * (1 + MathF.Sin(m_Time * 2.1f)), 0);
        m_Deck.LocalRotation = Quaternion.CreateFromYawPitchRoll(
            0,
            .025f * strength * MathF.Sin(m_Time * 1.7f),
            .035f * strength * MathF.Sin(m_Time * 2.3f)
        );
    }

    void MoveWaves()
    {
        foreach (SceneObject wave in m_Waves.Children)
        {
            Vector3 place = wave.LocalPosition;
            place.Z -= Speed * (1 + Storm) * Clock.Delta;
            // A wave that leaves the rear end re-enters at the front, keeping its overshoot so
            // that the spacing holds. Its size is near zero at both ends, which hides the jump.
            if (place.Z < FIELD_AHEAD - FIELD_LENGTH)
                place.Z += FIELD_LENGTH;
            wave.LocalPosition = place;
            // Waves grow from nothing at both ends of the field.
            float size = Math.Clamp(3 * MathF.Sin(MathF.PI * (FIELD_AHEAD - place.Z) / FIELD_LENGTH), .01f, 1);
            float width = .55f + 1.1f * Storm;
            float height = (.45f + 1.4f * Storm) * (1 + .3f * MathF.Sin(m_Time * 2 + place.X));
            wave.LocalScale = size * new Vector3(width, height, width);
        }
    }

    void MoveFish()
    {
        // Share of the leap that is done; 1 or more means that the fish is under water. At 3.2
        // seconds the cycle is at .6, so leap is .5 and the fish is at its highest, 2.85.
        float leap = m_Time % FISH_INTERVAL_SECONDS / FISH_LEAP_SECONDS;
        bool isLeaping = leap < 1 && Storm == 0;
        // The state differs from the last frame's when a leap starts or ends, so both get a
        // splash, but not once the waves are hidden.
        if (isLeaping != m_Fish.ActiveSelf && m_Waves.Active)
            Particles.Once("Splash", m_Fish.Position, m_Waves);
        m_Fish.SetActive(isLeaping);
        if (!isLeaping)
            return;
        m_Fish.LocalPosition = new(-8.5f + 3.5f * leap, 13 * leap * (1 - leap) - .4f, 1);
        m_Fish.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 1.2f - 2.4f * leap);
    }

    void ShowWeather()
    {
        Sunlight.Current!.Colour = Colour.Mix(Colour.White, s_StormLight, Storm);
        m_Camera.Sky = Colour.Mix(m_CalmSky, s_StormSky, Storm);
        m_Camera.Background = Colour.Mix(m_CalmHorizon, s_StormHorizon, Storm);
        m_Rain.SetActive(Storm > .5f);
        foreach (Model cloud in m_Clouds.AllBelow<Model>())
        {
            cloud.Tint(s_StormCloud, Storm);
            cloud.Size = 1 + 1.4f * Storm;
        }
    }
}
