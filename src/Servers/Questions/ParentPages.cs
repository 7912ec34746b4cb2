/*
 * Draws a tip for parents as a PNG: a title, a picture and lines of text below it, all centred.
 * The texts and picture descriptions come from one table, and Draw picks its entry by page number.
 */
using SkiaSharp;

namespace Pobbles.Servers;

/// <summary>The tips shown in the parents' area, one on each page.</summary>
static class ParentPages
{
    const int WIDTH = 800,
        HEIGHT = 450;
    const float MIDDLE = WIDTH / 2f;

    static readonly (string Title, string[] Lines, string Picture)[] s_Pages =
    [
        (
            "A few questions a day",
            ["Ten minutes, five days a week, bring more", "than an hour on Sunday."],
            "bars 5 Mon=10 Tue=10 Wed=10"
        ),
        (
            "Mistakes are part of it",
            ["After each answer the game explains the way.", "Ask your child to explain it to you."],
            "fraction 3 4"
        ),
        (
            "You see every step",
            ["The reports show what was practised,", "what went well and what needs time."],
            "chart right=60 wrong=40"
        ),
    ];

    public static byte[]? Draw(int a_Number)
    {
        // Pages count from 1, so with three entries 0 and 4 both give null instead of an
        // exception.
        if (a_Number < 1 || a_Number > s_Pages.Length)
            return null;
        (string title, string[] lines, string picture) = s_Pages[a_Number - 1];
        using SKSurface surface = SKSurface.Create(new SKImageInfo(WIDTH, HEIGHT, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColor.Parse(Clay.PAPER));
        Clay clay = new(surface.Canvas);
        clay.Text(title, MIDDLE, 60, 44);
        clay.Moved((WIDTH - Picture.WIDTH) / 2f, 110, 1, () => Picture.DrawOn(clay, picture));
        // The lines stand at 340 and 382. A third would be centred on 424, close to the lower edge
        // at 450.
        foreach ((int index, string line) in lines.Index())
            clay.Text(line, MIDDLE, 340 + index * 42, 30, "#5D5785");
        return Picture.Encode(surface);
    }
}
