namespace Pobbles.Engine;

/// <summary>
/// One note to be played: when and how long in seconds, the pitches it slides through, the vowels it sings, decibels on top of its voice's.
/// A drum is struck in four ways, by chance.
/// </summary>
internal sealed record Note(float Start, float Length, float[] Slide, string Vowels, float Strength, bool Accent, int Variant)
{
    /// <summary>Notes with the same key sound the same, wherever they stand.</summary>
    public string Key(Instrument a_Instrument) =>
        $"{string.Join('>', Slide)}:{Vowels}{Accent}{Variant}:{(a_Instrument.RingsOut ? 0 : MathF.Round(Length * 50))}";
}
