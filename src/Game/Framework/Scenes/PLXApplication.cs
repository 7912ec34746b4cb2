using System.Collections;

namespace Pobbles.Game;

/// <summary>How the game loads its scenes, some of them through a nearly empty one so that the old one's memory is free.</summary>
public static class PLXApplication
{
    static string s_LoadedLevelName = "";
    static string s_LevelBeforeBlank = "";

    /// <summary>Waits for the scene behind the blank one; every subscriber is called once.</summary>
    public static event Action? OnLevelWasLoadedEvent;

    /// <summary>While true, the blank scene waits outside.</summary>
    public static bool BlockBlankSceneLoadActivation { get; set; }

    /// <summary>From the request until the scene behind the blank one is there.</summary>
    public static bool isInBlankScene { get; private set; }

    public static string levelToLoadAfterBlank { get; private set; } = "";
    public static string loadedLevelName => Scenes.Current != "" ? Scenes.Current : s_LoadedLevelName;

    public static bool CanStreamedLevelBeLoaded(string a_Name) => Scenes.Exists(a_Name);

    public static SceneLoad LoadLevel(string a_Name)
    {
        s_LoadedLevelName = a_Name;
        return Scenes.Load(a_Name);
    }

    public static SceneLoad LoadLevelAdditive(string a_Name) => Scenes.Add(a_Name);

    /// <summary>Shows the blank scene first, then the one asked for; the callback runs once that one is there.</summary>
    public static void LoadLevelThroughBlank(string a_Name, Action? a_Callback = null)
    {
        if (
            !CanStreamedLevelBeLoaded(a_Name)
            && plxAssetBundleManager.Instance?.AssetBundlesRequiredForScene(a_Name) is not { Count: > 0 }
        )
        {
            Log.Error($"There is no scene '{a_Name}', so the blank scene is not entered.");
            return;
        }
        OnLevelWasLoadedEvent += a_Callback;
        levelToLoadAfterBlank = a_Name;
        if (!isInBlankScene)
            s_LevelBeforeBlank = loadedLevelName;
        isInBlankScene = true;
        StaticBehaviourEvents.Instance?.StartRoutine(EnterBlankScene());
    }

    /// <summary>On the hub, because the blank scene is gone by the time the other one is there.</summary>
    internal static void LeaveBlankScene() => StaticBehaviourEvents.Instance?.StartRoutine(LoadTarget());

    static IEnumerator EnterBlankScene()
    {
        SceneLoad blank = Scenes.Load(Constants.SCENE_BLANK);
        for (; BlockBlankSceneLoadActivation; blank.Activate = !BlockBlankSceneLoadActivation)
        {
            blank.Activate = false;
            yield return null;
        }
    }

    static IEnumerator LoadTarget()
    {
        bool exists = CanStreamedLevelBeLoaded(levelToLoadAfterBlank);
        if (!exists)
        {
            Log.Error(
                $"No bundle has brought the scene '{levelToLoadAfterBlank}', so the game goes back to '{s_LevelBeforeBlank}'."
            );
            OnLevelWasLoadedEvent = null;
        }
        yield return LoadLevel(exists ? levelToLoadAfterBlank : s_LevelBeforeBlank);
        isInBlankScene = false;
        Action? waiting = OnLevelWasLoadedEvent;
        OnLevelWasLoadedEvent = null;
        waiting.Raise();
    }
}

/// <summary>Stands until everything that the next scene needs is there, and for two frames more.</summary>
public sealed class BlankSceneScript : Component
{
    protected override void OnFirstFrame() =>
        plxAssetBundleManager.Instance?.LoadAssetBundlesForScene(PLXApplication.levelToLoadAfterBlank, OnAssetBundlesLoaded);

    // A bundle that failed does not hold the game up.
    void OnAssetBundlesLoaded(bool a_Success) => Delay.Frames(2, PLXApplication.LeaveBlankScene, this);
}
