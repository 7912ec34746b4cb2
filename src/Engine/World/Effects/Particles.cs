using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Plays an effect at its object's place.</summary>
public sealed class Particles : Component
{
    const int MOST = 400;
    static readonly List<Particles> s_Shown = [];

    sealed class Piece
    {
        public Emission Emission = null!;
        public Vector3 Place,
            Speed;
        public float Age,
            Life,
            Size,
            Angle;
    }

    [Authored]
    string m_Effect = "";

    [Authored]
    bool m_PlayAtOnce;
    readonly List<Piece> m_Pieces = [];
    readonly List<(Emission Emission, int Made)> m_Streams = [];
    float m_Time;
    bool m_GoesWhenDone;

    /// <summary>All that may have something to draw.</summary>
    public static IReadOnlyList<Particles> Shown => s_Shown;

    /// <summary>The effect's name in the assets.</summary>
    public string Effect
    {
        get => m_Effect;
        set => m_Effect = value;
    }

    /// <summary>Larger pieces, and a wider place from which they come.</summary>
    public float Size { get; set; } = 1;
    public float Radius { get; set; } = 1;

    /// <summary>Another model than the effect's own, such as the coin of the era.</summary>
    public string? Replacement { get; set; }

    /// <summary>New pieces still come.</summary>
    public bool IsPlaying => m_Streams.Count > 0;

    /// <summary>New pieces still come, or old ones still fly.</summary>
    public bool IsAlive => IsPlaying || m_Pieces.Count > 0;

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
        m_Streams.Clear();
        m_Time = 0;
        if (Effects.All.TryGetValue(m_Effect, out Emission[]? emissions))
        {
            foreach (Emission emission in emissions)
                m_Streams.Add((emission, 0));
        }
        else
        {
            Log.Error($"There is no effect '{m_Effect}'.", this);
        }
    }

    /// <summary>No new pieces come; those that fly go on.</summary>
    public void Stop() => m_Streams.Clear();

    public void Clear()
    {
        Stop();
        m_Pieces.Clear();
    }

    /// <summary>Plays an effect once; its object goes when the last piece is gone.</summary>
    public static Particles Once(string a_Effect, Vector3 a_Place, SceneObject? a_Parent = null)
    {
        SceneObject thing = new(a_Effect, a_Parent) { Position = a_Place };
        Particles particles = thing.Add<Particles>();
        particles.Effect = a_Effect;
        particles.m_GoesWhenDone = true;
        particles.Play();
        return particles;
    }

    protected internal override void OnFrame()
    {
        float seconds = Clock.Delta;
        m_Time += seconds;
        for (int i = m_Streams.Count - 1; i >= 0; i--)
        {
            (Emission? emission, int made) = m_Streams[i];
            int due = emission.Over <= 0 ? emission.Count : (int)(m_Time / emission.Over * emission.Count) + 1;
            if (!emission.Loops)
                due = Math.Min(due, emission.Count);
            // After a long frame a loop does not catch up.
            for (made = Math.Max(made, due - emission.Count); made < due; made++)
                Make(emission);
            if (made >= emission.Count && !emission.Loops)
                m_Streams.RemoveAt(i);
            else
                m_Streams[i] = (emission, made);
        }
        foreach (Piece piece in m_Pieces)
        {
            piece.Age += seconds;
            piece.Speed.Y -= piece.Emission.Fall * seconds;
            piece.Place += piece.Speed * seconds;
            piece.Angle += piece.Emission.Spin * seconds;
        }
        m_Pieces.RemoveAll(static p => p.Age >= p.Life);
        if (m_GoesWhenDone && !IsAlive)
            Owner.Destroy();
    }

    void Make(Emission a_Emission)
    {
        if (m_Pieces.Count >= MOST)
            return;
        float angle = Chance.Between(0, MathF.Tau),
            from = MathF.Sqrt(Chance.Share()) * a_Emission.Spread * Radius;
        Vector3 way = new(MathF.Cos(angle), 0, MathF.Sin(angle));
        static float Between(Vector2 a_Range) => Chance.Between(a_Range.X, a_Range.Y);
        m_Pieces.Add(
            new()
            {
                Emission = a_Emission,
                Life = Between(a_Emission.Life),
                Size = Between(a_Emission.Size) * Size,
                Angle = Chance.Between(0, 360),
                Place = Owner.Position + a_Emission.At + way * from,
                Speed = way * Between(a_Emission.Out) + new Vector3(0, Between(a_Emission.Up), 0),
            }
        );
    }

    /// <summary>The pieces as they are now: the model and its way into the world.</summary>
    public IEnumerable<(Shape Shape, Matrix4x4 Place)> Pieces
    {
        get
        {
            foreach (Piece piece in m_Pieces)
            {
                Task<Shape> building = ModelLibrary.Current.Get(Replacement ?? piece.Emission.Model, Model.CommonPalette);
                if (!building.IsCompletedSuccessfully)
                    continue;
                float age = piece.Age / piece.Life,
                    size = piece.Emission.Swells
                        ? (.4f + .6f * age) * MathF.Min(1, (1 - age) * 4)
                        : MathF.Min(1, age * 8) * MathF.Min(1, (1 - age) * 2.5f);
                float spin = piece.Emission.Spin == 0 ? 0 : piece.Angle * MathF.PI / 180;
                yield return (
                    building.Result,
                    building.Result.Placement
                        * Matrix4x4.CreateScale(piece.Size * size)
                        * Matrix4x4.CreateRotationY(spin)
                        * Matrix4x4.CreateTranslation(piece.Place)
                );
            }
        }
    }
}
