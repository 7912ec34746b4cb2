namespace Pobbles.Game;

// Members that pass straight through to the engine. A scene's index is its position in Scenes.List.
public static partial class PLXApplication
{
    /// <summary>The index of the current scene; -1 before the first has loaded.</summary>
    public static int loadedLevel => Scenes.List().ToList().IndexOf(Scenes.Current);
    public static bool isLoadingLevel => Scenes.IsLoading;
    public static int levelCount => Scenes.List().Count;
    public static bool isPlaying => !Application.IsQuitting;
    public static string platform => Device.Platform;
    public static string dataPath => Folders.BuiltIn;
    public static string streamingAssetsPath => Folders.Shipped;
    public static string persistentDataPath => Folders.UserData;
    public static string temporaryCachePath => Folders.Temporary;
    public static string engineVersion => typeof(Application).Assembly.GetName().Version!.ToString(3);
    public static string systemLanguage => Device.Language;
    public static Reachability internetReachability => Device.Reachability;

    public static bool runInBackground
    {
        get => Application.RunsInBackground;
        set => Application.RunsInBackground = value;
    }

    public static int targetFrameRate
    {
        get => Application.TargetFrameRate;
        set => Application.TargetFrameRate = value;
    }

    public static void Quit() => Application.Quit();

    public static void CancelQuit() => Application.CancelQuit();

    public static SceneLoad LoadLevel(int a_Index) => Scenes.Load(Scenes.List()[a_Index]);

    public static SceneLoad LoadLevelAdditive(int a_Index) => Scenes.Add(Scenes.List()[a_Index]);

    public static SceneLoad LoadLevelAsync(string a_Name) => Scenes.Load(a_Name);

    public static SceneLoad LoadLevelAsync(int a_Index) => LoadLevel(a_Index);

    public static SceneLoad LoadLevelAdditiveAsync(string a_Name) => Scenes.Add(a_Name);

    public static SceneLoad LoadLevelAdditiveAsync(int a_Index) => LoadLevelAdditive(a_Index);

    public static bool CanStreamedLevelBeLoaded(int a_Index) => a_Index >= 0 && a_Index < levelCount;

    /// <summary>Scenes are read from disk, so this is either 0 or 1.</summary>
    public static float GetStreamProgressForLevel(string a_Name) => CanStreamedLevelBeLoaded(a_Name) ? 1 : 0;

    /// <inheritdoc cref="GetStreamProgressForLevel(string)"/>
    public static float GetStreamProgressForLevel(int a_Index) => CanStreamedLevelBeLoaded(a_Index) ? 1 : 0;

    /// <summary>Saves the next frame as a PNG in the user data folder.</summary>
    public static void CaptureScreenshot(string a_FileName) =>
        Interface.TakePicture(a_Picture => LocalStorage.SaveBytes(LocalStorage.GetFullPath(a_FileName), a_Picture.Encode()));

    public static void OpenURL(string a_Url) => Application.OpenAddress(a_Url);

    /// <summary>The handler hears only what is logged on the calling thread.</summary>
    public static void RegisterLogCallback(Action<LogLevel, string> a_Handler)
    {
        int thread = Environment.CurrentManagedThreadId;
        Log.Written += (a_Level, a_Text) =>
        {
            if (Environment.CurrentManagedThreadId == thread)
                a_Handler(a_Level, a_Text);
        };
    }

    public static void RegisterLogCallbackThreaded(Action<LogLevel, string> a_Handler) => Log.Written += a_Handler;
}
