namespace Pobbles.Game;

/// <summary>Describes one learning item and downloads it, at most once, for any number of waiting callers.</summary>
public abstract class QuizOrInterventionContent(ScolaContentAddress a_Address)
{
    bool m_IsDownloading;

    /// <summary>Null unless the download failed. May be empty.</summary>
    string? m_DownloadError;
    Action<bool, string>? m_DownloadCallback;

    public string url { get; } = a_Address.url;
    public string resourceId { get; } = a_Address.id;
    public string subjectDesc { get; } = a_Address.subjectDesc;
    public string gradeDesc { get; } = a_Address.gradeDesc;
    public string topicDesc { get; } = a_Address.topicDesc;
    public string subtopicDesc { get; } = a_Address.subtopicDesc;
    public string loDesc { get; } = a_Address.loDesc;

    /// <summary>Chooses the kind of content by the ending of its URL. Returns null for an unknown ending.</summary>
    public static QuizOrInterventionContent? FromAddress(ScolaContentAddress a_Address)
    {
        if (a_Address.url.EndsWith(Constants.QUIZ_BUNDLE_FILE_EXTENSION))
            return new QuizContent(a_Address);
        if (a_Address.url.EndsWith(Constants.GUIDED_LEARNING_FILE_EXTENSION))
            return new GuidedLearningContent(a_Address);
        if (a_Address.url.EndsWith(Constants.INTERVENTION_VIDEO_FILE_EXTENSION))
            return new InterventionVideoContent(a_Address);
        return null;
    }

    public abstract bool IsContentDownloadedAndReady();

    /// <summary>Calls back with success and an error text; at once if the outcome is already known.</summary>
    public void DownloadContent(Action<bool, string>? a_Callback)
    {
        if (m_DownloadError != null || IsContentDownloadedAndReady())
        {
            a_Callback?.Invoke(m_DownloadError == null, m_DownloadError ?? "");
            return;
        }
        m_DownloadCallback += a_Callback;
        if (m_IsDownloading)
            return;
        m_IsDownloading = true;
        StartDownloadingContent();
    }

    protected abstract void StartDownloadingContent();

    protected void DownloadFinishedCallback(bool a_Success, string a_Error)
    {
        m_DownloadError = a_Success ? null : a_Error;
        Action<bool, string>? waiting = m_DownloadCallback;
        m_DownloadCallback = null;
        waiting?.Invoke(a_Success, a_Error);
    }
}
