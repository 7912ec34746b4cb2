namespace Pobbles.Game;

// Parents can let a child only learn for a while: what it earns then waits in a lock box.
public sealed partial class GameManager
{
    bool m_HasCheckedForDailyBonus;

    /// <summary>There is no tutorial yet, so nobody is in the middle of it.</summary>
    public bool IsStartingTutorialCompleted => true;

    public bool IsStudyModeEnabled { get; private set; }

    /// <summary>Begins a quiz; the learning screens set it.</summary>
    public static Action? QuizStarter { get; set; }

    /// <summary>Gives experience to the creature in training; the creatures set it.</summary>
    public static Action<int>? Trainer { get; set; }

    public static bool CheckForStudyMode() => ScolaServerManager.GetCurrentUser()?.settings is { StudyModeEnabled: true };

    public void EnableStudyMode()
    {
        IsStudyModeEnabled = true;
        Log.Info("Study mode is enabled!");
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            "Study Mode", "You are about to start study mode.\n\nDo you want to continue or log out?", "Continue", "Log Out", StartQuiz, LogoutButton.LogOut, LogoutButton.LogOut);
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
            if (user.settings != null) user.settings.StudyModeEnabled = false;
        }
        StartRoutine(LoadedIntoWorld());
    }

    /// <summary>Pays what a quiz has earned.</summary>
    public void addRewards(QuizRewards a_Rewards)
    {
        Log.Info($"Adding rewards to {(IsStudyModeEnabled ? "lockbox" : "players account")}: [ Wisdom: {a_Rewards.wisdom} | Gold: {a_Rewards.gold} | XP: {a_Rewards.xp} ]");
        if (CurrencyManager.LocalPlayerInstance is not { } purse) return;
        if (IsStudyModeEnabled)
        {
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD, a_Rewards.gold, false);
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_WISDOM, a_Rewards.wisdom, false);
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_XP, a_Rewards.xp, false);
            return;
        }
        purse.AddCurrency(SceneEraHelper.CurrentEra.Currency(), a_Rewards.gold, false);
        purse.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, a_Rewards.wisdom, false);
        Trainer?.Invoke(a_Rewards.xp);
    }

    /// <summary>Counts the days in a row on which the child has come; once in a run.</summary>
    public void CheckForDailyBonus()
    {
        if (m_HasCheckedForDailyBonus || ServerSaveDataManager.LocalPlayerInstance is not { IsSavingDisabled: false } save) return;
        Log.Info("Checking for daily bonus");
        m_HasCheckedForDailyBonus = true;
        int days = save.AccountData.SetLastLoginDateTime(ServerManager.GetEstimatedServerTimeNow());
        if (days > 0) Log.Info($"Received daily log on bonus! [ {days} ]");
    }
}
