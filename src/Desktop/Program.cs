using System.Runtime.InteropServices;
using Pobbles.Desktop;
using Pobbles.Game;
using Pobbles.Servers;

Log.Written += (a_Level, a_Text) =>
{
    if (a_Level != LogLevel.Info)
        Console.Error.WriteLine($"{a_Level}: {a_Text}");
};
try
{
    Options options = new(args);
    if (options.Data != null)
        Folders.UserData = options.Data;
    Log.Written += new LogFile(Folders.UserData + "/log.txt").Write;
    AppDomain.CurrentDomain.UnhandledException += (_, a_Crash) =>
        FatalError.Report("The game has crashed. Please start it again.", a_Crash.ExceptionObject);
    // Fails early, with a clear message, if the assets are missing.
    _ = Folders.Shipped;
    // The game only logs errors in asset files; tests and the gallery throw.
    Templates.Strict = false;

    AudioDevice.EnlargeBuffer();
    _ = Sprites.ReadAhead();

    // The servers start while the window opens and shows the title.
    Task<LocalServers>? starting = null;
    if (options.Servers != null)
        Deployment.Read(File.ReadAllText(options.Servers));
    else
        Deployment.Servers = starting = Task.Run(LocalPlay.Start);
    using Window window = new("Pobbles", 1280, 720);
    starting?.ContinueWith(
        a_Failed => Log.Error($"The local servers failed to start: {a_Failed.Exception!.InnerException}"),
        TaskContinuationOptions.OnlyOnFaulted
    );
    if (options.AssumesGpu)
        window.AssumeGpu();
    Model.BuildsInBackground = true;
    window.DrawInterface = new Painter().Draw;
    AudioDevice.Open();
    // Quit normally on system shutdown and Ctrl+C, so that the game still saves. When a Linux desktop session ends, SIGHUP
    // follows immediately after SIGTERM, and would kill the game before it has saved.
    using PosixSignalRegistration ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
    using PosixSignalRegistration hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit);
    using PosixSignalRegistration stopped = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
    Scenes.Load(Constants.SCENE_PRE_MAIN_MENU);
    window.Frame();
    Window.SetIcon(Folders.Shipped + "/Icon.png");
    // Build the menu's island and its creatures in the background while the title is shown.
    _ = ModelLibrary.ReadAhead("Title", "Pobble");
    window.Run(options.Seconds ?? double.PositiveInfinity);
    if (options.Picture != null)
        window.Save(options.Picture);
    Application.Close();
    if (starting is { IsCompletedSuccessfully: true })
        starting.Result.Dispose();
    // On a full disk there may be room for them only now that the databases have removed their journals.
    Preferences.Save();
    AudioDevice.Close();
    return 0;
}
catch (DllNotFoundException e)
{
    // On Windows, its own message does not name the missing file.
    FatalError.Report("A file that the game needs is missing. If the program came in a ZIP, please unpack all of it.", e.Message);
    return 1;
}
catch (Exception e) when (IsUserError(e))
{
    // The user can fix these; a stack trace would not help.
    FatalError.Report(e.Message);
    return 1;
}

static bool IsUserError(Exception a_Error) =>
    a_Error is OptionException or FormatException or AssetException or IOException or UnauthorizedAccessException;

static void Quit(PosixSignalContext a_Signal)
{
    a_Signal.Cancel = true;
    Application.Quit();
}
