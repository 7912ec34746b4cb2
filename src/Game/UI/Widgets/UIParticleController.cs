using System.Numerics;

namespace Pobbles.Game;

/// <summary>Small pictures that fly out of a place of the interface and fall: stars of a reward, sparks behind something that flies.</summary>
public sealed class UIParticleController : Graphic
{
    struct Piece
    {
        public Vector2 At,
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

    /// <summary>So many a second, for so long; without a time until it is stopped.</summary>
    [Authored]
    float m_Rate = 40,
        m_Seconds = .5f;

    /// <summary>Canvas units, per second where it is a speed. They fly to all sides, or to one with the spread in degrees.</summary>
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

    readonly List<Piece> m_Pieces = [];
    float m_Left,
        m_Due;
    bool m_Playing,
        m_Played;

    public Rect RectTransform => Rect;
    public bool IsAlive => m_Playing || m_Pieces.Count > 0;

    protected override void OnFirstFrame()
    {
        if (m_PlayOnStart)
            Play();
    }

    public void Play() => (m_Playing, m_Played, m_Left, m_Due) = (true, true, m_Seconds, 0);

    /// <summary>No new ones come; those that fly go on.</summary>
    public void Stop() => m_Playing = false;

    protected override void OnFrame()
    {
        float delta = Clock.UnscaledDelta;
        for (int i = m_Pieces.Count - 1; i >= 0; i--)
        {
            Piece piece = m_Pieces[i];
            piece.Age += delta;
            piece.Speed.Y += m_Fall * delta;
            piece.At += piece.Speed * delta;
            piece.Angle += piece.Spin * delta;
            if (piece.Age < piece.Life)
                m_Pieces[i] = piece;
            else
                m_Pieces.RemoveAt(i);
        }
        if (m_Playing)
            Emit(delta);
        if (m_AutoDestroyWhenFinished && m_Played && !IsAlive)
            Owner.Destroy();
    }

    void Emit(float a_Delta)
    {
        for (m_Due += a_Delta * m_Rate; m_Due >= 1; m_Due--)
        {
            float angle = float.DegreesToRadians(m_Direction + Chance.Between(-.5f, .5f) * m_Spread);
            m_Pieces.Add(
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
        if (m_Seconds > 0 && (m_Left -= a_Delta) <= 0)
            Stop();
    }

    protected override void Draw(IPainter a_Painter, in Pose a_Pose)
    {
        Area area = new(-m_PieceSize / 2, -m_PieceSize / 2, m_PieceSize, m_PieceSize);
        foreach (Piece piece in m_Pieces)
        {
            Pose pose = a_Pose;
            // They shrink away. All are drawn at one size, so that a single picture serves them.
            float size = piece.Size * MathF.Min(1, (piece.Life - piece.Age) * 4);
            pose.ToPixels =
                Matrix3x2.CreateScale(size)
                * Matrix3x2.CreateRotation(piece.Angle)
                * Matrix3x2.CreateTranslation(Rect.Area.Centre + piece.At)
                * pose.ToPixels;
            pose.Still = false;
            a_Painter.Whole(pose, area, Sprites.Get(piece.Sprite), "", 0, Shade.Normal, false, Tint);
        }
    }
}
