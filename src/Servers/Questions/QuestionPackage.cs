/*
 * Builds a zip archive from a list of questions: one XML file, item.qti, and a PNG for each
 * question that has a picture. Write first builds the whole XML tree and collects the picture
 * descriptions, then writes the XML and lastly draws and adds the pictures. Item puts together one
 * question from its presentation (MultipleChoice or Blanks), its solution and its scoring. The
 * presentation and the scoring refer to each other by identifiers, so both sides take them from
 * the same constants and from LetterOf and BlankOf. Text from a question goes into CDATA sections
 * through Text.
 */
using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pobbles.Servers;

/// <summary>Writes questions as the game reads them: a zip archive with an item file and its pictures.</summary>
static class QuestionPackage
{
    /// <summary>
    /// Joins the list of choices to the condition in Expected that names the right letter.
    /// </summary>
    const string RESPONSE = "RESPONSE";
    /// <summary>
    /// Joins the feedback element in Item to the links that Condition writes.
    /// </summary>
    const string SOLUTION = "SOLUTION";

    /// <summary>
    /// Each difficulty needs exactly one entry, because Write looks it up with Single, which throws
    /// otherwise.
    /// </summary>
    static readonly (Difficulty Difficulty, string Title)[] s_Sections =
    [
        (Difficulty.Easy, "LA"),
        (Difficulty.Medium, "MA"),
        (Difficulty.Hard, "HA"),
    ];

    // A fixed file time, so that the same questions give the same bytes.
    static readonly DateTimeOffset s_Time = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <param name="a_Asked">How many questions one attempt draws, if the package is a pool.</param>
    public static byte[] Write(IReadOnlyList<QuizItem> a_Questions, int? a_Asked = null)
    {
        // The game keeps the order of the file, so a new section begins wherever the difficulty changes.
        XElement document = new("questestinterop");
        // A null value adds no attribute, so a package that is not a pool has no "ask" at all.
        document.SetAttributeValue("ask", a_Asked);
        List<(string File, string Picture)> pictures = [];
        foreach ((int index, (string id, Difficulty difficulty, Question question)) in a_Questions.Index())
        {
            string title = s_Sections.Single(a_Section => a_Section.Difficulty == difficulty).Title;
            // Only the last section is compared, so questions in the order easy, easy, hard, easy
            // give three sections, two of them titled "LA".
            if (document.Elements().LastOrDefault() is not { } section || section.Attribute("title")!.Value != title)
                document.Add(section = new("section", new XAttribute("title", title)));
            // Files are numbered by the question's place, not by counting pictures: if only
            // questions 1 and 3 have one, the files are img/1.png and img/3.png.
            if (question.Picture != "")
                pictures.Add(($"img/{index + 1}.png", question.Picture));
            // The last entry of the list belongs to this question here, because it was added just
            // above.
            section.Add(Item(id, question, question.Picture == "" ? null : pictures[^1].File));
        }

        using MemoryStream package = new();
        // The archive writes its directory when it is disposed, so this block has to end before
        // the bytes are taken. Disposing it also closes the stream, but ToArray still works on a
        // closed MemoryStream.
        using (ZipArchive archive = new(package, ZipArchiveMode.Create))
        {
            Add(
                archive,
                "item.qti",
                new UTF8Encoding(false).GetBytes(
                    "<?xml version=\"1.0\" encoding=\"UTF-8\"?>" + document.ToString(SaveOptions.DisableFormatting)
                )
            );
            // Drawn in parallel: the pictures take most of the time that a child waits for a quiz.
            foreach (
                (string file, byte[] picture) in pictures
                    .AsParallel()
                    .AsOrdered()
                    .Select(a_Picture => (a_Picture.File, Picture.Draw(a_Picture.Picture)))
            )
            {
                // Only the drawing runs in parallel. Entries are added one at a time, as a zip
                // being created allows one open entry, and in list order, so the layout of the
                // archive doesn't depend on which picture is ready first.
                Add(archive, file, picture);
            }
        }
        return package.ToArray();
    }

    static void Add(ZipArchive a_Archive, string a_Name, byte[] a_Content)
    {
        ZipArchiveEntry entry = a_Archive.CreateEntry(a_Name);
        // Has to be set before the entry is written, since an archive in Create mode refuses to
        // change it afterwards.
        entry.LastWriteTime = s_Time;
        using Stream file = entry.Open();
        file.Write(a_Content);
    }

    /// <summary>
    /// For a typed question the answers are appended to the solution as a last sentence, such as
    /// "Answer: 3 and 4". A multiple choice question shows its worked solution alone.
    /// </summary>
    static XElement Item(string a_Id, Question a_Question, string? a_Picture) =>
        new(
            "item",
            new XAttribute("title", Curriculum.SUBJECT_NAME),
            new XAttribute("ident", a_Id),
            a_Question.IsChoice ? MultipleChoice(a_Question, a_Picture) : Blanks(a_Question, a_Picture),
            new XElement(
                "itemfeedback",
                new XAttribute("ident", SOLUTION),
                new XElement(
                    "solution",
                    new XElement(
                        "solutionmaterial",
                        new XElement(
                            "material",
                            Steps(
                                a_Question.IsChoice
                                    ? a_Question.Because
                                    : $"{a_Question.Because} Answer: {string.Join(" and ", a_Question.Answers)}"
                            )
                        )
                    )
                )
            ),
            new XElement("resprocessing", Condition("Correct!", 1, Expected(a_Question)), Condition("Not quite.", 0, []))
        );

    /// <summary>
    /// An empty a_Expected gives an empty "conditionvar". Item uses that for the "Not quite." case
    /// with score 0, placed after the condition that lists the right answers. Both cases link to
    /// the same solution.
    /// </summary>
    static XElement Condition(string a_Verdict, int a_Score, IEnumerable<XElement> a_Expected) =>
        new(
            "respcondition",
            new XAttribute("title", a_Verdict),
            new XElement("conditionvar", a_Expected),
            new XElement("setvar", a_Score),
            new XElement("displayfeedback", new XAttribute("feedbacktype", "Solution"), new XAttribute("linkrefid", SOLUTION))
        );

    static XElement MultipleChoice(Question a_Question, string? a_Picture)
    {
        // A null in the content of an XElement is skipped, so a choice whose hint repeats the
        // solution simply has no "explanation".
        IEnumerable<XElement> choices = a_Question.Choices.Select(
            (a_Choice, a_Index) =>
                new XElement(
                    "response_label",
                    new XAttribute("ident", Question.LetterOf(a_Index)),
                    new XElement("material", Text(a_Choice.Text)),
                    RepeatsSolution(a_Question, a_Index) ? null : new XElement("explanation", Paragraph(a_Choice.Hint))
                )
        );
        return new(
            "presentation",
            new XElement("material", Asked(a_Question, a_Picture)),
            new XElement("response_lid", new XAttribute("ident", RESPONSE), new XElement("render_choice", choices))
        );
    }

    /// <summary>The game shows the solution beside a wrong choice's hint, so a hint with the same text is left out.</summary>
    static bool RepeatsSolution(Question a_Question, int a_Choice) =>
        a_Choice != a_Question.RightChoice && a_Question.Choices[a_Choice].Hint == a_Question.Because;

    /// <summary>Each blank's element holds the text before it; the first also holds the question.</summary>
    static XElement Blanks(Question a_Question, string? a_Picture)
    {
        // Splitting gives one text more than there are blanks: "3 + ___ = 10" becomes "3 + " and "
        // = 10". The first belongs to blank FIB_1 and the second is the text after it.
        string[] texts = a_Question.Write.Split(Question.BLANK);
        XElement presentation = new("presentation");
        foreach ((int index, string text) in texts.Index())
        {
            // Relies on one answer for each blank, in the same order. Texts beyond the last answer
            // are plain text.
            bool isBlank = index < a_Question.Answers.Length;
            XElement material = new(
                "material",
                index == 0 ? Asked(a_Question, a_Picture) : null,
                text.Trim() == "" ? null : Text(text)
            );
            // An answer such as 2/3 needs two boxes, one above the other. The image has no file
            // and serves only to carry the escaped MathML layout, in which both parts are marked
            // as answers.
            if (isBlank && a_Question.Answers[index].Contains('/'))
            {
                material.Add(
                    Image(
                        "",
                        1,
                        1,
                        Uri.EscapeDataString("<math><mfrac><mrow is_answer=\"true\"/><mrow is_answer=\"true\"/></mfrac></math>")
                    )
                );
            }

            // A blank is kept even without text before it, but an empty text after the last blank
            // is dropped. "___" alone therefore gives one element, not two.
            if (isBlank || material.HasElements)
            {
                presentation.Add(
                    new XElement(
                        "response_str",
                        new XAttribute("ident", isBlank ? BlankOf(index) : "#"),
                        new XElement("render_fib", material)
                    )
                );
            }
        }
        return presentation;
    }

    /// <summary>
    /// Counts from 1, so index 0 is FIB_1. Blanks and Expected both use it, which keeps each answer
    /// with its own blank.
    /// </summary>
    static string BlankOf(int a_Index) => $"FIB_{a_Index + 1}";

    /// <summary>
    /// A typed answer gets one "varequal" for each spelling from WaysToWrite, under the identifier
    /// of its blank. Fractions are written with an underscore, so 2/3 is expected as 2_3.
    /// </summary>
    static IEnumerable<XElement> Expected(Question a_Question) =>
        a_Question.IsChoice
            ? [new("varequal", new XAttribute("respident", RESPONSE), Question.LetterOf(a_Question.RightChoice))]
            : a_Question.Answers.SelectMany(
                (a_Answer, a_Index) =>
                    a_Question
                        .WaysToWrite(a_Answer)
                        .Select(a_Text => new XElement(
                            "varequal",
                            new XAttribute("respident", BlankOf(a_Index)),
                            new XAttribute("spacecommas", "yes"),
                            a_Text.Replace('/', '_')
                        ))
            );

    /// <summary>The story, the question itself in bold, and the picture on a line of its own.</summary>
    static IEnumerable<XElement> Asked(Question a_Question, string? a_Picture)
    {
        string[] sentences = Question.Sentences(a_Question.Ask);
        // The last sentence that ends in a question mark is the question. If there is none,
        // FindLastIndex gives -1 and the first sentence is used. In "Zippy has 3 shells. How many
        // are left? Use the picture." it is index 1, with one sentence before it and one after it.
        int question = Math.Max(0, Array.FindLastIndex(sentences, a_Sentence => a_Sentence.EndsWith('?')));
        if (question > 0)
            yield return Text(string.Join(' ', sentences[..question]) + " <br>", a_IsMarkup: true);
        yield return new("matemtext", new XCData(Escaped(sentences[question])));
        if (question < sentences.Length - 1)
            yield return Text(string.Join(' ', sentences[(question + 1)..]));
        if (a_Picture != null)
        {
            yield return Text("<br>", a_IsMarkup: true);
            // The game shows pictures at twice the size that is written here.
            yield return Image(a_Picture, Picture.WIDTH / 2, Picture.HEIGHT / 2, "");
        }
        // Blanks puts the text before the first blank in the same material, so this break moves
        // that text to a new line.
        if (!a_Question.IsChoice)
            yield return Text("<br>", a_IsMarkup: true);
    }

    /// <summary>
    /// Pass a_IsMarkup only for text with tags of its own, such as &lt;br&gt;. Those would be shown
    /// as characters if they were escaped, so Steps and Paragraph escape the question's words first
    /// and add the breaks afterwards.
    /// </summary>
    static XElement Text(string a_Text, bool a_IsMarkup = false) =>
        new("mattext", new XCData(a_IsMarkup ? a_Text : Escaped(a_Text)));

    /// <summary>One sentence a line.</summary>
    static XElement Steps(string a_Text) =>
        Text(string.Join(" <br>", Question.Sentences(a_Text).Select(Escaped)), a_IsMarkup: true);

    /// <summary>For the little room below choices. Breaks only between numbers, where "9. 80" would read as a decimal.</summary>
    static XElement Paragraph(string a_Text) =>
        Text(Regex.Replace(Escaped(a_Text), @"(?<=\d\.) (?=\d)", " <br>"), a_IsMarkup: true);

    /// <summary>
    /// a_AnswerFormat is the layout of a fraction's answer boxes, already escaped for a URI. It is
    /// empty for an ordinary picture.
    /// </summary>
    static XElement Image(string a_File, int a_Width, int a_Height, string a_AnswerFormat) =>
        new(
            "matimage",
            new XAttribute("uri", a_File),
            new XAttribute("width", $"{a_Width}px"),
            new XAttribute("height", $"{a_Height}px"),
            new XAttribute("fractionxml", ""),
            new XAttribute("ans_fracxml", a_AnswerFormat)
        );

    /// <summary>The game reads texts as markup and drops anything in square brackets.</summary>
    static string Escaped(string a_Text) => a_Text.Replace("<", "&lt;").Replace(">", "&gt;").Replace('[', '(').Replace(']', ')');
}
