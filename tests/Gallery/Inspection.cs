/*
 * Gathers the rectangles that are drawn in the loaded scenes and yields a line of text for each
 * fault: a text that does not fit, or a focusable control that is too small, leaves the window or
 * covers another. Controls are compared as boxes in canvas units, which Box derives from the pixel
 * corners. Whether a thing is drawn, scrolls or shares a layer is decided by climbing through its
 * parents with Line. Nothing here changes the scene.
 */
using System.Numerics;

namespace Pobbles.Gallery;

/// <summary>Checks the screen and reports what a child could not read or tap.</summary>
static class Inspection
{
    /// <summary>A control's hit area is at least 56 units; its image may be a little smaller.</summary>
    const float LEAST_PICTURE = 44,
        LEAST_LETTERS = 14,
        SLACK = 3,
        SHARED = .2f;

    /// <summary>
    /// Runs lazily, so the scene must stay unchanged until the caller has enumerated the result to
    /// its end.
    /// </summary>
    public static IEnumerable<string> Faults()
    {
        Rect[] shown = Scenes
            .Roots.SelectMany(r => r.AllBelow<Rect>())
            .Where(r => r.Area is { Width: > 0, Height: > 0 } && IsDrawn(r.Owner))
            .ToArray();
        foreach (Rect? rect in shown)
        {
            if (rect.Owner.Get<Text>() is { Value: not "" } text && Unreadable(text) is { } fault)
                yield return $"{Name(rect)}: '{text.Value}' {fault}";
        }

        Rect[] controls = shown
            .Where(r => r.Owner.Get<Control>() is { } control and not TouchArea && control.Focusable)
            // Bubbles follow the island out of the window and under the HUD.
            .Where(r => r.Owner.Above<Game.UIWorldIcon>() == null)
            .ToArray();
        foreach (Rect? rect in controls)
        {
            Area box = Box(rect);
            if (MathF.Min(box.Width, box.Height) < LEAST_PICTURE)
                yield return $"{Name(rect)} is only {box.Width:0} x {box.Height:0}";
            // Content under a Scroll or Clip may lie outside the window and is passed over. For
            // the rest, a button 100 wide with 10 units beyond the edge keeps 90% of its area and
            // is reported; with 2 units it keeps 98% and passes.
            if (
                !Scrolls(rect.Owner)
                && box.Cut(new(0, 0, Interface.Size.X, Interface.Size.Y)) is var seen
                && seen.Width * seen.Height < box.Width * box.Height * .95f
            )
            {
                yield return $"{Name(rect)} sticks out of the window";
            }
        }
        for (int i = 0; i < controls.Length; i++)
        {
            for (int j = i + 1; j < controls.Length; j++)
            {
                Area one = Box(controls[i]),
                    other = Box(controls[j]),
                    both = one.Cut(other);
                // The overlap is measured against the smaller box: two 100 x 50 buttons that
                // overlap by 30 units across share .3 and are reported.
                float share = both.Width * both.Height / MathF.Min(one.Width * one.Height, other.Width * other.Height);
                // A small button on top of a large one is intentional.
                if (share is > SHARED and < .95f && SameLayer(controls[i], controls[j]) && !Holds(controls[i], controls[j]))
                    yield return $"{Name(controls[i])} and {Name(controls[j])} lie on each other";
            }
        }
    }

    /// <summary>
    /// Returns null for a readable text. One with a Least size may shrink, so only its resulting
    /// letter size counts; others must fit in width and height.
    /// </summary>
    static string? Unreadable(Text a_Text)
    {
        Area area = a_Text.Owner.Rect!.Area;
        Vector2 size = a_Text.Measure(area.Width + 1);
        float fit = MathF.Min(area.Width / size.X, 1) * a_Text.Style.Size;
        // Size 24 measured 200 wide in an area of 100 gives a fit of 12; with a Least of 10 the
        // limit is 13.5, so it is reported.
        if (a_Text.Least > 0)
            return fit < MathF.Max(a_Text.Least, LEAST_LETTERS) - .5f ? $"shrinks to {MathF.Max(fit, a_Text.Least):0}" : null;
        if (size.X > area.Width + SLACK)
            return $"is {size.X:0} wide in {area.Width:0}";
        // The second condition lets a single line pass in a low area: at size 20, a height of 24
        // stays under 30, but two lines of 48 do not.
        return size.Y > area.Height + SLACK && size.Y > a_Text.Style.Size * 1.5f
            ? $"is {size.Y:0} high in {area.Height:0}"
            : null;
    }

    /// <summary>In canvas units from the upper left, after all offsets and scaling.</summary>
    static Area Box(Rect a_Rect)
    {
        // Pixel rows count upwards, so the largest Y is the upper edge. With a scale of 2 and a
        // canvas 600 high, an upper edge at pixel 1000 lies 600 - 500 = 100 units from the top.
        Vector2[] corners = a_Rect.Corners;
        float x = corners.Min(c => c.X),
            y = corners.Max(c => c.Y);
        return new(
            x / Interface.Scale,
            Interface.Size.Y - y / Interface.Scale,
            (corners.Max(c => c.X) - x) / Interface.Scale,
            (y - corners.Min(c => c.Y)) / Interface.Scale
        );
    }

    /// <summary>
    /// One fully transparent group anywhere above hides the thing; a faint one does not.
    /// </summary>
    static bool IsDrawn(SceneObject a_Thing) =>
        a_Thing.Above<Canvas>() != null && Line(a_Thing).All(o => o.Get<CanvasGroup>() is not { Alpha: 0 });

    static bool Scrolls(SceneObject a_Thing) => Line(a_Thing).Any(o => o.Get<Scroll>() != null || o.Get<Clip>() != null);

    /// <summary>
    /// A list entry that scrolls beneath a fixed button is no fault, so one that scrolls and one
    /// that does not count as different layers.
    /// </summary>
    static bool SameLayer(Rect a_One, Rect a_Other) =>
        a_One.Owner.Above<Canvas>() == a_Other.Owner.Above<Canvas>() && Scrolls(a_One.Owner) == Scrolls(a_Other.Owner);

    static bool Holds(Rect a_One, Rect a_Other) =>
        Line(a_Other.Owner).Contains(a_One.Owner) || Line(a_One.Owner).Contains(a_Other.Owner);

    static string Name(Rect a_Rect) => string.Join('/', Line(a_Rect.Owner).Take(3).Reverse().Select(o => o.Name));

    /// <summary>
    /// Starts with the object itself and ends at its root, so the checks built on it include the
    /// object's own components.
    /// </summary>
    static IEnumerable<SceneObject> Line(SceneObject? a_From)
    {
        for (; a_From != null; a_From = a_From.Parent)
            yield return a_From;
    }
}
