namespace Pobbles.Game;

// Parents can let a child only learn for a while: what it earns then waits in a lock box.
public sealed partial class GameManager
{
    /// <summary>There is no tutorial yet, so nobody is in the middle of it.</summary>
    public bool IsStartingTutorialCompleted => true;

    public bool IsStudyModeEnabled { get; private set; }

    /// <summary>Begins a quiz; the learning screens set it.</summary>
    public static Action? QuizStarter { get; set; }

    public static bool CheckForStudyMode() => ScolaServerManager.GetCurrentUser()?.settings is { StudyModeEnabled: true };

    public void EnableStudyMode()
    {
        IsStudyModeEnabled = true;
        Log.Info("Study mode is enabled!");
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            "Study Mode",
            "You are about to start study mode.\n\nDo you want to continue or log out?",
            "Continue",
            "Log Out",
            StartQuiz,
            LogoutButton.LogOut,
            LogoutButton.LogOut
        );
    }

    public void StartQuiz()
    {
        Log.Info("GameManager.StartQuiz");
        QuizStarter?.Invoke();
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
