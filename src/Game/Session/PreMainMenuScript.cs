using System.Collections;

namespace Pobbles.Game;

/// <summary>Lies in the first scene, beside everything that survives scene loads, and goes on to the main menu.</summary>
public sealed class PreMainMenuScript : Component
{
    /// <summary>The next scene takes a moment to build; by then the title has been drawn.</summary>
    const int FRAMES_FOR_THE_TITLE = 6;

    [Authored]
    string m_SceneToLoad = Constants.SCENE_MAIN_MENU;

    protected override void OnCreated()
    {
        Provide<ScolaServerManager>();
        Provide<ServerManager>();
        Provide<AvatarManager>();
        Provide<RemotePlayerDataManager>();
        if (PLXApplication.loadedLevelName == Constants.SCENE_PRE_MAIN_MENU)
            StartRoutine(LoadMainMenu());
    }

    /// <summary>The clients of the servers outlive a restart with their requests, so the scene, which each restart loads again, cannot hold them.</summary>
    static void Provide<T>()
        where T : BehaviourSingletonPersistent<T>, new()
    {
        if (BehaviourSingleton<T>.Instance == null)
            new SceneObject(typeof(T).Name).Add<T>();
    }

    IEnumerator LoadMainMenu()
    {
        for (int frame = 0; frame < FRAMES_FOR_THE_TITLE || !Deployment.Servers.IsCompleted; frame++)
            yield return null;
        PLXApplication.LoadLevel(m_SceneToLoad);
    }
}

/// <summary>Lies in each era's scene and adds what all eras share, unless it is there.</summary>
public sealed class PreGameplayHelper : Component
{
    protected override void OnCreated()
    {
        if (!PreGameplayScript.m_PreGameplayHasLoaded)
            PLXApplication.LoadLevelAdditive(Constants.SCENE_PRE_GAMEPLAY);
    }
}

/// <summary>Lies in the scene that all eras share.</summary>
public sealed class PreGameplayScript : Component
{
    internal static bool m_PreGameplayHasLoaded { get; private set; }

    protected override void OnCreated() => m_PreGameplayHasLoaded = true;

    protected override void OnDestroyed() => m_PreGameplayHasLoaded = false;
}
