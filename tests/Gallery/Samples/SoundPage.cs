/*
 * Plays one clip and draws its takes as waveforms stacked in a sketch. Open builds a canvas, makes
 * the page from its template and hands the clip to Show, which fills the texts, sets the paint
 * callback and the audio source, and starts playing. Names and Open share the music prefix: Names
 * puts it before the id of a piece of music, and Open takes it off before looking the clip up.
 */
using SkiaSharp;

namespace Pobbles.Gallery;

/// <summary>Plays a sound or a piece of music and shows its waveform.</summary>
sealed class SoundPage : Component
{
    Text m_Title,
        m_Facts;
    Sketch m_Wave;
    AudioSource m_Source;

    /// <summary>Some pieces of music have the same name as an island.</summary>
    const string MUSIC = "Music.";

    public static IEnumerable<string> Names => AudioClip.All.Select(c => c.IsMusic ? MUSIC + c.Id : c.Id);

    public static void Open(string a_Name)
    {
        SceneObject canvas = new("Screen");
        canvas.Add<Canvas>();
        Templates.Make("SoundPage", canvas).Get<SoundPage>()!.Show(AudioClip.Find(a_Name.Replace(MUSIC, ""))!);
    }

    void Show(AudioClip a_Clip)
    {
        // The length of a take counts the samples of both channels in music, so it is halved
        // before the division by the rate gives seconds.
        short[][] takes = a_Clip.Render();
        int channels = a_Clip.IsMusic ? 2 : 1;
        m_Title.Value = a_Clip.Id;
        m_Facts.Value =
            $"{takes[0].Length / channels / (float)AudioMixer.RATE:0.00} s, {(takes.Length == 1 ? "one take" : $"{takes.Length} takes")}";
        // The area is read at each paint, so the strips follow the size of the sketch. With three
        // takes, each gets a third of the height.
        m_Wave.Paint = a_Canvas =>
        {
            float height = m_Wave.Owner.Rect!.Area.Height / takes.Length;
            for (int i = 0; i < takes.Length; i++)
                Draw(a_Canvas, takes[i], i * height, m_Wave.Owner.Rect!.Area.Width, height);
        };
        m_Source.Clip = a_Clip;
        m_Source.Loop = a_Clip.IsMusic;
        Play();
    }

    public void Play() => m_Source.Play();

    static void Draw(SKCanvas a_Canvas, short[] a_Samples, float a_Top, float a_Width, float a_Height)
    {
        using SKPaint paint = new()
        {
            Color = new(0x15, 0x79, 0x8A),
            StrokeWidth = 1.5f,
            IsAntialias = true,
        };
        // The loudest sample reaches 48% of the strip's height on its side of the middle. Max with
        // 1 avoids dividing by zero in a silent take, and the cast to int is needed because
        // Math.Abs throws on the lowest short.
        float middle = a_Top + a_Height / 2,
            scale = a_Height * .48f / Math.Max(1, a_Samples.Max(s => Math.Abs((int)s)));
        a_Canvas.DrawLine(0, middle, a_Width, middle, paint);
        for (int x = 0; x < a_Width; x++)
        {
            // Each pixel column covers its share of the samples: with 1000 samples on 400 pixels,
            // column 0 takes 0 to 1 and column 1 takes 2 to 4. The product is a long because a
            // long piece times the width can overflow an int.
            int from = (int)((long)a_Samples.Length * x / (int)a_Width),
                to = (int)((long)a_Samples.Length * (x + 1) / (int)a_Width);
            // With fewer samples than pixels, from and to can be equal; the column then still
            // shows one sample.
            ReadOnlySpan<short> part = a_Samples.AsSpan(from, Math.Max(1, Math.Min(to, a_Samples.Length) - from));
            // Starting both at zero makes each bar touch the middle line, even where the samples
            // lie on one side of it.
            short low = 0,
                high = 0;
            foreach (short sample in part)
            {
                low = Math.Min(low, sample);
                high = Math.Max(high, sample);
            }
            a_Canvas.DrawLine(x, middle - high * scale, x, middle - low * scale, paint);
        }
    }
}
