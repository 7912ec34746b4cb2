using Pobbles.Gallery;

// Opens one scene, popup, control, sound or model alone in the real window:
//   dotnet run --project tests/Gallery -- NAME [NAME …] [--picture FILE] [--size 1720x720] [--seconds 2]
// With a picture it also says what is cut off, too small, or covered. Without a name it says what there is. Several names are opened one over the other.

Options options = new(args);

// What is tried out here is no player's wish.
Folders.UserData = Path.Combine(Path.GetTempPath(), "Pobbles.Gallery");
Preferences.DeleteAll();
Exhibits.AddAssets();
Log.Written += (a_Level, a_Text) => Console.Error.WriteLine($"{a_Level}: {a_Text}");

if (options.Names.Count == 0)
{
    foreach ((string? kind, IEnumerable<string>? names) in Exhibits.All)
        Console.WriteLine($"{kind}: {string.Join(' ', names)}\n");
    return 0;
}

using Window window = new("Gallery", options.Width, options.Height);
Painter painter = new();
window.DrawInterface = painter.Draw;
foreach (string name in options.Names)
{
    if (!Exhibits.Open(name))
        return 1;
}

if (options.Picture == null)
{
    AudioDevice.Open();
    window.Run();
    AudioDevice.Close();
    return 0;
}

// Large pictures are drawn on other threads and come a little later.
const int PATIENCE = 600;
for (int frame = 0; frame < options.Seconds * 60 || !painter.Ready && frame < PATIENCE; frame++)
    window.Frame(1 / 60f);
window.Frame(1 / 60f);
window.Save(options.Picture);
foreach (string fault in Inspection.Faults())
    Console.WriteLine(fault);
return 0;
