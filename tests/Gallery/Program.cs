using Pobbles.Gallery;
using Raylib_cs;

// Opens one scene, popup, control or model alone in the real window:
//   dotnet run --project tests/Gallery -- NAME [NAME …] [--picture FILE] [--size 1720x720] [--seconds 2]
// Without a name it says what there is. Several names are opened one over the other.

var options = new Options(args);
Templates.AddFolder(Exhibits.Folder);
Sprites.AddFolder(Exhibits.Folder + "/Sprites");
Log.Written += (a_Level, a_Text) => Console.Error.WriteLine($"{a_Level}: {a_Text}");

if (options.Names.Count == 0)
{
    foreach (var (kind, names) in Exhibits.All) Console.WriteLine($"{kind}: {string.Join(' ', names)}\n");
    return 0;
}

Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
Raylib.InitWindow(options.Width, options.Height, "Gallery");
Raylib.SetExitKey(KeyboardKey.Null);
Raylib.SetTargetFPS(60);
Interface.Resize(options.Width, options.Height);
var painter = new Painter();
foreach (var name in options.Names) if (!Exhibits.Open(name)) return 1;

double end = Clock.Real + options.Seconds;
while (!Raylib.WindowShouldClose())
{
    InputReader.Read();
    FrameLoop.Step(options.Picture == null ? Raylib.GetFrameTime() : 1 / 60f);
    Raylib.BeginDrawing();
    Raylib.ClearBackground(new Color(127, 211, 238, 255));
    painter.Draw(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
    Raylib.EndDrawing();
    if (options.Picture == null || Clock.Real < end || !painter.Ready) continue;
    var picture = Raylib.LoadImageFromScreen();
    Raylib.ExportImage(picture, options.Picture);
    break;
}
return 0;
