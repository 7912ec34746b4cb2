using System.Collections;

namespace Pobbles.Game;

/// <summary>Loads scenes, optionally by way of a blank scene so that the old scene's memory is freed first.</summary>
public static partial class PLXApplication
{
    static string s_LoadedLevelName = "";
    static string s_LevelBeforeBlank = "";

    /// <summary>Raised once the target of <see cref="LoadLevelThroughBlank"/> has loaded, then cleared.</summary>
    public static event Action? OnLevelWasLoadedEvent;

    /// <summary>While true, the blank scene loads but is not activated.</summary>
    public static bool BlockBlankSceneLoadActivation { get; set; }

    /// <summary>True from <see cref="LoadLevelThroughBlank"/> until the target scene has loaded.</summary>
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

    /// <summary>Loads the blank scene, then the target scene, then runs the callback.</summary>
    public static void LoadLevelThroughBlank(string a_Name, Action? a_Callback = null)
    {
        bool isAvailable =
            CanStreamedLevelBeLoaded(a_Name) || plxAssetBundleManager.Instance?.AssetBundlesRequiredForScene(a_Name).Count > 0;
        if (!isAvailable)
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

    /// <summary>Runs on StaticBehaviourEvents, because the routine must outlive the blank scene.</summary>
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
                $"The scene '{levelToLoadAfterBlank}' is in none of the loaded bundles. Returning to '{s_LevelBeforeBlank}'."
            );
            OnLevelWasLoadedEvent = null;
        }
        yield return LoadLevel(exists ? levelToLoadAfterBlank : s_LevelBeforeBlank);
        isInBlankScene = false;
        Guard.RaiseOnce(ref OnLevelWasLoadedEvent);
    }

    static PLXApplication() =>
        Statics.OnReset(() =>
        {
            s_LoadedLevelName = "";
            s_LevelBeforeBlank = "";
            OnLevelWasLoadedEvent = null;
            BlockBlankSceneLoadActivation = false;
            isInBlankScene = false;
            levelToLoadAfterBlank = "";
        });
}

/// <summary>Waits for the target scene's asset bundles and two more frames, then leaves the blank scene.</summary>
public sealed class BlankSceneScript : Component
{
    protected override void OnFirstFrame() =>
        plxAssetBundleManager.Instance?.LoadAssetBundlesForScene(PLXApplication.levelToLoadAfterBlank, OnAssetBundlesLoaded);

    // Continue even if a bundle failed to load.
    void OnAssetBundlesLoaded(bool a_Success) => Delay.Frames(2, PLXApplication.LeaveBlankScene, this);
}
