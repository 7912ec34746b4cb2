/*
 * Times reading the sound texts, rendering effects and music, and mixing. The list of figures
 * itself depends on the shipped ScoreBook, which is read once when the enumeration starts and is
 * then shared by the rendering delegates. MixSecond sets up its own mixer and sources.
 */
namespace Pobbles.Benchmarks;

static class Sounds
{
    public static IEnumerable<(string Name, Measure Measure)> Figures
    {
        get
        {
            // This untimed read supplies the names and counts in the titles; the first figure
            // reads the texts again to time it.
            ScoreBook book = ScoreBook.ReadShipped();
            yield return ("Sound: read all texts", () => $"{Timing.Fastest(5, () => ScoreBook.ReadShipped()), 8:0.0} ms");
            yield return (
                $"Sound: work out all {book.Effects.Count} effects",
                () => $"{Timing.Fastest(3, () => book.Effects.ForEach(e => EffectRenderer.Render(e))), 8:0} ms"
            );
            foreach (MusicScore piece in book.Pieces)
            {
                yield return (
                    $"Sound: work out {piece.Id}, {piece.Seconds:0} s",
                    () => $"{Timing.Fastest(3, () => MusicRenderer.Render(piece, 0)), 8:0} ms"
                );
            }
            yield return ("Sound: mix a second of music and 16 effects", () => $"{MixSecond(), 8:0.00} ms");
        }
    }

    static double MixSecond()
    {
        AudioMixer mixer = new();
        mixer.Open();
        FrameLoop.Step();
        AudioSource source = new SceneObject("Source").Add<AudioSource>();
        source.Loop = true;
        foreach (AudioClip clip in AudioClip.All.Where(c => !c.IsMusic).Take(16))
        {
            // Rendering happens here, ahead of the timed part.
            clip.Render();
            source = source.Owner.Add<AudioSource>();
            source.Clip = clip;
            // Twenty fills use up far more sound than a short effect has. Without looping, sources
            // would fall silent and the fastest run would mix fewer of them.
            source.Loop = true;
            source.Play();
        }
        float[] second = new float[AudioMixer.RATE * 2];
        double milliseconds = Timing.Fastest(20, () => mixer.Fill(second));
        mixer.Close();
        return milliseconds;
    }
}
