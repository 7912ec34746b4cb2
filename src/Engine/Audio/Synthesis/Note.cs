namespace Pobbles.Engine;

/// <summary>
/// A note to synthesise. Start and Length are in seconds, Slide lists its pitches, and Strength is its gain in dB.
/// Variant (0 to 3) selects one of four slightly different drum hits.
/// </summary>
internal sealed record Note(float Start, float Length, float[] Slide, string Vowels, float Strength, bool Accent, int Variant)
{
    /// <summary>A cache key: notes with equal keys have identical samples.</summary>
    public string Key(Instrument a_Instrument) =>
        $"{string.Join('>', Slide)}:{Vowels}{Accent}{Variant}:{(a_Instrument.RingsOut ? 0 : MathF.Round(Length * 50))}";
}
