namespace Pobbles.Engine;

/// <summary>Parses note and chord names. Pitches are MIDI note numbers: a4 (440 Hz) is 69.</summary>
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

    /// <summary>
    /// Parses "c4", "f#5" or "bb3". Without an octave, picks the one nearest to the previous note. Null if invalid.
    /// </summary>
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

    /// <summary>
    /// Parses "Am7" or "C/e" into pitch classes (c is 0, b is 11), in the order in which scores number chord tones.
    /// </summary>
    public static int[] ReadChord(string a_Name)
    {
        int slash = a_Name.IndexOf('/');
        string chord = slash < 0 ? a_Name : a_Name[..slash];
        int kind = chord.Length > 1 && chord[1] is '#' or 'b' ? 2 : 1;
        bool startsWithCapital = chord.Length > 0 && char.IsAsciiLetterUpper(chord[0]);
        int? rootPitch = startsWithCapital ? Read(char.ToLowerInvariant(chord[0]) + chord[1..kind], 6) : null;
        if (rootPitch is not int root || !CHORDS.TryGetValue(chord[kind..], out int[]? steps))
        {
            throw new FormatException(
                $"'{a_Name}' is not a chord; expected a capital letter from A to G and one of: {string.Join(' ', CHORDS.Keys.Skip(1))}"
            );
        }
        List<int> tones = [.. steps.Select(s => (s + root) % 12)];
        if (slash > 0)
        {
            int bassPitch =
                Read(a_Name[(slash + 1)..].ToLowerInvariant(), 6)
                ?? throw new FormatException($"'{a_Name}' has no bass note after the slash");
            int bass = bassPitch % 12;
            tones.Remove(bass);
            tones.Insert(0, bass);
        }
        return [.. tones];
    }
}
