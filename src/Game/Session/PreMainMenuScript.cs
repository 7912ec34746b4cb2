using System.Collections;

namespace Pobbles.Game;

/// <summary>Runs in the first scene: creates the persistent managers, then loads the main menu.</summary>
public sealed class PreMainMenuScript : Component
{
    /// <summary>Frames to wait so that the title is drawn before the slow load of the next scene.</summary>
    const int TITLE_FRAMES = 6;

    [Authored]
    string m_SceneToLoad = Constants.SCENE_MAIN_MENU;

    protected override void OnCreated()
    {
        EnsureExists<ScolaServerManager>();
        EnsureExists<ServerManager>();
        EnsureExists<AvatarManager>();
        EnsureExists<RemotePlayerDataManager>();
        if (PLXApplication.loadedLevelName == Constants.SCENE_PRE_MAIN_MENU)
            StartRoutine(LoadMainMenu());
    }

    /// <summary>
    /// Creates the singleton if it does not exist. These survive a restart with their pending requests, so they cannot be part
    /// of the first scene, which every restart reloads.
    /// </summary>
    static void EnsureExists<T>()
        where T : BehaviourSingletonPersistent<T>, new()
    {
        if (BehaviourSingleton<T>.Instance == null)
            new SceneObject(typeof(T).Name).Add<T>();
    }

    IEnumerator LoadMainMenu()
    {
        for (int frame = 0; frame < TITLE_FRAMES || !Deployment.Servers.IsCompleted; frame++)
            yield return null;
        if (Deployment.Servers.Exception?.InnerException is { } failure)
            Templates.Make<StartFailureNotice>().Show(failure);
        else
            PLXApplication.LoadLevel(m_SceneToLoad);
    }
}

/// <summary>Placed in each era's scene. Loads the scene shared by all eras, unless it is already loaded.</summary>
public sealed class PreGameplayHelper : Component
{
    protected override void OnCreated()
    {
        if (!PreGameplayScript.m_PreGameplayHasLoaded)
            PLXApplication.LoadLevelAdditive(Constants.SCENE_PRE_GAMEPLAY);
    }
}

/// <summary>Placed in the scene shared by all eras, to record that it is loaded.</summary>
public sealed class PreGameplayScript : Component
{
    internal static bool m_PreGameplayHasLoaded { get; private set; }

    protected override void OnCreated() => m_PreGameplayHasLoaded = true;

    protected override void OnDestroyed() => m_PreGameplayHasLoaded = false;

    static PreGameplayScript() => Statics.OnReset(() => m_PreGameplayHasLoaded = false);
}
