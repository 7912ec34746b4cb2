/*
 * Reads the shipped score book once and renders everything in it, so a bad line or a badly
 * balanced sound fails here. Effects are checked together in one parallel test, and music in one
 * case per piece. Both convert 16-bit samples to fractions of full scale, measure loudness and
 * peak, and use AssertNoSeam for loops.
 */
namespace Pobbles.Engine.Tests;

/// <summary>Renders and measures every sound and piece of music of the game.</summary>
public sealed class ShippedSoundTests
{
    static readonly ScoreBook s_Book = ScoreBook.ReadShipped();

    /// <summary>
    /// Passes ids, which name the test cases; the test looks its piece up again by id.
    /// </summary>
    public static TheoryData<string> Pieces => [.. s_Book.Pieces.Select(p => p.Id)];

    [Fact]
    public void AllLinesAreSound() => Assert.Empty(s_Book.Errors);

    [Fact]
    public void EffectsAreAsLoudAsWrittenAndLoopWithoutASeam()
    {
        // Without this, an empty book would pass, since the loop below would check nothing.
        Assert.NotEmpty(s_Book.Effects);
        Parallel.ForEach(
            s_Book.Effects,
            e =>
            {
                short[] samples = EffectRenderer.Render(e);
                float[] heard = [.. samples.Select(s => s / 32768f)];
                Assert.True(
                    Math.Abs(Loudness.Peak(heard, .2f) - e.Loudness) < 1.5f,
                    $"{e.Id} is not as loud as written: {Loudness.Peak(heard, .2f)}"
                );
                // Rules out both near silence and peaks close to full scale.
                Assert.InRange(heard.Max(Math.Abs), .001f, .85f);
                // A loop must join its own start, while any other effect must have faded to below
                // 20 of 32768 by its last sample.
                if (e.Loop)
                    AssertNoSeam(e.Id, samples, 1);
                else
                    Assert.True(Math.Abs((int)samples[^1]) < 20, $"{e.Id} breaks off");
            }
        );
    }

    [Theory]
    [MemberData(nameof(Pieces))]
    public void MusicIsAsLoudAsWrittenAndLoopsWithoutASeam(string a_Id)
    {
        MusicScore music = s_Book.Pieces.First(p => p.Id == a_Id);
        short[] samples = MusicRenderer.Render(music, 1);
        // Stereo samples alternate, with left at even and right at odd places.
        float[] left = [.. samples.Where((_, i) => i % 2 == 0).Select(s => s / 32768f)],
            right = [.. samples.Where((_, i) => i % 2 == 1).Select(s => s / 32768f)];
        Assert.Equal(music.Seconds, left.Length / 44100f, .01f);
        Assert.InRange(Loudness.Integrated(left, right), music.Loudness - 1, music.Loudness + .5f);
        Assert.InRange(left.Concat(right).Max(Math.Abs), .05f, .5f);
        AssertNoSeam(a_Id, samples, 2);
    }

    /// <summary>The step from the last sample to the first is no greater than steps elsewhere.</summary>
    static void AssertNoSeam(string a_Id, short[] a_Samples, int a_Channels)
    {
        for (int channel = 0; channel < a_Channels; channel++)
        {
            // Last frame against first, within one channel: a last sample of 120 and a first of
            // 100 give a seam of 20. Subtracting shorts yields an int, so it cannot overflow.
            int seam = Math.Abs(a_Samples[channel] - a_Samples[a_Samples.Length - a_Channels + channel]);
            // Looks at steps in the first second at most, or in the whole sound if it is shorter.
            int greatest = Enumerable
                .Range(1, Math.Min(44100, a_Samples.Length / a_Channels - 1))
                .Max(i => Math.Abs(a_Samples[i * a_Channels + channel] - a_Samples[(i - 1) * a_Channels + channel]));
            Assert.True(seam <= greatest, $"{a_Id} steps by {seam} at its seam, elsewhere by at most {greatest}");
        }
    }
}
