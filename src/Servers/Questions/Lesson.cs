/*
 * Builds a lesson from its id, either as an XML description of its pages or as the picture of one
 * page. Both requests go through Pages, which finds the subtopic, has questions chosen and makes
 * two pages for each. Nothing is kept between requests, so the choice has to come out the same for
 * the same id, or a picture would not match the boxes described in the document.
 */
using System.Text;
using System.Xml.Linq;

namespace Pobbles.Servers;

/// <summary>
/// A lesson about one subtopic: an example with its solution, then questions to try, each with its answer on a second page.
/// </summary>
static class Lesson
{
    /// <summary>
    /// Pages numbers whatever questions come back, so this list can change in length without other
    /// changes here. The first question returned becomes the worked example.
    /// </summary>
    static readonly Difficulty[] s_Steps =
    [
        Difficulty.Easy,
        Difficulty.Easy,
        Difficulty.Easy,
        Difficulty.Medium,
        Difficulty.Medium,
        Difficulty.Hard,
    ];

    /// <summary>None when the id names nothing that is taught.</summary>
    public static byte[]? Document(QuizId a_Id) =>
        Pages(a_Id) is not { } pages
            ? null
            : new UTF8Encoding(false).GetBytes(
                new XElement(
                    "lesson",
                    pages
                        .Chunk(2)
                        .Select(a_Section => new XElement(
                            "section",
                            a_Section.Select(a_Page => new XElement(
                                "page",
                                new XAttribute("img", a_Page.Name),
                                a_Page.Blanks.Select(a_Blank => new XElement(
                                    "input",
                                    new XAttribute("x", a_Blank.X),
                                    new XAttribute("y", a_Blank.Y),
                                    new XAttribute("w", a_Blank.Width),
                                    new XAttribute("h", a_Blank.Height)
                                ))
                            ))
                        ))
                ).ToString()
            );

    /// <summary>
    /// Lays out the whole lesson again but draws only the page asked for. An unknown name gives
    /// null, as an unknown id does.
    /// </summary>
    public static byte[]? Image(QuizId a_Id, string a_Name) =>
        Pages(a_Id)?.FirstOrDefault(a_Page => a_Page.Name == a_Name)?.Draw();

    static LessonPage[]? Pages(QuizId a_Id)
    {
        if (a_Id.Kind != QuizKind.Lesson || Curriculum.Find(a_Id.Code) is not { } subtopic)
            return null;
        List<(string Id, Difficulty Difficulty, Question Question)> questions = Quizzes.Choose(
            a_Id.ToString(),
            [subtopic],
            s_Steps,
            a_Id.Chance
        );
        // Document pairs pages by position, so the two pages of a question must stay next to each
        // other. The first question is answered on both, as it is the example; the others show
        // their answer only on the second.
        return
        [
            .. questions.SelectMany(
                (a_Question, a_Index) =>
                    new[]
                    {
                        new LessonPage(
                            $"{a_Index + 1}.png",
                            a_Index == 0 ? subtopic.Aim : subtopic.Name,
                            a_Question.Question,
                            a_IsAnswered: a_Index == 0
                        ),
                        new LessonPage(
                            $"{a_Index + 1} answer.png",
                            a_Index == 0 ? subtopic.Aim : subtopic.Name,
                            a_Question.Question,
                            a_IsAnswered: true
                        ),
                    }
            ),
        ];
    }
}
