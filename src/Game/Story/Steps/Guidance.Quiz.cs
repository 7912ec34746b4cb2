namespace Pobbles.Game;

public sealed partial class Guidance
{
    /// <summary>The path of a shipped quiz for the current user's grade, such as "QuizFiles/Sphynx/Primary3Sphynx".</summary>
    public static string QuizPath(string a_Folder, string a_Name) =>
        $"QuizFiles/{a_Folder}/Primary{ScolaServerManager.GetCurrentUser()?.profile?.gradeID}{a_Name}";

    /// <summary>
    /// Plays a shipped quiz and calls back when its popup has gone. The results are null if the child left early or the file is
    /// missing.
    /// </summary>
    /// <param name="a_Trainee">The creature that a tutorial quiz trains; null for a guide's quiz.</param>
    public void PlayQuiz(string a_Path, GameEntity_Flimbo? a_Trainee, Action<QuizResults?> a_Then)
    {
        EndStep();
        ScolaContentManager content = ScolaContentManager.Instance!;
        bool isTutorial = a_Trainee != null;
        ScolaContentAccessType access = isTutorial ? ScolaContentAccessType.Tutorial : ScolaContentAccessType.ProfessorZuv;
        if (!content.LoadQuizContentFromResources(a_Path, a_Trainee, access))
        {
            string kind = isTutorial ? "tutorial quiz" : "quiz";
            Announce("Error", $"Cannot find {kind} file: {a_Path}", "Okay", () => a_Then(null));
            return;
        }

        bool hasFinished = false;
        content.OnContentFinishedE += OnFinished;
        AtFinishOrSceneEnd(() => content.OnContentFinishedE -= OnFinished);
        When(() => content.IsOpen() || hasFinished, Begin);

        void Begin()
        {
            SetInput(a_World: false, a_UI: !hasFinished);
            // Whoever spoke last has announced the questions.
            if (!isTutorial && !hasFinished && DialogueManager.Instance!.SayBox.Portrait.Character is { } guide)
                content.FlimboOverlay.Initialise(guide);
        }

        void OnFinished(QuizRewards? a_Rewards, QuizResults? a_Results)
        {
            hasFinished = true;
            content.OnContentFinishedE -= OnFinished;
            BlockInput();
            When(() => !content.IsOpen(), () => a_Then(a_Results));
        }
    }
}
