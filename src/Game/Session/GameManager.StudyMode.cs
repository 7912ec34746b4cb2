namespace Pobbles.Game;

// Study mode: a parental setting that allows only quizzes. Rewards go into a lockbox meanwhile.
public sealed partial class GameManager
{
    /// <summary>The last question that <see cref="AskInStudyMode"/> has asked.</summary>
    Action? m_StudyModeQuestion;

    public bool IsStartingTutorialCompleted => StartingTutorial.IsCompleted;

    public bool IsStudyModeEnabled { get; private set; }

    public static bool CheckForStudyMode() => ScolaServerManager.GetCurrentUser()?.settings is { StudyModeEnabled: true };

    public void EnableStudyMode()
    {
        IsStudyModeEnabled = true;
        Log.Info("Study mode is enabled!");
        AskInStudyMode(
            "Study Mode",
            "You are about to start study mode.\n\nDo you want to continue or log out?",
            "Continue",
            "Log Out",
            StartQuiz,
            LogoutButton.LogOut
        );
    }

    /// <summary>
    /// Asks whether to go on or log out, and asks again if another message replaces the question. Without an answer, the child
    /// would be free to play on the island or be left on an empty screen.
    /// </summary>
    public void AskInStudyMode(
        string a_Title,
        string a_Text,
        string a_ContinueText,
        string a_LogOutText,
        Action a_Continue,
        Action a_OnClosed
    )
    {
        // A fatal notice stays in force, because it ends the session. An earlier question may lie unanswered below other screens.
        if (m_Notice != null && m_Notice != m_StudyModeQuestion)
            return;
        if (m_Notice != null)
            UIPopup_GenericPopup.Instance!.ForceClosed();
        m_Notice = m_StudyModeQuestion = Ask;
        ReopenNotice();

        void Ask()
        {
            if (!IsStudyModeEnabled)
            {
                m_Notice = null;
                return;
            }
            UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
                a_Title,
                a_Text,
                a_ContinueText,
                a_LogOutText,
                () => Answer(a_Continue),
                () => Answer(LogoutButton.LogOut),
                () => Answer(a_OnClosed)
            );
        }

        void Answer(Action a_Chosen)
        {
            m_Notice = null;
            a_Chosen();
        }
    }

    /// <summary>The creature that quizzes train; null until one has been chosen on this island.</summary>
    public GameEntity_Flimbo? SelectedFlimbo
    {
        get => field.OrNone();
        set;
    }

    public void TrainFlimbo(GameEntity_Flimbo a_Flimbo)
    {
        SelectedFlimbo = a_Flimbo;
        StartQuiz();
    }

    public void StartQuiz()
    {
        Log.Info("GameManager.StartQuiz");
        ScolaContentManager.Instance!.StartTrainFlimbo(SelectedFlimbo, !IsStudyModeEnabled);
        if (UIPopup_GameNotifications.Instance is { } inbox)
            inbox.StopListeningForPushNotifications();
    }

    public void LeaveStudyMode() => DisableStudyMode();

    public void DisableStudyMode()
    {
        IsStudyModeEnabled = false;
        Log.Info("Study mode is disabled!");
        if (ScolaServerManager.GetCurrentUser() is { } user)
        {
            ScolaServerManager.ChangeAUserSetting(user.id, Constants.JSON_KEY_SETTINGS_GAME_PLAY, "true", null);
            if (user.settings != null)
                user.settings.StudyModeEnabled = false;
        }
        StartRoutine(LoadedIntoWorld());
    }
}
