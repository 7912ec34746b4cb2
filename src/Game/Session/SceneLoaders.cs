namespace Pobbles.Game;

/// <summary>Shows its scene for a while, then loads the next one, if one is named.</summary>
public sealed class Logo : Component
{
    /// <summary>In seconds.</summary>
    [Authored]
    float m_SleepTime = 5;

    [Authored]
    string m_NextSceneName = "";

    protected override void OnFirstFrame()
    {
        if (m_NextSceneName != "")
            Delay.Seconds(m_SleepTime, () => Scenes.Load(m_NextSceneName), this);
    }
}

/// <summary>Loads the scene "Game" as soon as it starts.</summary>
public sealed class LoadScene : Component
{
    protected override void OnFirstFrame() => Scenes.Load("Game");
}

/// <summary>
/// Waits for a phone's downloaded expansion files, then loads the next scene. A desktop computer has none, so there is nothing to
/// wait for.
/// </summary>
public sealed class DownloadObbHelper : Component
{
    [Authored]
    bool m_AutoStartAndLoadScene;

    [Authored]
    string m_SceneToLoad = Constants.SCENE_PRE_MAIN_MENU;

    protected override void OnFirstFrame()
    {
        if (m_AutoStartAndLoadScene)
            StartDownloadingAndroidOBB(() => Scenes.Load(m_SceneToLoad));
    }

    public static void StartDownloadingAndroidOBB(Action a_Callback) => a_Callback();
}
