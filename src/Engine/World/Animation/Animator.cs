using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The pose of a model: one transform per part.</summary>
public sealed class Stance(int a_Parts)
{
    public readonly Matrix4x4[] Parts = new Matrix4x4[a_Parts];

    /// <summary>A bit mask of the visible parts.</summary>
    public uint Shown;

    /// <summary>The model's height above its rest position.</summary>
    public float Lift;
}

/// <summary>Plays a model's motions, either by trigger or automatically from its number and boolean parameters.</summary>
public sealed partial class Animator : Component
{
    static readonly List<Animator> s_Playing = [];

    readonly Dictionary<string, float> m_Numbers = [];
    readonly Dictionary<string, bool> m_Booleans = [];
    Motions? m_Motions;
    Motion? m_Motion;
    Model? m_Model;
    Shape? m_Shape;
    float m_Time,
        m_Phase = -1;
    bool m_IsAutomatic = true;

    /// <summary>Raised when a motion starts, also when a trigger restarts the current one.</summary>
    public event Action<string>? Entered;

    /// <summary>Raised when the motion reaches one of its named events.</summary>
    public event Action<string>? Reached;

    /// <summary>The name of the motion that is playing; empty when there is none.</summary>
    public string Playing => m_Motion?.Name ?? "";

    /// <summary>Seconds since the motion began.</summary>
    public float Time => m_Time;
    public float Length => m_Motion?.Length ?? 0;

    /// <summary>Playback speed multiplier.</summary>
    public float Speed { get; set; } = 1;

    protected internal override void OnEnabled() => s_Playing.Add(this);

    protected internal override void OnDisabled() => s_Playing.Remove(this);

    /// <summary>
    /// Starts the motion for a trigger. If there is none, returns false and falls back to the automatic motion; triggers never
    /// stay pending.
    /// </summary>
    public bool Trigger(string a_Name)
    {
        RefreshMotions();
        if (m_Motions?.Find(a_Name) is not { } motion)
        {
            // Triggers such as "return to default" have no motion of their own.
            Release();
            return false;
        }
        Begin(motion, false);
        return true;
    }

    /// <summary>Returns to the automatically selected motion.</summary>
    public void Release()
    {
        m_IsAutomatic = true;
        if (AutomaticMotion() is { } motion && motion != m_Motion)
            Begin(motion, true);
    }

    public void SetNumber(string a_Name, float a_Value) => m_Numbers[a_Name] = a_Value;

    public float GetNumber(string a_Name) => m_Numbers.GetValueOrDefault(a_Name);

    public void SetTruth(string a_Name, bool a_Value) => m_Booleans[a_Name] = a_Value;

    public bool GetTruth(string a_Name) => m_Booleans.GetValueOrDefault(a_Name);

    bool IsSet(string a_Name) => MathF.Abs(GetNumber(a_Name)) > .01f || GetTruth(a_Name);

    /// <summary>Advances all animators. Called once per frame, after the routines.</summary>
    internal static void Frames()
    {
        for (int i = 0; i < s_Playing.Count; i++)
        {
            Animator animator = s_Playing[i];
            try
            {
                animator.Step(Clock.Delta);
            }
            catch (Exception e)
            {
                Log.Error(e, animator);
            }
        }
    }

    /// <summary>Looks up the motions again if the model's shape has changed.</summary>
    void RefreshMotions()
    {
        m_Model = m_Model.OrNone() ?? Get<Model>();
        Shape? shape = m_Model?.ReadyShape;
        if (shape == m_Shape && shape != null)
            return;
        m_Shape = shape;
        m_Motions = m_Model?.Motions;
        Stance = null;
        m_Values = [];
    }

    /// <summary>The first motion whose condition is true, else the first looping motion without a condition.</summary>
    Motion? AutomaticMotion()
    {
        if (m_Motions == null)
            return null;
        Motion? rest = null;
        foreach (Motion motion in m_Motions.All)
        {
            if (motion.While == null)
                rest ??= motion.Loops ? motion : null;
            else if (IsSet(motion.While) != motion.WhileNot)
                return motion;
        }
        return rest;
    }

    void Begin(Motion a_Motion, bool a_IsAutomatic)
    {
        StartBlend();
        m_Motion = a_Motion;
        m_Time = 0;
        m_IsAutomatic = a_IsAutomatic;
        if (a_Motion.Sets is var (name, value))
            SetTruth(name, value);
        Entered.Raise(a_Motion.Name);
    }

    void Step(float a_Seconds)
    {
        RefreshMotions();
        if (m_Motions == null)
            return;
        // A random phase keeps identical models from breathing and blinking in sync.
        if (m_Phase < 0)
        {
            m_Phase = Chance.Between(0, 1.6f);
            m_NextBlink = Chance.Between(1, 6);
        }
        if (m_IsAutomatic && AutomaticMotion() is { } automatic && automatic != m_Motion)
        {
            Begin(automatic, true);
            m_Time = m_Phase % automatic.Length;
        }
        if (m_Motion is { } motion)
        {
            float before = m_Time;
            float pace = motion.Pace == null ? 1 : m_Numbers.GetValueOrDefault(motion.Pace, 1);
            m_Time += a_Seconds * Speed * pace;
            RaiseEvents(motion, before, m_Time);
            // An event handler may have started another motion.
            if (m_Motion == motion && m_Time >= motion.Length)
            {
                if (motion.Loops)
                    m_Time %= motion.Length;
                else if (motion.Then != null)
                    Begin(m_Motions.Find(motion.Then)!, false);
                else
                    Release();
            }
        }
        if (m_Shape != null)
            UpdatePose(a_Seconds);
    }

    void RaiseEvents(Motion a_Motion, float a_From, float a_To)
    {
        foreach ((float time, string name) in a_Motion.Events)
        {
            if (m_Motion != a_Motion)
                return;
            if (time >= a_From && time < a_To)
                Reached.Raise(name);
        }
    }
}
