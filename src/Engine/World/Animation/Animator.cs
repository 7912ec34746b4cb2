using System.Numerics;

namespace Pobbles.Engine;

/// <summary>How a model's parts stand at a moment.</summary>
public sealed class Stance(int a_Parts)
{
    public readonly Matrix4x4[] Parts = new Matrix4x4[a_Parts];

    /// <summary>The parts that are seen, one bit each.</summary>
    public uint Shown;

    /// <summary>How high the whole model is above the ground.</summary>
    public float Lift;
}

/// <summary>Plays a model's motions: by triggers, and by itself as its numbers and truth values say.</summary>
public sealed partial class Animator : Component
{
    static readonly List<Animator> s_Playing = [];

    readonly Dictionary<string, float> m_Numbers = [];
    readonly Dictionary<string, bool> m_Truths = [];
    Motions? m_Motions;
    Motion? m_Motion;
    Model? m_Model;
    Shape? m_Shape;
    float m_Time,
        m_Phase = -1;
    bool m_ByItself = true;

    /// <summary>A motion begins: raised for every trigger, also for the motion that is playing already.</summary>
    public event Action<string>? Entered;

    /// <summary>A moment of the motion that has a name.</summary>
    public event Action<string>? Reached;

    /// <summary>The name of the motion that is playing; empty when there is none.</summary>
    public string Playing => m_Motion?.Name ?? "";

    /// <summary>Seconds since the motion began.</summary>
    public float Time => m_Time;
    public float Length => m_Motion?.Length ?? 0;

    /// <summary>How fast everything runs.</summary>
    public float Speed { get; set; } = 1;

    protected internal override void OnEnabled() => s_Playing.Add(this);

    protected internal override void OnDisabled() => s_Playing.Remove(this);

    /// <summary>Plays the motion of that trigger now. A trigger that no motion answers is forgotten: none stays pending.</summary>
    public bool Trigger(string a_Name)
    {
        Learn();
        if (m_Motions?.Find(a_Name) is not { } motion)
        {
            // "Return to default" and the like: what the model does by itself is always there.
            Release();
            return false;
        }
        Begin(motion, false);
        return true;
    }

    /// <summary>Goes back to what the model does by itself.</summary>
    public void Release()
    {
        m_ByItself = true;
        if (ByItself() is { } motion && motion != m_Motion)
            Begin(motion, true);
    }

    public void SetNumber(string a_Name, float a_Value) => m_Numbers[a_Name] = a_Value;

    public float GetNumber(string a_Name) => m_Numbers.GetValueOrDefault(a_Name);

    public void SetTruth(string a_Name, bool a_Value) => m_Truths[a_Name] = a_Value;

    public bool GetTruth(string a_Name) => m_Truths.GetValueOrDefault(a_Name);

    bool Holds(string a_Name) => MathF.Abs(GetNumber(a_Name)) > .01f || GetTruth(a_Name);

    /// <summary>Moves all animators on; called once a frame, after the routines.</summary>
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

    /// <summary>Finds the motions of the model that is shown now.</summary>
    void Learn()
    {
        m_Model = m_Model.OrNone() ?? Get<Model>();
        if (m_Model?.Shape == m_Shape && m_Motions != null)
            return;
        m_Shape = m_Model?.Shape;
        m_Motions = m_Shape == null ? null : Motions.For(m_Shape.Kinds);
        Stance = null;
        m_Values = [];
    }

    /// <summary>The first motion whose condition holds, else the first without one that goes on for ever.</summary>
    Motion? ByItself()
    {
        if (m_Motions == null)
            return null;
        Motion? rest = null;
        foreach (Motion motion in m_Motions.All)
        {
            if (motion.While == null)
                rest ??= motion.Loops ? motion : null;
            else if (Holds(motion.While) != motion.WhileNot)
                return motion;
        }
        return rest;
    }

    void Begin(Motion a_Motion, bool a_ByItself)
    {
        Keep();
        (m_Motion, m_Time, m_ByItself) = (a_Motion, 0, a_ByItself);
        if (a_Motion.Sets is var (name, value))
            SetTruth(name, value);
        Entered.Raise(a_Motion.Name);
    }

    void Step(float a_Seconds)
    {
        Learn();
        if (m_Shape == null || m_Motions == null)
            return;
        // No two of a kind breathe or blink at the same moment.
        if (m_Phase < 0)
            (m_Phase, m_NextBlink) = (Chance.Between(0, 1.6f), Chance.Between(1, 6));
        if (m_ByItself && ByItself() is { } natural && natural != m_Motion)
        {
            Begin(natural, true);
            m_Time = m_Phase % natural.Length;
        }
        if (m_Motion is { } motion)
        {
            float before = m_Time;
            m_Time += a_Seconds * Speed * (motion.Pace == null || !m_Numbers.TryGetValue(motion.Pace, out float pace) ? 1 : pace);
            Tell(motion, before, m_Time);
            // A listener may have begun another motion.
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
        Hold(a_Seconds);
    }

    void Tell(Motion a_Motion, float a_From, float a_To)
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
