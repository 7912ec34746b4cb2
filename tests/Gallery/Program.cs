/*
 * Lists the exhibits when no names are given; otherwise opens the named ones in order in a single
 * viewer and returns 1 if any error was logged.
 */
using Pobbles.Gallery;

// Opens exhibits in the real window; see README.md.

Options options = new(args);
Exhibits.AddAssets();
if (options.Names.Count == 0)
{
    foreach (Exhibit exhibit in Exhibits.All)
        Console.WriteLine($"{exhibit.GetType().Name}: {string.Join(' ', exhibit.Names)}\n");
    return 0;
}

bool hasErrors = false;
Log.Written += (a_Level, a_Text) =>
{
    hasErrors |= a_Level == LogLevel.Error;
    if (a_Level != LogLevel.Info || options.Verbose)
        Console.Error.WriteLine($"{a_Level}: {a_Text}");
};

using (Viewer viewer = new(options))
{
    try
    {
        foreach (string name in options.Names)
            Exhibits.Open(name);
        viewer.Finish();
    }
    catch (Exception error)
    {
        // Logging also sets hasErrors through the handler above, which makes the exit code 1. The
        // viewer is still open here, so the failure can be pictured.
        Log.Error(error is ExhibitException ? error.Message : error.ToString());
        viewer.TakePicture("failed");
    }
}
return hasErrors ? 1 : 0;
