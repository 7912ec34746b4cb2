/*
 * Builds a note from sine partials, each a rotating complex number whose imaginary part is added
 * to the buffer. AddPartials works out the pitch per block, and for sung notes the formants, then
 * derives each partial's frequency, strength and decay for AddPartial. Pitch and vowel change only
 * at block boundaries, while decay runs through each sample. The buffer length must be a multiple
 * of BLOCK, as Play ensures.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Pobbles.Engine;

// Additive synthesis (sums of sines) for steady tones, struck bars and sung vowels.
internal sealed partial class Instrument
{
    const float HIGHEST_SUNG = 5500;

    static readonly Dictionary<char, Vowel> VOWELS = new()
    {
        ['a'] = new(850, 1350, .8f, 1),
        ['e'] = new(520, 2000, .5f, 1),
        ['i'] = new(330, 2500, .4f, 1),
        ['o'] = new(520, 950, .6f, 1),
        ['u'] = new(360, 760, .25f, .9f),
        ['m'] = new(260, 1100, .03f, .45f),
    };

    /// <summary>A vowel: its two formant frequencies in Hz, the relative level of the upper one, and its overall level.</summary>
    readonly record struct Vowel(float Low, float High, float HighShare, float Level);

    /// <summary>The vocal filter at one moment: the vowel's two formants, a fixed third one and a small flat floor.</summary>
    readonly record struct Formants(Vowel Vowel, float Top)
    {
        /// <summary>
        /// Each peak halves at one width from its centre. The .01 floor keeps the result above
        /// zero, which the logarithm in AddPartial needs.
        /// </summary>
        public float At(float a_Hz) =>
            Vowel.Level
            * (
                Peak(a_Hz - Vowel.Low, 130 + Vowel.Low * .15f)
                + Vowel.HighShare * Peak(a_Hz - Vowel.High, 160 + Vowel.High * .1f)
                + .08f * Peak(a_Hz - Top, 500)
                + .01f
            );

        static float Peak(float a_Distance, float a_Width)
        {
            float d = a_Distance / a_Width;
            return 1 / (1 + d * d);
        }
    }

    /// <summary>
    /// Adds each partial as a decaying complex oscillator, z = z·r·e^(iw). SIMD lanes hold successive powers of the step.
    /// </summary>
    void AddPartials(float[] a_Samples, Note a_Note, float a_Ring)
    {
        bool still = HasSteadyPitch(a_Note) && !Sings;
        // A steady note needs one entry. Otherwise there is one more than the number of blocks,
        // because AddPartial reads the sung level at block + 1 to glide towards it.
        float[] hz = new float[still ? 1 : a_Samples.Length / BLOCK + 1];
        for (int block = 0; block < hz.Length; block++)
            hz[block] = Pitch.Hz(PitchAt(a_Note, (float)block * BLOCK / RATE));
        Formants[] mouth = Sings ? FormantsPerBlock(a_Note, hz) : [];
        // The lowest pitch of the slide sets how many sung harmonics fit under the limit: 440 Hz
        // gives 12, and 110 Hz would give 50 but is capped at 24.
        int count = Sings ? Math.Clamp((int)(HIGHEST_SUNG / Pitch.Hz(a_Note.Slide.Min())), 3, 24) : m_Source.Length;
        for (int partial = 0; partial < count; partial++)
        {
            // For a bar the source values are frequency ratios. Otherwise partials are whole
            // harmonics, and for a tone the source values are their levels.
            float multiple = m_Kind == SoundSource.Bar ? m_Source[partial] : partial + 1;
            // Higher partials die sooner: a bar's partial at ratio 4 rings a quarter as long, a
            // tone's fourth harmonic half as long.
            float ring = a_Ring / (m_Kind == SoundSource.Bar ? multiple : MathF.Sqrt(multiple));
            // e^-6.9 is about .001, so a partial drops 60 dB over its ring time. With no ring it
            // holds its level.
            float fall = a_Ring > 0 ? MathF.Exp(-6.9f / (ring * RATE)) : 1;
            float strength = m_Kind == SoundSource.Tone ? m_Source[partial] : MathF.Pow(multiple, -m_Dull);
            AddPartial(a_Samples, partial, multiple, strength, fall, hz, mouth);
        }
    }

    static void AddPartial(
        float[] a_Samples,
        int a_Partial,
        float a_Multiple,
        float a_Strength,
        float a_Fall,
        float[] a_Hz,
        Formants[] a_Mouth
    )
    {
        // BLOCK must be divisible by the lane count, or the steps would not fill a block: 8 lanes
        // give 8 steps.
        int lanes = Vector<float>.Count,
            stepsInBlock = BLOCK / lanes;
        Span<float> real = stackalloc float[lanes],
            imaginary = stackalloc float[lanes];
        Span<Vector<float>> samples = MemoryMarshal.Cast<float, Vector<float>>(a_Samples.AsSpan());
        float level = a_Strength * RollOff(a_Hz[0] * a_Multiple) * (a_Mouth.Length > 0 ? a_Mouth[0].At(a_Hz[0] * a_Multiple) : 1);
        (float zi, float zr) = MathF.SinCos(a_Partial * a_Partial * 2.4f); // spread the start phases to keep the peak amplitude low
        zr *= level;
        zi *= level;
        Vector<float> stepReal = default,
            stepImaginary = default;
        float nextReal = 0,
            nextImaginary = 0;
        for (int block = 0, v = 0; v < samples.Length; block++)
        {
            // With a steady pitch only block 0 enters here, and its step is reused for the rest of
            // the note.
            if (block < a_Hz.Length)
            {
                float fall = a_Fall;
                if (a_Mouth.Length > 0)
                {
                    float hz = a_Hz[block + 1] * a_Multiple,
                        to = a_Strength * RollOff(hz) * a_Mouth[block + 1].At(hz);
                    // Spreads the change of level over the block as equal ratios, so that it
                    // arrives at the next block's value without a jump. Both levels are positive
                    // thanks to the floors in RollOff and At.
                    fall *= MathF.Exp(MathF.Log(to / level) / BLOCK);
                    level = to;
                }
                (float sin, float cos) = MathF.SinCos(MathF.Tau * a_Hz[block] * a_Multiple / RATE);
                float turnReal = fall * cos,
                    turnImaginary = fall * sin;
                nextReal = 1;
                nextImaginary = 0;
                // Lane k gets the one-sample turn to the power k. Afterwards nextReal and
                // nextImaginary hold the turn for a whole vector, used below to advance z.
                for (int k = 0; k < lanes; k++)
                {
                    real[k] = nextReal;
                    imaginary[k] = nextImaginary;
                    float turnedReal = nextReal * turnReal - nextImaginary * turnImaginary;
                    nextImaginary = nextReal * turnImaginary + nextImaginary * turnReal;
                    nextReal = turnedReal;
                }
                stepReal = new(real);
                stepImaginary = new(imaginary);
            }
            for (int k = 0; k < stepsInBlock; k++)
            {
                samples[v++] += stepReal * zi + stepImaginary * zr;
                float steppedReal = zr * nextReal - zi * nextImaginary;
                zi = zr * nextImaginary + zi * nextReal;
                zr = steppedReal;
            }
            // Stops once the amplitude is below about -90 dB. Sung partials go on, since a later
            // vowel can raise them again.
            if (zr * zr + zi * zi < 1e-9f && a_Mouth.Length == 0)
                break;
        }
    }

    /// <summary>
    /// Falls linearly from 1 at 6000 Hz through .5 at 7750 Hz, and stops at 1e-4 rather than zero
    /// so that ratios of levels stay finite.
    /// </summary>
    static float RollOff(float a_Hz) => Math.Clamp((ROLL_OFF_END_HZ - a_Hz) / (ROLL_OFF_END_HZ - ROLL_OFF_START_HZ), 1e-4f, 1);

    /// <summary>
    /// Interpolates the formants between the note's vowels. As in real singing, the first never falls below the pitch.
    /// </summary>
    Formants[] FormantsPerBlock(Note a_Note, float[] a_Hz)
    {
        // A note without vowels is sung as "a". Letters missing from the table throw.
        string vowels = a_Note.Vowels == "" ? "a" : a_Note.Vowels;
        // Scales the formant frequencies: a value above 1 moves them up, like a smaller mouth.
        float size = m_Source[0];
        Formants[] formants = new Formants[a_Hz.Length];
        for (int block = 0; block < a_Hz.Length; block++)
        {
            (int i, float part) = Between((float)block * BLOCK / RATE / a_Note.Length, vowels.Length);
            // After the last vowel there is no next one, so it is blended with itself. This also
            // covers a single vowel.
            Vowel from = VOWELS[vowels[i]],
                to = VOWELS[vowels[Math.Min(i + 1, vowels.Length - 1)]];
            float Mix(float a, float b) => a + (b - a) * part;
            formants[block] = new(
                new(
                    Math.Max(Mix(from.Low, to.Low) * size, a_Hz[block]),
                    Mix(from.High, to.High) * size,
                    Mix(from.HighShare, to.HighShare),
                    Mix(from.Level, to.Level)
                ),
                3300 * size
            );
        }
        return formants;
    }
}
