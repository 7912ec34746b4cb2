/*
 * Checks the text format for voices, sounds and music, from faulty lines to the notes, sections
 * and effects that come out. Most tests append a few lines to VOICES and pass the text through
 * Read, then look at the book's Errors, Effects or Pieces. The note tests skip the book and use
 * NoteReader and Performance directly through Place.
 */
namespace Pobbles.Engine.Tests;

public sealed class ScoreBookTests
{
    const string VOICES =
        "voice clay bar 1 2.3 ring .2 at c4\nvoice pobble mouth 1.2\nvoice Zippy : pobble pitch 5 speed 2\nvoice Treeny : pobble\n";

    /// <summary>
    /// Numbers lines from 1, as the error messages do.
    /// </summary>
    static ScoreBook Read(string a_Text) => new([.. a_Text.Split('\n').Select((l, i) => new ScoreLine("Test.txt", i + 1, l))]);

    /// <summary>
    /// The chain runs forwards twice: pot needs jar, and jar needs clay, which is defined last.
    /// </summary>
    [Fact]
    public void AVoiceCanDeriveFromALaterOne() => Assert.Empty(Read("voice pot : jar\nvoice jar : clay\n" + VOICES).Errors);

    /// <summary>
    /// Each expected text may be just a part of the message. In cases with a second line, a fault
    /// in the music line is reported at 5 and one in a part below it at 6.
    /// </summary>
    [Theory]
    [InlineData("vioce clay tone 1", "Test.txt(5): 'vioce' is not a kind of line; expected voice, group, sound or music")]
    [InlineData(
        "voice horn tone 1 rng 2",
        "Test.txt(5): 'rng' is not a parameter of a voice, or is one number too many; expected tone, bar"
    )]
    [InlineData("voice horn tone 1 bar 1", "Test.txt(5): a voice needs exactly one of: tone, bar, mouth, string, noise")]
    [InlineData("voice horn tone 1 ring", "Test.txt(5): 'ring' needs a number")]
    [InlineData("voice clay tone 1", "Test.txt(5): there is another voice 'clay'")]
    [InlineData("sound Tap clay | c4", "Test.txt(5): expected the seconds that it lasts, found 'clay'")]
    [InlineData("sound Tap .1 caly | c4", "Test.txt(5): there is no voice 'caly'; expected one of: clay, pobble")]
    [InlineData("sound Tap .1 clay", "Test.txt(5): 'clay' has no notes; expected a voice, | and notes")]
    [InlineData("sound Tap .1 clay | c4 h4", "Test.txt(5): 'h4' is not a note; expected one like c5")]
    [InlineData("sound Tap .1 clay | e", "Test.txt(5): 'e' is not a note; expected one like c5")]
    [InlineData("sound Tap .1 clay | c4 (d4 e4", "brackets")]
    [InlineData("sound Tap .1 clay | c4:a", "Test.txt(5): only a voice with 'mouth' can sing ':a'")]
    [InlineData("sound Tap .1 pobble | c4:ax", "sings 'ax'; expected vowels of aeioum")]
    [InlineData("sound Tap .1 clay | 1 3", "there are no chords here")]
    [InlineData("sound Tap.* .1 clay | c4", "Test.txt(5): no voice inherits from 'clay'")]
    [InlineData("music Song AB tempo 100\nA clay | x x x x |", "Test.txt(5): nothing plays in section B")]
    [InlineData(
        "music Song A tempo 100\nA clay | x x x x | x x x |",
        "Test.txt(6): bar 2 has 3 places, which do not fit 4 beats"
    )]
    [InlineData("music Song A tempo 100\nC clay | x |", "Test.txt(6): 'C' is not a section of Song; expected letters of A")]
    [InlineData("music Song A tempo 100\nA chords | Hm |\nA clay | 1 |", "Test.txt(6): 'Hm' is not a chord")]
    public void FaultsNameFileLineAndWhatWasExpected(string a_Text, string a_Error)
    {
        ScoreBook book = Read(VOICES + a_Text);
        // Only the first error is compared, as one fault may lead to others.
        Assert.Contains(a_Error, book.Errors[0]);
        // A single fault leaves the whole book without effects and pieces.
        Assert.Empty(book.Effects);
        Assert.Empty(book.Pieces);
    }

    // One word per note: start in beats, length, pitches. A bar has four beats.
    [Theory]
    [InlineData("c4 e g c", "0+1:60 1+1:64 2+1:67 3+1:72")]
    [InlineData("c4 - . b", "0+2:60 3+1:59")]
    [InlineData("(c4 d) - (e f) g", "0+0.5:60 0.5+1.5:62 2+0.5:64 2.5+0.5:65 3+1:67")]
    [InlineData("c4>g4>f#4 bb3", "0+2:60>67>66 2+2:58")]
    [InlineData("1 3 4 *", "0+1:60 1+1:67 2+1:72 3+1:60 3+1:64 3+1:67")]
    [InlineData("x | %", "0+4:60 4+4:60")]
    public void NotesShareTheirBarEvenly(string a_Notes, string a_Expected)
    {
        // In "(c4 d) - (e f) g" each of the four places lasts one beat. The brackets split theirs
        // into halves, and the dash lengthens d from 0.5 to 1.5 beats. A letter without an octave
        // takes the pitch nearest to the note before, so c after g4 is 72 and not 60.
        Place(a_Notes, out Performance performance);
        Assert.Equal(
            a_Expected,
            string.Join(
                ' ',
                performance.Notes.Select(n => FormattableString.Invariant($"{n.Start}+{n.Length}:{string.Join('>', n.Slide)}"))
            )
        );
    }

    /// <summary>
    /// Plays the bars one after another, each four beats long, so bar 1 starts at beat 4.
    /// </summary>
    static void Place(string a_Notes, out Performance a_Performance)
    {
        ScoreWords words = new()
        {
            ["bar"] = [1],
            ["at"] = [60],
            ["from"] = [60],
        };
        // The chord of C holds from beat 0; digits and the star take their pitches from it, so 1
        // is 60 and 3 is 67.
        a_Performance = new(new(words, 0), new(1), [(0, Pitch.ReadChord("C"))]);
        NotePlace[][] bars = NoteReader.Read(a_Notes);
        for (int i = 0; i < bars.Length; i++)
            a_Performance.Play(bars[i], i * 4, 4);
    }

    [Theory]
    [InlineData("", "ABC ABC ABC ABC")]
    [InlineData(" rotate", "ABC BCA CAB ABC")]
    public void TheTakesOfARotatingPieceBeginWithDifferentSections(string a_Word, string a_Expected)
    {
        // Sections A, B and C get one, two and three bars, so that their length tells them apart
        // below.
        ScoreBook book = Read($"{VOICES}music Song ABC tempo 100{a_Word}\nA clay | x |\nB clay | x | x |\nC clay | x | x | x |");
        Assert.Empty(book.Errors);
        // Turns a bar count back into a letter, so 2 bars give B. The fourth take shows that
        // rotation starts over after three.
        IEnumerable<string> takes = Enumerable
            .Range(0, 4)
            .Select(i => string.Concat(book.Pieces[0].SectionsOf(i).Select(s => (char)('A' + s.Bars - 1))));
        Assert.Equal(a_Expected, string.Join(' ', takes));
    }

    [Fact]
    public void AStarGivesEachHeirItsOwnSound()
    {
        ScoreBook book = Read(VOICES + "group all loud -30\nsound Hello.* 1 level -2 pobble | a4:u");
        Assert.Empty(book.Errors);
        // Zippy's speed of 2 halves the one second to .5, and its pitch of 5 is carried over. Both
        // heirs have the group's -30 plus the sound's -2, and pobble itself gets no effect.
        Assert.Equal(
            [("Hello.Zippy", .5f, 5f, -32f), ("Hello.Treeny", 1f, 0f, -32f)],
            book.Effects.Select(e => (e.Id, e.Seconds, e.Pitch, e.Loudness))
        );
    }
}
