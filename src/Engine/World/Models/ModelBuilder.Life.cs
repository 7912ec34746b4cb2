/*
 * Keeps a model's movements, pivots and chimneys beside its solids. Add sends the matching lines
 * here, and movements and pivots are stored by part index. Use calls AdoptLife to carry over those
 * of a nested model, Resize calls ResizeLife to scale them with the header's size, and Build reads
 * movements and pivots through MovementOf and PivotOf. These two derive a twin's values from its
 * partner's, so a twin needs no lines of its own.
 */
using System.Numerics;

namespace Pobbles.Engine;

// The lines that make a part move, set its pivot, or add smoke.
sealed partial class ModelBuilder
{
    /// <summary>Moving parts of used models stay separate only up to this many parts, which leaves room for the model's own.</summary>
    const int MAX_USED_PARTS = Shape.MAX_PARTS - 8;

    readonly Dictionary<int, PartMovement> m_Movements = [];
    readonly Dictionary<int, Vector3> m_Pivots = [];
    readonly List<Chimney> m_Chimneys = [];

    static bool IsMovement(string a_Word) => a_Word is "turns" or "sways" or "bobs" or "flickers" or "pivot";

    void AddMovement(string a_Kind, Words a_Line, int a_Part)
    {
        if (a_Part == BODY)
            throw a_Line.Error($"expected a part before '{a_Kind}', as in 'wheel: {a_Kind}'");
        // Apart from case, the words in IsMovement other than pivot must be names of MovementKind,
        // or Enum.Parse throws. A later line for a part replaces an earlier one, so a model can
        // override its base, whose lines Fill adds first.
        if (a_Kind != "pivot")
            m_Movements[a_Part] = ReadMovement(Enum.Parse<MovementKind>(a_Kind, true), a_Line);
        // Take runs first, so 'pivot 0 1 0' and 'pivot at 0 1 0' read the same three numbers.
        if (a_Line.Take("at") || a_Kind == "pivot")
            m_Pivots[a_Part] = new(a_Line.Numbers(3, 3, "x, y and z"));
        if (!a_Line.End)
            throw a_Line.Error($"expected 'at' or the end of the line, found '{a_Line.Ahead}'");
    }

    static PartMovement ReadMovement(MovementKind a_Kind, Words a_Line)
    {
        // The reads follow the order of the words: 'turns x 4' is an axis and seconds, 'bobs .2 3'
        // an amount and seconds.
        Vector3 axis = a_Kind is MovementKind.Turns or MovementKind.Sways ? ReadAxis(a_Line) : Vector3.UnitY;
        float amount = a_Kind == MovementKind.Turns ? 0 : a_Line.Number("how far");
        float seconds = a_Line.Number("the seconds of one cycle");
        return seconds == 0 ? throw a_Line.Error("expected seconds other than 0") : new(a_Kind, axis, amount, seconds);
    }

    static Vector3 ReadAxis(Words a_Line) =>
        a_Line.Next("x, y or z") switch
        {
            "x" => Vector3.UnitX,
            "y" => Vector3.UnitY,
            "z" => Vector3.UnitZ,
            string other => throw a_Line.Error($"expected x, y or z, found '{other}'"),
        };

    void AddChimney(Words a_Line)
    {
        float size = a_Line.Number("the size of the puffs");
        // The whole line is read before the level is tested, so a mistake in it is reported at
        // every level.
        Modifiers modifiers = ReadModifiers(a_Line);
        if (a_Level >= modifiers.From && a_Level <= modifiers.Until)
            m_Chimneys.Add(new(modifiers.At, size));
    }

    /// <summary>The authored pivot of a part, else the centre of its bounds. A twin mirrors its partner's.</summary>
    Vector3 PivotOf(int a_Part)
    {
        // A twin has its partner's name and IndexOf finds the first: with 'hand' at 3 and 4, both
        // look up 3.
        if (m_Pivots.TryGetValue(m_Parts.IndexOf(m_Parts[a_Part]), out Vector3 pivot))
            return m_Twins[a_Part] ? pivot with { X = -pivot.X } : pivot;
        List<Solid> solids = m_Solids.FindAll(a_Solid => a_Solid.Part == a_Part);
        if (solids.Count == 0)
            return Vector3.Zero;
        Vector3 low = solids.Select(a_Solid => a_Solid.Low).Aggregate(Vector3.Min);
        Vector3 high = solids.Select(a_Solid => a_Solid.High).Aggregate(Vector3.Max);
        return (low + high) / 2;
    }

    PartMovement? MovementOf(int a_Part)
    {
        PartMovement? movement = m_Movements.GetValueOrDefault(m_Parts.IndexOf(m_Parts[a_Part]));
        return m_Twins[a_Part] ? movement?.Mirrored : movement;
    }

    void ResizeLife()
    {
        foreach (int part in m_Pivots.Keys.ToArray())
            m_Pivots[part] *= m_Size;
        foreach (int part in m_Movements.Keys.ToArray())
            m_Movements[part] = m_Movements[part].Transformed(Matrix4x4.Identity, m_Size);
        for (int i = 0; i < m_Chimneys.Count; i++)
            m_Chimneys[i] = new(m_Chimneys[i].Place * m_Size, m_Chimneys[i].Size * m_Size);
    }

    /// <summary>Takes over the smoke and the moving parts of a used model. Returns this model's part for each of the other's.</summary>
    int[] AdoptLife(ModelBuilder a_Other, Matrix4x4 a_By, float a_Size, int a_Part)
    {
        foreach (Chimney chimney in a_Other.m_Chimneys)
            m_Chimneys.Add(new(Vector3.Transform(chimney.Place, a_By), chimney.Size * a_Size));

        int[] parts = new int[a_Other.m_Parts.Count];
        for (int i = 0; i < parts.Length; i++)
        {
            parts[i] = a_Part;
            // A nested part stays separate only if it moves, the use line names no part and there
            // is room. Otherwise its solids join a_Part and its own movement is dropped.
            if (a_Part != BODY || m_Parts.Count >= MAX_USED_PARTS || a_Other.MovementOf(i) is not { } movement)
                continue;
            // The count keeps names distinct: a 'wheel' adopted when there are three parts becomes
            // 'wheel#3'.
            parts[i] = Part($"{a_Other.m_Parts[i]}#{m_Parts.Count}");
            m_Movements[parts[i]] = movement.Transformed(a_By, a_Size);
            m_Pivots[parts[i]] = Vector3.Transform(a_Other.PivotOf(i), a_By);
        }
        return parts;
    }
}
