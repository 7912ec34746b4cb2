using System.Numerics;

namespace Pobbles.Game;

/// <summary>A 2D particle emitter for the UI, used for reward stars and spark trails.</summary>
public sealed class UIParticleController : Graphic
{
    struct Particle
    {
        public Vector2 Position,
            Speed;
        public float Age,
            Life,
            Size,
            Angle,
            Spin;
        public string Sprite;
    }

    [Authored]
    string[] m_Sprites = ["Icons/star"];

    /// <summary>Particles per second, and the emission time in seconds (0 emits until stopped).</summary>
    [Authored]
    float m_Rate = 40,
        m_Seconds = .5f;

    /// <summary>
    /// Size, speed and gravity (<c>m_Fall</c>) are in canvas units and seconds. Direction (90 is up) and spread are in degrees.
    /// </summary>
    [Authored]
    float m_PieceSize = 34,
        m_Speed = 420,
        m_Direction = 90,
        m_Spread = 360,
        m_Fall = 700,
        m_Life = 1.1f;

    [Authored]
    bool m_PlayOnStart = true,
        m_AutoDestroyWhenFinished;

    readonly List<Particle> m_Particles = [];
    float m_SecondsLeft,
        m_ParticlesDue;
    bool m_Playing,
        m_Played;

    /// <summary>Each particle shows one of these sprites, chosen at random.</summary>
    public string[] SpriteNames
    {
        get => m_Sprites;
        set => m_Sprites = value;
    }

    public Rect RectTransform => Rect;
    public bool IsAlive => m_Playing || m_Particles.Count > 0;

    protected override void OnFirstFrame()
    {
        if (m_PlayOnStart)
            Play();
    }

    public void Play()
    {
        m_Playing = true;
        m_Played = true;
        m_SecondsLeft = m_Seconds;
        m_ParticlesDue = 0;
    }

    /// <summary>Stops emitting. Existing particles live on.</summary>
    public void Stop() => m_Playing = false;

    protected override void OnFrame()
    {
        float delta = Clock.UnscaledDelta;
        for (int i = m_Particles.Count - 1; i >= 0; i--)
        {
            Particle particle = m_Particles[i];
            particle.Age += delta;
            particle.Speed.Y += m_Fall * delta;
            particle.Position += particle.Speed * delta;
            particle.Angle += particle.Spin * delta;
            if (particle.Age < particle.Life)
                m_Particles[i] = particle;
            else
                m_Particles.RemoveAt(i);
        }
        if (m_Playing)
            Emit(delta);
        if (m_AutoDestroyWhenFinished && m_Played && !IsAlive)
            Owner.Destroy();
    }

    void Emit(float a_Delta)
    {
        for (m_ParticlesDue += a_Delta * m_Rate; m_ParticlesDue >= 1; m_ParticlesDue--)
        {
            float angle = float.DegreesToRadians(m_Direction + Chance.Between(-.5f, .5f) * m_Spread);
            m_Particles.Add(
                new()
                {
                    Speed = new Vector2(MathF.Cos(angle), -MathF.Sin(angle)) * m_Speed * Chance.Between(.4f, 1),
                    Life = m_Life * Chance.Between(.7f, 1),
                    Size = Chance.Between(.6f, 1),
                    Spin = Chance.Between(-4f, 4f),
                    Sprite = Chance.Of(m_Sprites),
                }
            );
        }
        if (m_Seconds > 0 && (m_SecondsLeft -= a_Delta) <= 0)
            Stop();
    }

    protected override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        Area area = new(-m_PieceSize / 2, -m_PieceSize / 2, m_PieceSize, m_PieceSize);
        foreach (Particle particle in m_Particles)
        {
            Pose pose = a_Pose;
            // Particles shrink at the end of their life. Scaling by transform lets all of them share one rasterised sprite.
            float size = particle.Size * MathF.Min(1, (particle.Life - particle.Age) * 4);
            pose.ToPixels =
                Matrix3x2.CreateScale(size)
                * Matrix3x2.CreateRotation(particle.Angle)
                * Matrix3x2.CreateTranslation(Rect.Area.Centre + particle.Position)
                * pose.ToPixels;
            pose.Still = false;
            a_Painter.Whole(pose, area, Sprites.Get(particle.Sprite), "", 0, Shade.Normal, false, Tint);
        }
    }
}
