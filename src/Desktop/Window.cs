using System.Diagnostics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>The program's window: turns frames, and draws the world and what lies over it.</summary>
public sealed class Window : IDisposable
{
    const int LEAST_WIDTH = 640,
        LEAST_HEIGHT = 360;
    const double SHORTEST_FRAME = 1 / 60.0,
        RESTING = .05,
        GLANCE = .002;

    readonly WorldPainter m_World;
    readonly Stopwatch m_Watch = Stopwatch.StartNew();
    bool m_CloseAsked;

    public Window(string a_Title, int a_Width = 1280, int a_Height = 720)
    {
        Card.KeepMemory();
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        // The library would stop the program while it is minimised, before the game has heard of it and saved.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        if (!Card.HasDisplay)
            throw new WindowException();
        Raylib.InitWindow(a_Width, a_Height, a_Title);
        if (!Raylib.IsWindowReady())
            throw new WindowException();
        Raylib.SetWindowMinSize(LEAST_WIDTH, LEAST_HEIGHT);
        Raylib.SetExitKey(KeyboardKey.Null);
        Card.Look();
        m_World = new();
        Camera.Painter = m_World.PaintTarget;
        Input.Clipboard = () => Raylib.GetClipboardText_() ?? "";
        Measure();
    }

    /// <summary>Draws over the world: the interface. It is given the window's size.</summary>
    public Action<int, int>? Over { get; set; }

    /// <summary>How much of the last frame the game took before anything was drawn.</summary>
    public float LogicSeconds { get; private set; }

    /// <summary>Frames follow each other as fast as they can, not 60 a second at most: for measuring.</summary>
    public bool Hurries { get; init; }

    public bool Closing => m_CloseAsked || Application.QuitRequested;

    /// <summary>Runs frames until the window is closed, the game ends, or the time is over.</summary>
    public void Run(double a_Seconds = double.PositiveInfinity)
    {
        double end = Raylib.GetTime() + a_Seconds;
        while (!Closing && Raylib.GetTime() < end)
            Frame();
    }

    /// <summary>One frame of the game and its picture.</summary>
    public void Frame() => Frame(Clock.CaptureFrameRate > 0 ? 1f / Clock.CaptureFrameRate : (float)m_Watch.Elapsed.TotalSeconds);

    /// <summary>One frame that counts for so much time, whatever it took.</summary>
    public void Frame(float a_Seconds)
    {
        Application.SetPaused(Raylib.IsWindowMinimized());
        if (Application.IsPaused)
        {
            // The watch runs on: the first frame afterwards knows how long it was.
            Raylib.WaitTime(RESTING);
            Listen();
            return;
        }
        m_Watch.Restart();
        Measure();
        WindowInput.ReadFocus();
        FrameLoop.Step(a_Seconds);
        LogicSeconds = (float)m_Watch.Elapsed.TotalSeconds;
        Draw();
        Rest();
    }

    static void Measure()
    {
        Camera.Screen = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        Interface.Resize(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
    }

    void Draw()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Color.Black);
        Guard.Run(() => m_World.Draw(false));
        Listen();
        if (Over != null)
            Guard.Run(() => Over(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()));
        Guard.Run(() => m_World.Draw(true));
        Guard.Run(() => Interface.DeliverPictures(Picture));
        // Not the library's own end of a frame, which waits and then listens by itself.
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
        Listen();
    }

    /// <summary>Listens until the next frame is due.</summary>
    void Rest()
    {
        for (double left; !Hurries && (left = SHORTEST_FRAME - m_Watch.Elapsed.TotalSeconds) > 0; Listen())
            Raylib.WaitTime(Math.Min(left, GLANCE));
    }

    /// <summary>A frame can be longer than a click. The window only knows how a button stands when it is asked, so it is asked often.</summary>
    void Listen()
    {
        WindowInput.Read();
        // Each time it is asked, the window forgets what it knew before.
        m_CloseAsked |= Raylib.WindowShouldClose();
    }

    static unsafe Texture Picture()
    {
        // What was drawn last may still wait for the card.
        Rlgl.DrawRenderBatchActive();
        Raylib_cs.Image image = Raylib.LoadImageFromScreen();
        Texture picture = new(image.Width, image.Height, new Span<byte>(image.Data, image.Width * image.Height * 4).ToArray());
        Raylib.UnloadImage(image);
        return picture;
    }

    /// <summary>Writes what the window shows as a PNG file.</summary>
    public void Save(string a_File) => File.WriteAllBytes(a_File, Picture().Encode());

    public void Dispose() => Raylib.CloseWindow();
}

/// <summary>There is no display on which the game can draw.</summary>
public sealed class WindowException()
    : Exception("No window can be opened here: the game needs a display that draws OpenGL 3.3.");
