namespace Pobbles.Game;

/// <summary>A quiz package.</summary>
public sealed class QuizContent(ScolaContentAddress a_Address, string a_ContentCode = "", bool a_IsTourney = false)
    : QuizOrInterventionContent(a_Address)
{
    /// <summary>Wraps a quiz that is already loaded.</summary>
    public QuizContent(ScolaQuiz a_Quiz, string a_ContentCode = "")
        : this(new ScolaContentAddress("", ""), a_ContentCode) => quiz = a_Quiz;

    /// <summary>Null until downloaded.</summary>
    public ScolaQuiz? quiz { get; set; }

    /// <summary>The code of the assessment, exercise or tournament. Empty for other quizzes.</summary>
    public string contentCode { get; } = a_ContentCode;
    public int questionsToSkip { get; } = a_Address.questionsToSkip;
    public bool isTourney { get; } = a_IsTourney;

    /// <summary>Reads a package that is shipped with the game. Logs an error and returns null if it is damaged.</summary>
    public static QuizContent? FromPackage(byte[] a_Package)
    {
        try
        {
            return ScolaQuiz.CreateFromZip(a_Package, "") is { } loaded ? new(loaded) : null;
        }
        catch (InvalidDataException error)
        {
            Log.Error("Cannot read the quiz package: " + error.Message);
            return null;
        }
    }

    public override bool IsContentDownloadedAndReady() => quiz != null;

    protected override void StartDownloadingContent() => ScolaServerManager.GetQuizContent(url, resourceId, OnContentDownloaded);

    void OnContentDownloaded(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
    {
        quiz = (a_Response as ScolaServerResponse_GetQuizContent)?.quiz;
        DownloadFinishedCallback(quiz != null, a_Response.Error ?? "");
    }
}
