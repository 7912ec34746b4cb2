/*
 * Photographs learning content generated from the curriculum of the local server. QuestionPictures
 * packs its own quiz and plays it through the normal question screens, while TopicLessons pages
 * through ready lessons by calling their player directly. Both inherit their steps from
 * ContentExhibit and load content before clicking Start.
 */
using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Gallery;

/// <summary>One question for every kind of picture that the local server draws, asked and with its solution.</summary>
sealed class QuestionPictures : ContentExhibit
{
    protected override void Run()
    {
        // The fixed seed gives the same questions on each run, so pictures can be compared.
        Random random = new(1);
        // The first word of Picture becomes the item's Id, so "kind 3 5" gives "kind", and
        // DistinctBy keeps the first question of each kind.
        QuizItem[] items =
        [
            .. Servers
                .Curriculum.Subtopics.SelectMany(a_Subtopic => a_Subtopic.Questions)
                .Where(a_Pattern => a_Pattern.IsFor(Difficulty.Hard))
                .Select(a_Pattern => a_Pattern.Make(Difficulty.Hard, random))
                .Where(a_Question => a_Question.Picture != "")
                .Select(a_Question => new QuizItem(a_Question.Picture.Split(' ')[0], Difficulty.Hard, a_Question))
                .DistinctBy(a_Item => a_Item.Id),
        ];
        // Loads a bundled tutorial only to get a session going; its quiz is replaced on the next
        // line, which must happen before Start is clicked.
        Content.LoadQuizContentFromResources("QuizFiles/Tutorial/Primary1Tutorial1", null, ScolaContentAccessType.Tutorial);
        ((QuizContent)Content.CurrentContent!).quiz = ScolaQuiz.CreateFromZip(QuestionPackage.Write(items), "");
        Click("Start");
        while (IsAsked)
        {
            string kind = Content.QuizManager.CurrentQuestion!.identifier;
            Picture($"{kind}-asked");
            Answer(false);
            Click("Confirm");
            Click("See why");
            Picture($"{kind}-solution");
            Click("Back");
            Click("Okay");
        }
    }
}

/// <summary>The first lesson of every topic: its idea, its worked example and the last step done together.</summary>
sealed class TopicLessons : ContentExhibit
{
    const int PAGES_TO_TRY_ALONE = 3;

    protected override void Run()
    {
        foreach (string id in Servers.Curriculum.Topics.Select(a_Topic => a_Topic.Subtopics[0].Id))
        {
            Content.LoadGuidedLearnContentFromURL(
                "{L}",
                $"{Deployment.LearningServer}/lessons/L-{id}-1/lesson.xml",
                "",
                "",
                null
            );
            Click("Start");
            ScolaGL lesson = ((GuidedLearningContent)Content.CurrentContent!).gl!;
            GuidedLearningManager player = Content.Owner.Below<GuidedLearningManager>()!;
            // With 10 sections this visits pages 1 to 7 and pictures 1, 2 and 7; with 3 or fewer
            // it visits none.
            for (int page = 1; page <= lesson.totalSections - PAGES_TO_TRY_ALONE; page++)
            {
                if (page <= 2 || page == lesson.totalSections - PAGES_TO_TRY_ALONE)
                    Picture($"{id}-{page}");
                player.NextQuestion();
            }
            // Ends the lesson without paging through the rest, then waits for the session to stop
            // before the next lesson is loaded.
            player.FinishedContent();
            Until(() => !Content.IsSessionRunning);
        }
    }
}
