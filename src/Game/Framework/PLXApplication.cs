using System.Collections;

namespace Pobbles.Game;

/// <summary>How the game loads its scenes, some of them through a nearly empty one so that the old one's memory is free.</summary>
public static class PLXApplication
{
    static string s_LoadedLevelName = "";
    static string s_LevelToLoadAfterBlank = "";

    /// <summary>Waits for the scene behind the blank one; every subscriber is called once.</summary>
    public static event Action? OnLevelWasLoadedEvent;

    public static string loadedLevelName => Scenes.Current != "" ? Scenes.Current : s_LoadedLevelName;
    public static string streamingAssetsPath => Folders.Shipped;
    public static string temporaryCachePath => Folders.Temporary;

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
        if (!CanStreamedLevelBeLoaded(a_Name))
        {
            Log.Error($"There is no scene '{a_Name}', so the blank scene is not entered.");
            return;
        }
        OnLevelWasLoadedEvent += a_Callback;
        s_LevelToLoadAfterBlank = a_Name;
        Scenes.Load(Constants.SCENE_BLANK);
    }

    /// <summary>On the hub, because the blank scene is gone by the time the other one is there.</summary>
    internal static void LeaveBlankScene() => StaticBehaviourEvents.Instance?.StartRoutine(LoadTarget());

    static IEnumerator LoadTarget()
    {
        yield return LoadLevel(s_LevelToLoadAfterBlank);
        Action? waiting = OnLevelWasLoadedEvent;
        OnLevelWasLoadedEvent = null;
        waiting.Raise();
    }
}

/// <summary>Lets the blank scene stand for two frames, then goes on.</summary>
public sealed class BlankSceneScript : Component
{
    protected override void OnFirstFrame() => Delay.Frames(2, PLXApplication.LeaveBlankScene, this);
}
