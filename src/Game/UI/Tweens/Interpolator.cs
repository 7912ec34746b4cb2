/*
 * Turns elapsed time into an eased value: Compute advances one linear progress value, which Point
 * reads through the chosen curve, so easing never affects when Completed turns true.
 */
namespace Pobbles.Game;

/// <summary>Progress from 0 to 1 with an easing mode. This is a struct, so copies advance independently.</summary>
public struct Interpolator
{
    public enum Mode
    {
        Linear,
        Smooth,
        Accelerative,
        Decelerative,
    }

    float m_LerpPoint;

    public Interpolator(Mode a_Mode) => InterpolationMode = a_Mode;

    public Mode InterpolationMode { get; set; }
    public readonly bool Completed => m_LerpPoint >= 1;

    public readonly float Point =>
        InterpolationMode switch
        {
            Mode.Smooth => Smooth,
            Mode.Accelerative => Accelerative,
            Mode.Decelerative => Decelerative,
            _ => m_LerpPoint,
        };

    public readonly float Linear => m_LerpPoint;
    /// <summary>
    /// The ends are held at 0 and 1 even when progress was not clamped; 0.25 gives 0.15625.
    /// </summary>
    public readonly float Smooth =>
        m_LerpPoint <= 0 ? 0
        : m_LerpPoint >= 1 ? 1
        : m_LerpPoint * m_LerpPoint * (3 - 2 * m_LerpPoint);
    public readonly float Accelerative => m_LerpPoint * m_LerpPoint;
    /// <summary>
    /// Unclamped progress past 1 makes this fall again: 0.5 and 1.5 both give 0.75.
    /// </summary>
    public readonly float Decelerative => 1 - (1 - m_LerpPoint) * (1 - m_LerpPoint);

    /// <summary>Advances and returns the linear progress. Pass 1 / duration as the scalar.</summary>
    public float Compute(float a_DeltaTime, float a_Scalar, bool a_Clamp)
    {
        // With a 2 second duration the scalar is 0.5, so a 0.1 second frame adds 0.05.
        m_LerpPoint += a_DeltaTime * a_Scalar;
        if (a_Clamp)
            m_LerpPoint = Math.Clamp(m_LerpPoint, 0, 1);
        return m_LerpPoint;
    }

    /// <summary>
    /// Keeps the easing mode.
    /// </summary>
    public void Reset() => m_LerpPoint = 0;
}
