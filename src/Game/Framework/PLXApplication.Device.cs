namespace Pobbles.Game;

/// <summary>What the game asks about the program and its device.</summary>
public static partial class PLXApplication
{
    public static bool isPlaying => !Application.IsQuitting;
    public static string platform => Device.Platform;
    public static string systemLanguage => Device.Language;
    public static Reachability internetReachability => Device.Reachability;
    public static string dataPath => AppContext.BaseDirectory.Replace('\\', '/').TrimEnd('/');
    public static string streamingAssetsPath => Folders.Shipped;
    public static string persistentDataPath => Folders.UserData;
    public static string temporaryCachePath => Folders.Temporary;

    /// <summary>The number of the scene that is loaded; -1 before the first.</summary>
    public static int loadedLevel => Scenes.List().ToList().IndexOf(Scenes.Current);
    public static int levelCount => Scenes.List().Count;

    public static SceneLoad LoadLevel(int a_Number) => LoadLevel(Scenes.List()[a_Number]);
    public static SceneLoad LoadLevelAdditive(int a_Number) => LoadLevelAdditive(Scenes.List()[a_Number]);
    public static bool CanStreamedLevelBeLoaded(int a_Number) => a_Number >= 0 && a_Number < levelCount;

    public static void Quit() => Application.Quit();

    /// <summary>Writes what the window shows as a PNG file.</summary>
    public static void CaptureScreenshot(string a_File) => Interface.TakePicture(a_Picture => LocalStorage.SaveBytes(a_File, a_Picture.Encode()));

    /// <summary>Opens a page or a mail with the system.</summary>
    public static bool OpenURL(string a_Address) => Application.OpenAddress(a_Address);

    /// <summary>Calls a function of the web page that the game is part of.</summary>
    public static void ExternalCall(string a_Function, params IReadOnlyList<object> a_Arguments) => DeviceServices.HostPage.Call(a_Function, a_Arguments);
}
