namespace Pobbles.Engine;

/// <summary>Names of notes and chords. A pitch is a number of half-steps; a4, at 440 Hz, is 69.</summary>
internal static class Pitch
{
    const string STEPS = "c d ef g a b";

    static readonly Dictionary<string, int[]> CHORDS = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7, 7],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["add9"] = [0, 4, 7, 14],
        ["dim"] = [0, 3, 6],
        ["aug"] = [0, 4, 8],
    };

    public static float Hz(float a_Pitch) => 440 * MathF.Pow(2, (a_Pitch - 69) / 12);

    /// <summary>"c4", "f#5", "bb3"; without a figure the one nearest to the note before, if there is one. Null when it is no note.</summary>
    public static int? Read(string a_Name, int? a_Before = null)
    {
        int step = a_Name.Length == 0 || a_Name[0] == ' ' ? -1 : STEPS.IndexOf(a_Name[0]);
        if (step < 0)
            return null;
        int next = 1;
        if (next < a_Name.Length && a_Name[next] is '#' or 'b')
            step += a_Name[next++] == '#' ? 1 : -1;
        if (next == a_Name.Length)
            return a_Before is int before ? before + (step - before % 12 + 18) % 12 - 6 : null;
        return next == a_Name.Length - 1 && char.IsAsciiDigit(a_Name[next]) ? 12 * (a_Name[next] - '0') + 12 + step : null;
    }

    /// <summary>The tones of "Am7" or "C/e", from 0 for c to 11 for b, in the order in which figures count them.</summary>
    public static int[] ReadChord(string a_Name)
    {
        int slash = a_Name.IndexOf('/');
        string chord = slash < 0 ? a_Name : a_Name[..slash];
        int kind = chord.Length > 1 && chord[1] is '#' or 'b' ? 2 : 1;
        if (
            chord.Length == 0
            || !char.IsAsciiLetterUpper(chord[0])
            || !CHORDS.TryGetValue(chord[kind..], out int[]? steps)
            || Read(char.ToLowerInvariant(chord[0]) + chord[1..kind], 6) is not int root
        )
        {
            throw new FormatException(
                $"'{a_Name}' is no chord; expected a capital letter from A to G and one of: {string.Join(' ', CHORDS.Keys.Skip(1))}"
            );
        }
        List<int> tones = [.. steps.Select(s => (s + root) % 12)];
        if (slash > 0)
        {
            int bass =
                (
                    Read(a_Name[(slash + 1)..].ToLowerInvariant(), 6)
                    ?? throw new FormatException($"'{a_Name}' has no bass note after the stroke")
                ) % 12;
            tones.Remove(bass);
            tones.Insert(0, bass);
        }
        return [.. tones];
    }
}
