using System.Runtime.InteropServices;
using Pobbles.Desktop;
using Pobbles.Game;
using Pobbles.Servers;

try
{
    Options options = new(args);
    // Before anything needs them: it says so when they are not there.
    _ = Folders.Shipped;
    if (options.Data != null)
        Folders.UserData = options.Data;
    Log.Written += (a_Level, a_Text) =>
    {
        if (a_Level != LogLevel.Info)
            Console.Error.WriteLine($"{a_Level}: {a_Text}");
    };
    // A fault in the assets is a line in the log here; tests and the gallery stop at it.
    Templates.Strict = false;
    if (!Scenes.Exists(options.Scene))
    {
        throw new OptionException(
            $"There is no scene '{options.Scene}'{Guess.For(options.Scene, Templates.SceneNames)}. There are {string.Join(", ", Templates.SceneNames)}."
        );
    }

    _ = Sprites.ReadAhead();

    // The servers start while the window opens and shows the title.
    Task<LocalServers>? starting = null;
    if (options.Servers != null)
        Deployment.Read(File.ReadAllText(options.Servers));
    else
        Deployment.Servers = starting = Task.Run(LocalPlay.Start);
    using Window window = new("Pobbles", options.Width, options.Height);
    starting?.ContinueWith(
        a_Failed => Log.Error($"The servers of this computer cannot start: {a_Failed.Exception!.GetBaseException().Message}"),
        TaskContinuationOptions.OnlyOnFaulted
    );
    window.Over = new Painter().Draw;
    SoundCard.Open();
    // The system ends programs so when it shuts down, and terminals do: what is to be kept is kept all the same.
    using PosixSignalRegistration ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
    using PosixSignalRegistration stopped = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
    Scenes.Load(options.Scene);
    window.Frame();
    // While the title is looked at: the island behind the menu, with its creatures.
    _ = ModelLibrary.ReadAhead("StoneAge", "Pobble");
    window.Run(options.Seconds ?? double.PositiveInfinity);
    if (options.Picture != null)
        window.Save(options.Picture);
    Application.Close();
    if (starting is { IsCompletedSuccessfully: true })
        starting.Result.Dispose();
    SoundCard.Close();
    return 0;
}
catch (Exception e)
    when (e
            is OptionException
                or FormatException
                or WindowException
                or AssetException
                or IOException
                or UnauthorizedAccessException
                or DllNotFoundException
    )
{
    // Whoever starts the game can do something about these; a list of calls would not help him.
    Console.Error.WriteLine(e.Message);
    return 1;
}

static void Quit(PosixSignalContext a_Signal)
{
    a_Signal.Cancel = true;
    Application.Quit();
}
