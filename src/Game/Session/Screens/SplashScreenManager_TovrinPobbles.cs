namespace Pobbles.Game;

/// <summary>Shows the title cards before the main menu.</summary>
public sealed class SplashScreenManager_TovrinPobbles : BehaviourSingleton<SplashScreenManager_TovrinPobbles>
{
    bool m_SplashScreensFinished = true;

    /// <summary>Also when the scene has none.</summary>
    public static bool AreFinished => Instance is not { m_SplashScreensFinished: false };

    public static void FireOnSplashScreensFinishedOrNow(Action? a_Callback) => a_Callback?.Invoke();
}
