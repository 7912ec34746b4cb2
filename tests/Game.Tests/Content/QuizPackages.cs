/*
 * Builds question packages in memory, so that a test can state a quiz as a few lines of markup.
 * Choice and Blanks return the XML of single items, which callers join or alter with Replace
 * before passing them on. Quiz wraps the items in one titled section, has Zip pack them as
 * item.qti and lets ScolaQuiz read the result. Since callers replace literal pieces of this
 * markup, a change to its tags or line breaks can turn their replacements into no-ops.
 */
using System.IO.Compression;

namespace Pobbles.Game.Tests;

/// <summary>Small question packages.</summary>
static class QuizPackages
{
    /// <summary>
    /// Takes the entries in the given order; called without arguments it yields a valid archive
    /// with no entries.
    /// </summary>
    public static byte[] Zip(params (string Name, string Text)[] a_Files)
    {
        using MemoryStream package = new();
        // The archive writes its directory of entries when disposed, so this block must end before
        // the bytes are taken.
        using (ZipArchive archive = new(package, ZipArchiveMode.Create))
        {
            // An archive being created allows one open entry at a time, so the writer is closed
            // within each round.
            foreach ((string name, string text) in a_Files)
            {
                using StreamWriter file = new(archive.CreateEntry(name).Open());
                file.Write(text);
            }
        }
        // Disposing the archive has closed the stream too, but ToArray still works on a closed
        // MemoryStream.
        return package.ToArray();
    }

    /// <summary>
    /// The null-forgiving mark suits only packages that hold an item file; tests of a null result
    /// call CreateFromZip themselves.
    /// </summary>
    public static ScolaQuiz Quiz(string a_Items, string a_Section = "MA", string a_Id = "{Q-1}") =>
        ScolaQuiz.CreateFromZip(Zip(("item.qti", $"<q><section title=\"{a_Section}\">{a_Items}</section></q>")), a_Id)!;

    /// <summary>Multiple choice whose right answer is B.</summary>
    public static string Choice(string a_Ident) =>
        $"""
            <item ident="{a_Ident}"><presentation><material><mattext>Which?</mattext></material><response_lid ident="RESPONSE"><render_choice>
            <response_label ident="A"><material><mattext>a</mattext></material><explanation><mattext>notA</mattext></explanation></response_label>
            <response_label ident="B"><material><mattext>b</mattext></material><explanation><mattext>becauseB</mattext></explanation></response_label>
            </render_choice></response_lid></presentation><resprocessing>
            <respcondition title="Correct!"><conditionvar><varequal respident="response">B</varequal></conditionvar><setvar>1</setvar></respcondition>
            <respcondition title="Not quite."><conditionvar><other/></conditionvar><setvar>0</setvar></respcondition></resprocessing></item>
            """;

    /// <summary>Blanks by their names with the answer expected in each.</summary>
    public static string Blanks(string a_Ident, string a_Attribute, params (string Id, string Answer)[] a_Blanks) =>
        $"""
            <item ident="{a_Ident}"><presentation>
            {string.Concat(
                a_Blanks.Select(a_Blank =>
                    $"<response_str ident=\"{a_Blank.Id}\"><render_fib><material><mattext>n =</mattext></material></render_fib></response_str>"
                )
            )}
            <response_str ident="#"><render_fib><material><mattext>end</mattext></material></render_fib></response_str></presentation>
            <itemfeedback ident="SOL"><solution><solutionmaterial><material><mattext>worked</mattext></material></solutionmaterial></solution></itemfeedback>
            <resprocessing><respcondition title="Correct!"><conditionvar>
            {string.Concat(
                a_Blanks.Select(a_Blank => $"<varequal respident=\"{a_Blank.Id}\" {a_Attribute}>{a_Blank.Answer}</varequal>")
            )}
            </conditionvar><setvar>1</setvar><displayfeedback feedbacktype="Solution" linkrefid="SOL"/></respcondition>
            <respcondition title="Not quite."><conditionvar><other/></conditionvar></respcondition></resprocessing></item>
            """;
}
