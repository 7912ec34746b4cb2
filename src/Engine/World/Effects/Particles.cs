using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Plays a particle effect at its object's position.</summary>
public sealed class Particles : Component
{
    const int MAX_PARTICLES = 400;
    static readonly List<Particles> s_Shown = [];

    sealed class Particle
    {
        public Emission Emission = null!;
        public Vector3 Place,
            Velocity;
        public float Age,
            Life,
            Size,
            Angle;
    }

    [Authored]
    string m_Effect = "";

    [Authored]
    bool m_PlayAtOnce;
    readonly List<Particle> m_Particles = [];
    readonly List<(Emission Emission, int Emitted)> m_Emitters = [];
    float m_Time;
    bool m_DestroyWhenDone;

    /// <summary>All enabled instances, for the renderer.</summary>
    public static IReadOnlyList<Particles> Shown => s_Shown;

    /// <summary>The effect's name in the assets.</summary>
    public string Effect
    {
        get => m_Effect;
        set => m_Effect = value;
    }

    /// <summary>Multiplies the size of the particles.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Multiplies the radius of the area in which particles spawn.</summary>
    public float Radius { get; set; } = 1;

    /// <summary>A model that overrides the effect's own, such as the era's coin.</summary>
    public string? Replacement { get; set; }

    /// <summary>True while particles are being emitted.</summary>
    public bool IsPlaying => m_Emitters.Count > 0;

    /// <summary>True while particles are being emitted or still exist.</summary>
    public bool IsAlive => IsPlaying || m_Particles.Count > 0;

    protected internal override void OnEnabled()
    {
        s_Shown.Add(this);
        if (m_PlayAtOnce)
            Play();
    }

    protected internal override void OnDisabled()
    {
        s_Shown.Remove(this);
        Clear();
    }

    public void Play()
    {
        m_Emitters.Clear();
        m_Time = 0;
        if (Effects.All.TryGetValue(m_Effect, out Emission[]? emissions))
        {
            foreach (Emission emission in emissions)
                m_Emitters.Add((emission, 0));
        }
        else
        {
            Log.Error($"There is no effect '{m_Effect}'.", this);
        }
    }

    /// <summary>Stops emitting. Existing particles finish their lifetime.</summary>
    public void Stop() => m_Emitters.Clear();

    public void Clear()
    {
        Stop();
        m_Particles.Clear();
    }

    /// <summary>Plays an effect on a new object, which is destroyed when the last particle has expired.</summary>
    public static Particles Once(string a_Effect, Vector3 a_Place, SceneObject? a_Parent = null)
    {
        SceneObject owner = new(a_Effect, a_Parent) { Position = a_Place };
        Particles particles = owner.Add<Particles>();
        particles.Effect = a_Effect;
        particles.m_DestroyWhenDone = true;
        particles.Play();
        return particles;
    }

    protected internal override void OnFrame()
    {
        float seconds = Clock.Delta;
        m_Time += seconds;
        for (int i = m_Emitters.Count - 1; i >= 0; i--)
        {
            (Emission? emission, int emitted) = m_Emitters[i];
            int due = emission.Over <= 0 ? emission.Count : (int)(m_Time / emission.Over * emission.Count) + 1;
            if (!emission.Loops)
                due = Math.Min(due, emission.Count);
            // After a long frame, emit at most one cycle of a loop.
            for (emitted = Math.Max(emitted, due - emission.Count); emitted < due; emitted++)
                Emit(emission);
            if (emitted >= emission.Count && !emission.Loops)
                m_Emitters.RemoveAt(i);
            else
                m_Emitters[i] = (emission, emitted);
        }
        foreach (Particle particle in m_Particles)
        {
            particle.Age += seconds;
            particle.Velocity.Y -= particle.Emission.Fall * seconds;
            particle.Place += particle.Velocity * seconds;
            particle.Angle += particle.Emission.Spin * seconds;
        }
        m_Particles.RemoveAll(static p => p.Age >= p.Life);
        if (m_DestroyWhenDone && !IsAlive)
            Owner.Destroy();
    }

    void Emit(Emission a_Emission)
    {
        if (m_Particles.Count >= MAX_PARTICLES)
            return;
        float angle = Chance.Between(0, MathF.Tau),
            from = MathF.Sqrt(Chance.Share()) * a_Emission.Spread * Radius;
        Vector3 direction = new(MathF.Cos(angle), 0, MathF.Sin(angle));
        static float Between(Vector2 a_Range) => Chance.Between(a_Range.X, a_Range.Y);
        m_Particles.Add(
            new()
            {
                Emission = a_Emission,
                Life = Between(a_Emission.Life),
                Size = Between(a_Emission.Size) * Size,
                Angle = Chance.Between(0, 360),
                Place = Owner.Position + a_Emission.At + direction * from,
                Velocity = direction * Between(a_Emission.Out) + new Vector3(0, Between(a_Emission.Up), 0),
            }
        );
    }

    /// <summary>The number of live particles.</summary>
    public int Count => m_Particles.Count;

    /// <summary>A live particle's model and world transform.</summary>
    public (string Model, Matrix4x4 Place) this[int a_Index]
    {
        get
        {
            Particle particle = m_Particles[a_Index];
            float age = particle.Age / particle.Life,
                size = particle.Emission.Swells
                    ? (.4f + .6f * age) * MathF.Min(1, (1 - age) * 4)
                    : MathF.Min(1, age * 8) * MathF.Min(1, (1 - age) * 2.5f);
            float spin = particle.Emission.Spin == 0 ? 0 : particle.Angle * MathF.PI / 180;
            Matrix4x4 place = Matrix4x4.CreateScale(particle.Size * size) * Matrix4x4.CreateRotationY(spin);
            place.Translation = particle.Place;
            return (Replacement ?? particle.Emission.Model, place);
        }
    }
}
