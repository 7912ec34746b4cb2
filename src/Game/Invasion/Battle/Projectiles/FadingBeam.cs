/*
 * Draws a coloured line through the given points, leaves it for .1 second, fades it out over .5
 * second and removes its scene object. Show builds the whole thing and starts the routine, so a
 * caller has nothing to hold or clean up.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A ray of light that stays for a moment, fades and destroys itself.</summary>
public sealed class FadingBeam : Component
{
    const float FADE_DELAY = .1f;
    const float FADE_SECONDS = .5f;

    public static void Show(Colour a_Colour, float a_Width, params ReadOnlySpan<Vector3> a_Points)
    {
        WorldLine line = new SceneObject(nameof(FadingBeam)).Add<WorldLine>();
        line.Colour = a_Colour;
        line.Width = a_Width;
        line.Points.AddRange(a_Points);
        FadingBeam beam = line.Owner.Add<FadingBeam>();
        beam.StartRoutine(beam.Fade(line));
    }

    IEnumerator Fade(WorldLine a_Line)
    {
        // Read before the loop overwrites it, so a ray of alpha 200 fades from .78, not from 1.
        float alpha = a_Line.Colour.A / 255f;
        yield return Wait.Seconds(FADE_DELAY);
        for (float left = 1; left > 0; left -= Clock.Delta / FADE_SECONDS)
        {
            a_Line.Colour = a_Line.Colour.WithAlpha(alpha * left);
            yield return null;
        }
        Owner.Destroy();
    }
}
