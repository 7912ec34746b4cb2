/*
 * Keeps one learning item ready so that a session need not wait for the server. The item and the
 * download flag are static, and together they tell whether content is missing, on its way or
 * ready. LoadNextContent starts a load only when neither is set, and the server's answer then
 * fills the item or schedules another try. FinishWithContent drops the used item and, if
 * preloading is on, begins the cycle again after a pause.
 */
namespace Pobbles.Game;

/// <summary>Fetches the next item of the learning journey ahead of time, or picks a shipped test package.</summary>
public sealed class QuizContentLoader : BehaviourSingleton<QuizContentLoader>
{
    const float RELOAD_SECONDS = 5;
    const float MAX_RETRY_SECONDS = 60;

    static bool s_IsDownloadingContent;
    static QuizOrInterventionContent? s_NextContent;

    [Authored]
    bool m_PreloadContentAutomatically = true;

    [Authored]
    bool m_LoadQuizFromResources;
    /// <summary>
    /// Doubles with each failed request, 1, 2, 4, 8, 16, 32 and then 60 seconds, and returns to 1
    /// once an address arrives.
    /// </summary>
    float m_RetrySeconds = 1;

    static QuizContentLoader() => Statics.OnReset(ClearContent);

    public QuizOrInterventionContent? GetNextContent() => s_NextContent;

    public bool IsContentReady() => !s_IsDownloadingContent && s_NextContent != null;

    public bool IsDownloadingContent() => s_IsDownloadingContent;

    protected override void OnFirstFrame()
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance && m_PreloadContentAutomatically)
            LoadNextContent();
    }

    protected override void OnDestroyed()
    {
        Log.Info("QuizContentLoader is being destroyed. Clearing cached quiz contents");
        ClearContent();
    }

    public void LoadNextContent()
    {
        if (s_IsDownloadingContent || s_NextContent != null)
        {
            Log.Warning("Requested to load next quiz content but content has already loaded or is being downloaded");
            return;
        }
        Log.Info("Requesting to load quiz content.");
        StartDownloadingContent();
    }

    /// <summary>
    /// Has no guard of its own and discards the cached item, so callers that must not replace
    /// content go through LoadNextContent.
    /// </summary>
    public void StartDownloadingContent()
    {
        // A shipped quiz is ready at once. If none is found, the request goes to the server even
        // in this mode.
        s_NextContent = m_LoadQuizFromResources ? PickShippedQuiz() : null;
        if (s_NextContent != null)
            return;
        s_IsDownloadingContent = true;
        ScolaServerManager.GetQuizOrInterventionURL(OnGotContentURL, OnGetContentUrlError);
    }

    public void FinishWithContent()
    {
        // Clearing has to come first, because LoadNextContent refuses to run while an item is
        // cached.
        ClearContent();
        if (m_PreloadContentAutomatically)
            Delay.Seconds(RELOAD_SECONDS, LoadNextContent, this);
    }

    public static void ClearContent()
    {
        s_NextContent = null;
        s_IsDownloadingContent = false;
    }

    public void OnSeenInterventionContentResponse(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
    {
        if (a_Response.Failed)
            Log.Error($"QuizContentLoader : Error while trying to send intervention results  [ {a_Response.Error} ]");
        // The next item is requested even if sending the results failed, so that an error there
        // does not stop the journey.
        StartDownloadingContent();
    }

    static QuizContent? PickShippedQuiz()
    {
        string folder = Folders.Shipped + "/Quizes";
        string[] files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.zip") : [];
        if (files.Length == 0)
        {
            Log.Error(
                "Trying to load quiz content from resources, but no files are found! "
                    + "Check to make sure the quiz zip file is located in StreamingAssets/Quiz folder."
            );
            return null;
        }
        string file = Chance.Of(files);
        Log.Info("Loading in quiz content from resources. Loaded file = " + file);
        return QuizContent.FromPackage(File.ReadAllBytes(file));
    }

    void OnGotContentURL(ScolaContentAddress a_Address)
    {
        // From here IsContentReady can be true although DownloadContent has only just been called,
        // so it means that the item is known. An unknown address leaves no item and schedules no
        // retry.
        s_IsDownloadingContent = false;
        m_RetrySeconds = 1;
        s_NextContent = QuizOrInterventionContent.FromAddress(a_Address);
        if (s_NextContent == null)
            Log.Error("Received unknown quiz content. URL = " + a_Address.url);
        else
            s_NextContent.DownloadContent(null);
    }

    void OnGetContentUrlError(string a_Error)
    {
        Log.Error($"QuizContentLoader : Error while getting next quiz content [ {a_Error} ]");
        // The download flag stays set during the wait, so LoadNextContent is refused meanwhile.
        // The retry calls StartDownloadingContent directly to get past that check.
        Delay.Seconds(m_RetrySeconds, StartDownloadingContent, this);
        m_RetrySeconds = Math.Min(m_RetrySeconds * 2, MAX_RETRY_SECONDS);
    }
}
