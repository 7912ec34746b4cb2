using System.Text;
using System.Xml.Linq;

namespace Pobbles.Servers;

/// <summary>
/// The lesson of a subtopic: the idea with a picture, a worked example, one to do together step by step, and three to
/// try alone. Each section has a question page and an answer page.
/// </summary>
static class Lesson
{
    const int MOST_TRIES = 20;

    /// <summary>The first pattern of a subtopic is the one whose method the lesson teaches.</summary>
    static readonly (LessonStage Stage, int Pattern, Difficulty Difficulty)[] s_Examples =
    [
        (LessonStage.Watch, 0, Difficulty.Easy),
        (LessonStage.Together, 0, Difficulty.Easy),
        (LessonStage.Try, 0, Difficulty.Easy),
        (LessonStage.Try, 1, Difficulty.Easy),
        (LessonStage.Try, 0, Difficulty.Medium),
    ];

    /// <summary>Returns null if the id names no lesson.</summary>
    public static byte[]? Document(QuizId a_Id)
    {
        if (Pages(a_Id) is not { } pages)
            return null;
        XElement lesson = new("lesson", pages.Chunk(2).Select(a_Section => new XElement("section", a_Section.Select(Element))));
        return Encoding.UTF8.GetBytes(lesson.ToString());
    }

    public static byte[]? Image(QuizId a_Id, string a_Name) => Pages(a_Id)?.Find(a_Page => a_Page.Name == a_Name)?.Draw();

    public static List<LessonPage>? Pages(QuizId a_Id)
    {
        if (a_Id.Kind != QuizKind.Lesson || Curriculum.Find(a_Id.Code) is not { } subtopic)
            return null;
        List<LessonPage> pages = [];
        void AddSection(LessonStage a_Stage, Question? a_Question, int a_Step = 0)
        {
            int number = pages.Count / 2 + 1;
            pages.Add(new($"{number}.png", subtopic, a_Stage, a_Question, a_Step, a_ShowsAnswers: false));
            pages.Add(new($"{number} answer.png", subtopic, a_Stage, a_Question, a_Step, a_ShowsAnswers: true));
        }

        AddSection(LessonStage.Idea, null);
        Random random = a_Id.NewRandom();
        HashSet<string> usedAnswers = [];
        foreach ((LessonStage stage, int pattern, Difficulty difficulty) in s_Examples)
        {
            // Prefer a new answer, so that the child cannot copy it from the page before.
            Question question = subtopic.Questions[pattern].Make(difficulty, random);
            for (int tries = 0; !usedAnswers.Add(question.Answers[0]) && tries < MOST_TRIES; tries++)
                question = subtopic.Questions[pattern].Make(difficulty, random);
            foreach (int step in stage == LessonStage.Together ? LessonText.StepsToFillIn(question) : [0])
                AddSection(stage, question, step);
        }
        return pages;
    }

    static XElement Element(LessonPage a_Page) =>
        new(
            "page",
            new XAttribute("img", a_Page.Name),
            a_Page.Inputs.Select(a_Box => new XElement(
                "input",
                new XAttribute("x", MathF.Round(a_Box.Left)),
                new XAttribute("y", MathF.Round(a_Box.Top)),
                new XAttribute("w", MathF.Round(a_Box.Width)),
                new XAttribute("h", MathF.Round(a_Box.Height))
            ))
        );
}
