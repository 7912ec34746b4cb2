/*
 * Starts sessions from the learning journey, shipped quiz files or a URL, and holds the download
 * and staleness helpers that assessments use too. A journey session begins its transition in and
 * then asks the server for an item, so the popup may open on the loading screen. Shipped quizzes
 * are parsed first and items given by URL are downloaded first, so their transition starts once
 * the content is there. Each route calls DropContent before it sets new content. After that, a
 * late address reply is caught by its request number and a late download by comparing its item
 * with m_Content.
 */
using System.Collections;

namespace Pobbles.Game;

// The ways to start a session with training, shipped quizzes and content at a URL.
public sealed partial class ScolaContentManager
{
    /// <summary>Incremented when the content is dropped or the session ends, so that late replies can be ignored.</summary>
    int m_RequestNumber;

    /// <summary>Runs the next item of the learning journey. Without a creature, the previous one stays selected.</summary>
    public void StartTrainFlimbo(GameEntity_Flimbo? a_Flimbo, bool a_PlayBlackboard)
    {
        m_SelectedFlimbo = a_Flimbo.OrNone() ?? m_SelectedFlimbo;
        ContentAccessType = ScolaContentAccessType.TrainFlimbo;
        if (HasFlimbo)
            AnalyticsManager.TrainPobble(m_SelectedFlimbo!.FlimboUpgradable.EntityUniqueID);
        SetIntro("Train Pobble", "Earn XP and Wisdom Vials by answering questions!");
        // The phase must be Entering before the request goes out, so that an error arriving early
        // waits for the popup; in the closed phase BeginTransitionOut would do nothing.
        BeginTransitionIn(a_PlayBlackboard);
        RequestJourneyItem();
    }

    /// <summary>Runs a shipped quiz, given its path without extension. Returns false if it is missing or damaged.</summary>
    public bool LoadQuizContentFromResources(string? a_Path, GameEntity_Flimbo? a_Flimbo, ScolaContentAccessType a_AccessType)
    {
        Log.Info("LoadQuizContentFromResources a_ContentAccessType=" + a_AccessType);
        if (string.IsNullOrEmpty(a_Path))
        {
            Log.Error("Cannot load quiz content from resources. File path is null or empty!");
            return false;
        }
        byte[]? package = plxResources.Load<byte[]>(a_Path);
        if (package == null)
        {
            Log.Error("Cannot load quiz content from resources. File does not exist: " + a_Path);
            return false;
        }
        if (package.Length == 0)
        {
            Log.Error($"Cannot load quiz content from resources. File bytes are null! [{a_Path}]");
            return false;
        }
        return StartPackage(package, a_Flimbo, a_AccessType);
    }

    /// <summary>Starts loading a quiz file from the shipped folder. Returns false only if the name is empty.</summary>
    public bool LoadQuizContentFromStreamingAssets(
        string? a_File,
        GameEntity_Flimbo? a_Flimbo,
        ScolaContentAccessType a_AccessType
    )
    {
        if (string.IsNullOrEmpty(a_File))
        {
            Log.Error($"Cannot load quiz with null or empty file name: [{a_File ?? "<null>"}]!");
            return false;
        }
        string path = $"{Folders.Shipped}/{a_File}";
        Log.Info($"Found quiz XML file at: [{path}] in StreamingAssets directory!");
        // True means only that loading has begun; a file that cannot be read or parsed shows up
        // later, in LoadPackage's log entry.
        StartRoutine(LoadPackage(path, a_Flimbo, a_AccessType));
        return true;
    }

    /// <summary>Opens the popup once the lesson has downloaded. The callback runs whether or not it did.</summary>
    public void LoadGuidedLearnContentFromURL(string a_ID, string a_Url, string a_Topic, string a_Subtopic, Action? a_Callback) =>
        OpenWhenDownloaded(new GuidedLearningContent(AddressOf(a_ID, a_Url, a_Topic, a_Subtopic)), "GuidedLearn", a_Callback);

    public void LoadInterventionVideoFromURL(string a_ID, string a_Url, string a_Topic, string a_Subtopic, Action? a_Callback) =>
        OpenWhenDownloaded(new InterventionVideoContent(AddressOf(a_ID, a_Url, a_Topic, a_Subtopic)), "Video", a_Callback);

    public void LoadTestQuizFromUrl(string a_Url, Action<bool>? a_Callback)
    {
        ScolaContentAddress address = new(a_Url, "id")
        {
            subjectDesc = "subjectDesc",
            gradeDesc = "gradeDesc",
            topicDesc = "topicDesc",
            subtopicDesc = "subtopicDesc",
            loDesc = "loDesc",
        };
        m_SelectedFlimbo = null;
        DropContent();
        Download(
            new QuizContent(address),
            (a_Success, a_Error) =>
            {
                // The transition goes first because it sets the phase to Entering and resets the
                // entrance flag. OnContentDownloadedAndReady then leaves the start screen to the
                // end of the entrance.
                if (a_Success)
                    BeginTransitionIn(true);
                OnContentDownloadedAndReady(a_Success, a_Error);
                a_Callback?.Invoke(a_Success);
            }
        );
    }

    IEnumerator LoadPackage(string a_Path, GameEntity_Flimbo? a_Flimbo, ScolaContentAccessType a_AccessType)
    {
        WebRequest file = WebRequest.OfFile(a_Path);
        yield return file;
        // Bytes are read only if there was no error. An empty error in the log therefore means
        // that StartPackage refused the file.
        if (file.Error == null && StartPackage(file.Bytes, a_Flimbo, a_AccessType))
            Log.Info($"Created quiz from XML file [{a_Path}] in StreamingAssets directory!");
        else
            Log.Error($"Unable to create quiz from XML file [{a_Path}] in StreamingAssets directory! Error:\n{file.Error}");
    }

    bool StartPackage(byte[] a_Package, GameEntity_Flimbo? a_Flimbo, ScolaContentAccessType a_AccessType)
    {
        // Parsing comes before any change, so a damaged package leaves the current session as it
        // was.
        if (QuizContent.FromPackage(a_Package) is not { } content)
            return false;
        DropContent();
        // Set after DropContent, which would clear it.
        m_Content = content;
        m_SelectedFlimbo = a_Flimbo;
        ContentAccessType = a_AccessType;
        SetIntro("Quiz", "Are you ready?\nLet's begin!");
        BeginTransitionIn(false);
        return true;
    }

    static ScolaContentAddress AddressOf(string a_ID, string a_Url, string a_Topic, string a_Subtopic) =>
        new(ScolaServerManager.Escaped(a_Url), a_ID)
        {
            subjectDesc = "nullSubject",
            gradeDesc = "nullGrade",
            topicDesc = a_Topic,
            subtopicDesc = a_Subtopic,
            loDesc = "nullLO",
        };

    /// <summary>
    /// The transition in waits for the download, and a failure is only logged. The callback follows
    /// either outcome, but Download drops both if another item has become current or the popup is
    /// gone.
    /// </summary>
    void OpenWhenDownloaded(QuizOrInterventionContent a_Content, string a_Kind, Action? a_Callback)
    {
        DropContent();
        Download(
            a_Content,
            (a_Success, _) =>
            {
                if (a_Success)
                {
                    m_SelectedFlimbo = null;
                    BeginTransitionIn(false);
                }
                else
                {
                    Log.Info($"Download {a_Kind} content from {a_Content.url}failed!");
                }
                a_Callback?.Invoke();
            }
        );
    }

    void RequestJourneyItem()
    {
        // Dropping first gives both reply handlers the new request number and makes replies to
        // earlier requests stale.
        DropContent();
        ScolaServerManager.GetQuizOrInterventionURL(
            UnlessSuperseded<ScolaContentAddress>(OnGotContentURL),
            UnlessSuperseded<string>(OnContentError)
        );
    }

    void OnGotContentURL(ScolaContentAddress a_Address)
    {
        // A notice takes precedence over the address, and a URL whose ending FromAddress does not
        // know is reported as an error.
        if (a_Address.notice != "")
            LeaveOrTryAgain("No topics", a_Address.notice, "Try again");
        else if (QuizOrInterventionContent.FromAddress(a_Address) is { } content)
            Download(content, OnContentDownloadedAndReady);
        else
            OnContentError("Unknown content.");
    }

    void OnContentError(string a_Error) => LeaveOrTryAgain("Error", a_Error, "Okay");

    /// <summary>
    /// Shows the message and leaves. In study mode the child must not get to the island, so it offers another item or logging out.
    /// </summary>
    void LeaveOrTryAgain(string a_Title, string a_Text, string a_TryAgain) =>
        ShowOnceOpen(() =>
        {
            // Study mode is checked when the message is shown, which may be later than the error.
            // Outside it a_TryAgain is not used.
            if (IsStudyMode)
                GameManager.Instance!.AskInStudyMode(a_Title, a_Text, a_TryAgain, "Log out", StartNextQuiz, StartNextQuiz);
            else
                UIPopup_GenericPopup.Instance!.Show1ButtonPopup(a_Title, a_Text, "Okay", BeginTransitionOut, BeginTransitionOut);
        });

    void SetIntro(string a_Title, string a_Bubble)
    {
        m_StartTitleTxt.Value = a_Title;
        m_StartBubbleTxt.Value = a_Bubble;
    }

    /// <summary>
    /// Ends interest in whatever was requested before. Clearing the content makes Download ignore
    /// an unfinished item, clearing the pending error keeps an old message from appearing over the
    /// next item, and the new number invalidates outstanding address replies.
    /// </summary>
    void DropContent()
    {
        m_Content = null;
        m_ShowPendingError = null;
        m_RequestNumber++;
    }

    void Download(QuizOrInterventionContent a_Content, Action<bool, string> a_OnFinished)
    {
        // Must be set before the call, because DownloadContent calls back at once when the outcome
        // is known, and the callback compares against it.
        m_Content = a_Content;
        a_Content.DownloadContent(
            (a_Success, a_Error) =>
            {
                if (this.IsAlive() && m_Content == a_Content)
                    a_OnFinished(a_Success, a_Error);
            }
        );
    }

    Action<T> UnlessSuperseded<T>(Action<T> a_OnReply)
    {
        // Captured when the wrapper is made. If a request starts at 4 and the content is then
        // dropped, the field becomes 5, and the reply still carrying 4 is ignored.
        int request = m_RequestNumber;
        return a_Reply =>
        {
            if (this.IsAlive() && request == m_RequestNumber)
                a_OnReply(a_Reply);
        };
    }
}
