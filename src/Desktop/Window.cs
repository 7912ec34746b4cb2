using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>The native window. Runs the frame loop and draws the world and the UI.</summary>
public sealed class Window : IDisposable
{
    const int MIN_WIDTH = 640,
        MIN_HEIGHT = 360;
    const double PAUSED_POLL_SECONDS = .05,
        INPUT_POLL_SECONDS = .002;

    /// <summary>Parts of raylib's messages about a missing display, and about OpenGL: none, too old, no such pixel format.</summary>
    static readonly string[] s_WindowFailures = ["Failed to initialize", "Error: 65542", "Error: 65543", "Error: 65545"];

    readonly WorldPainter m_World;
    readonly Stopwatch m_Watch = Stopwatch.StartNew();

    // Kept, because a new delegate in each frame would be garbage.
    readonly Action m_DrawWorld,
        m_DrawInterface,
        m_DrawAboveInterface;
    bool m_CloseRequested;

    public Window(string a_Title, int a_Width = 1280, int a_Height = 720)
    {
        Memory.Configure();
        // Otherwise raylib blocks while the window is minimised, before the game can pause and save.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.HighDpiWindow);
        Open(a_Title, a_Width, a_Height);
        if (OperatingSystem.IsWindows())
            WindowsMessages.Attach();
        Raylib.SetWindowMinSize(MIN_WIDTH, MIN_HEIGHT);
        Display.FitOnMonitor();
        Raylib.SetExitKey(KeyboardKey.Null);
        Gpu.Detect();
        m_World = new();
        m_DrawWorld = () => m_World.Draw(false);
        m_DrawInterface = () => DrawInterface?.Invoke(Display.Width, Display.Height);
        m_DrawAboveInterface = () => m_World.Draw(true);
        Camera.Painter = m_World.Paint;
        Input.Clipboard = () => Raylib.GetClipboardText_() ?? "";
        UpdateScreenSize();
    }

    /// <summary>Opens the native window. Raylib logs why it cannot, and then crashes, so the program ends at that message.</summary>
    static unsafe void Open(string a_Title, int a_Width, int a_Height)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&EndOnFailure);
        Raylib.InitWindow(a_Width, a_Height, a_Title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void EndOnFailure(int a_Level, sbyte* a_Format, sbyte* a_Arguments)
    {
        string reason = Logging.GetLogMessage((nint)a_Format, (nint)a_Arguments);
        if (!s_WindowFailures.Any(reason.Contains))
            return;
        Log.Warning(reason);
        FatalError.Report(
            "No window can be opened here: the game needs a display that draws OpenGL 3.3"
                + (
                    OperatingSystem.IsLinux()
                        ? ", and the libraries libX11 and libGL (Debian and Ubuntu: apt install libgl1)."
                        : "."
                )
        );
        Environment.Exit(1);
    }

    /// <summary>Draws the UI over the world. Receives the window's width and height in pixels.</summary>
    public Action<int, int>? DrawInterface { get; set; }

    /// <summary>Disables the limit of 60 frames per second, for benchmarks.</summary>
    public bool Uncapped { get; set; }

    /// <summary>False while a script supplies the input: the real mouse, keyboard and focus are then ignored.</summary>
    public bool ReadsInput { get; set; } = true;

    /// <summary>Draws the way that suits a GPU, even with a software renderer. For looking at that path without one.</summary>
    public void AssumeGpu() => Gpu.IsFast = true;

    /// <summary>False while the world is shown as a draft, as it is without a GPU until shortly after the camera has stopped.</summary>
    public bool IsWorldSettled => m_World.IsSettled;

    public bool Closing => m_CloseRequested || Application.QuitRequested;

    /// <summary>Sets the icon of the title bar and the task bar from a PNG file with an alpha channel.</summary>
    public static void SetIcon(string a_File)
    {
        Raylib_cs.Image icon = Raylib.LoadImage(a_File);
        Raylib.SetWindowIcon(icon);
        Raylib.UnloadImage(icon);
    }

    /// <summary>Runs frames until the window is closed, the game quits or the time has elapsed.</summary>
    public void Run(double a_Seconds = double.PositiveInfinity)
    {
        Gpu.ReleaseShaderCompiler();
        double end = Raylib.GetTime() + a_Seconds;
        while (!Closing && Raylib.GetTime() < end)
            Frame();
    }

    /// <summary>Updates and draws one frame.</summary>
    public void Frame() => Frame(Clock.CaptureFrameRate > 0 ? 1f / Clock.CaptureFrameRate : (float)m_Watch.Elapsed.TotalSeconds);

    /// <summary>Updates and draws one frame with the given time step.</summary>
    public void Frame(float a_Seconds)
    {
        Application.SetPaused(Raylib.IsWindowMinimized() || (!Application.RunsInBackground && !Raylib.IsWindowFocused()));
        if (Application.IsPaused)
        {
            // The stopwatch keeps running, so the first frame after the pause includes its duration.
            Raylib.WaitTime(PAUSED_POLL_SECONDS);
            PollInput();
            return;
        }
        m_Watch.Restart();
        UpdateScreenSize();
        if (ReadsInput)
            WindowInput.ReadFocus();
        FrameLoop.Step(a_Seconds);
        DrawCost.LogicTime += m_Watch.Elapsed;
        Draw();
        WaitForNextFrame();
    }

    static void UpdateScreenSize()
    {
        if (Application.RequestedWindowSize is (int width, int height))
            Raylib.SetWindowSize(width, height);
        Application.RequestedWindowSize = null;
        Camera.Screen = new(Display.Width, Display.Height);
        Interface.Resize(Display.Width, Display.Height);
    }

    void Draw()
    {
        Raylib.BeginDrawing();
        Display.Bind();
        Raylib.ClearBackground(Color.Black);
        Guard.Run(m_DrawWorld);
        PollInput();
        Guard.Run(m_DrawInterface);
        Guard.Run(m_DrawAboveInterface);
        Guard.Run(static () => Interface.DeliverPictures(TakeScreenshot));
        // Raylib's EndDrawing is avoided, because it would also wait and poll input.
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
        PollInput();
    }

    /// <summary>Polls input until the next frame is due.</summary>
    void WaitForNextFrame()
    {
        while (!Uncapped && Application.TargetFrameRate > 0)
        {
            double left = 1.0 / Application.TargetFrameRate - m_Watch.Elapsed.TotalSeconds;
            if (left <= 0)
                return;
            Raylib.WaitTime(Math.Min(left, INPUT_POLL_SECONDS));
            PollInput();
        }
    }

    /// <summary>
    /// Called several times per frame, because a click can be shorter than a frame and raylib only keeps the current state.
    /// </summary>
    void PollInput()
    {
        if (ReadsInput)
            WindowInput.Read();
        // Each poll resets raylib's close flag.
        m_CloseRequested |= Raylib.WindowShouldClose();
    }

    static unsafe Texture TakeScreenshot()
    {
        // Flush pending draw calls first.
        Rlgl.DrawRenderBatchActive();
        byte* pixels = Rlgl.ReadScreenPixels(Display.Width, Display.Height);
        Texture picture = new(
            Display.Width,
            Display.Height,
            new Span<byte>(pixels, Display.Width * Display.Height * 4).ToArray()
        );
        Raylib.MemFree(pixels);
        return picture;
    }

    /// <summary>Saves a screenshot as a PNG file.</summary>
    public void Save(string a_File) => File.WriteAllBytes(a_File, TakeScreenshot().Encode());

    public void Dispose() => Raylib.CloseWindow();
}
