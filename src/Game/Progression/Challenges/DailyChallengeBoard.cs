/*
 * Paints the notes side by side on one texture, which lives as long as the component. Each Show
 * redraws all of it, moving the canvas by one note per step. DrawChallenge and DrawSprite can
 * therefore work in the coordinates of a single note.
 */
using SkiaSharp;

namespace Pobbles.Game;

/// <summary>
/// The face of the island's board: a note with the picture of each challenge, and a mark on those that are over. Without
/// challenges, the notes are blank.
/// </summary>
[Requires(typeof(WorldImage))]
public sealed class DailyChallengeBoard : Component
{
    const int NOTE_WIDTH = 128;
    const int NOTE_HEIGHT = 168;
    const int PICTURE_SIZE = 88;
    const int MARK_SIZE = 64;

    static readonly SKColor s_Wood = new(0xB9, 0x7F, 0x52);

    readonly Texture m_Texture = Texture.Blank(NOTE_WIDTH * DailyChallengeData.MAX_CHALLENGES, NOTE_HEIGHT);

    protected override void OnCreated() => Show([]);

    public void Show(List<(DailyChallenge Challenge, SingleDailyChallengeData Record)> a_Challenges)
    {
        Get<WorldImage>()!.Texture = m_Texture;
        m_Texture.Draw(a_Canvas =>
        {
            a_Canvas.Clear(s_Wood);
            for (int i = 0; i < DailyChallengeData.MAX_CHALLENGES; i++)
            {
                DrawSprite(a_Canvas, "Badges/Note", 0, NOTE_WIDTH, NOTE_HEIGHT);
                // A short list leaves the remaining notes blank, and entries beyond MAX_CHALLENGES
                // are not drawn.
                if (i < a_Challenges.Count)
                    DrawChallenge(a_Canvas, a_Challenges[i].Challenge, a_Challenges[i].Record);
                // The moves add up, so the notes start at 0, 128 and 256.
                a_Canvas.Translate(NOTE_WIDTH, 0);
            }
        });
    }

    protected override void OnDestroyed() => m_Texture.Dispose();

    static void DrawChallenge(SKCanvas a_Canvas, DailyChallenge a_Challenge, SingleDailyChallengeData a_Record)
    {
        // Drawn before the mark, which overlaps it: the picture ends at 122 and the mark starts at
        // 96.
        DrawSprite(a_Canvas, a_Challenge.Sprite, 34, PICTURE_SIZE, PICTURE_SIZE);
        if (!a_Record.IsRunning)
            DrawSprite(a_Canvas, a_Record.ChallengeCompleted ? "Tomes/Met" : "Icons/cross", 96, MARK_SIZE, MARK_SIZE);
    }

    /// <summary>Centred across the note.</summary>
    static void DrawSprite(SKCanvas a_Canvas, string a_Sprite, int a_Top, int a_Width, int a_Height)
    {
        using SKAutoCanvasRestore restore = new(a_Canvas);
        // A picture 88 wide starts at (128 - 88) / 2 = 20. The restore undoes this move, which
        // would otherwise shift the notes that follow.
        a_Canvas.Translate((NOTE_WIDTH - a_Width) / 2f, a_Top);
        Sprites.Get(a_Sprite).Whole("", a_Width, a_Height, 0, false).Draw(a_Canvas);
    }
}
