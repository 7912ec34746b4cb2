using Pobbles.Servers;

namespace Pobbles.Gallery;

/// <summary>One run of the gallery. It has its own window, data folder and servers, so several can run at once.</summary>
sealed class Viewer : IDisposable
{
    const float FRAME_SECONDS = 1 / 60f;
    const int MAX_FRAMES_FOR_SPRITES = 600;

    static Viewer? s_Current;

    readonly DirectoryInfo m_Data = Directory.CreateTempSubdirectory("pobbles-gallery");
    readonly Window m_Window;
    readonly Painter m_Painter;
    LocalServers? m_Servers;
    bool m_HasTakenPicture;

    public Viewer(Options a_Options)
    {
        Options = a_Options;
        Folders.UserData = m_Data.FullName;
        m_Window = new("Gallery", a_Options.Width, a_Options.Height) { ReadsInput = false };
        if (a_Options.AssumesGpu)
            m_Window.AssumeGpu();
        m_Painter = new();
        m_Window.DrawInterface = m_Painter.Draw;
        s_Current = this;
    }

    public static Viewer Current => s_Current ?? throw new InvalidOperationException("The gallery has no window.");

    public Options Options { get; }
    public Window Window => m_Window;

    /// <summary>Started on first use.</summary>
    public LocalServers Servers => m_Servers ??= LocalPlay.Start();

    /// <summary>Updates and draws one frame in real time.</summary>
    public void Frame() => m_Window.Frame();

    /// <summary>Hands the window to the user or, with --picture, takes a picture unless the exhibit took its own.</summary>
    public void Finish()
    {
        if (Options.Picture == null)
        {
            m_Window.ReadsInput = true;
            AudioDevice.Open();
            m_Window.Run();
            AudioDevice.Close();
        }
        else if (!m_HasTakenPicture)
        {
            FrameLoop.Run(Options.Seconds);
            TakePicture(null);
        }
    }

    /// <summary>
    /// Writes FILE.label.png beside the --picture file, and prints its path and any layout faults. Does nothing without --picture.
    /// </summary>
    public void TakePicture(string? a_Label)
    {
        if (Options.Picture == null)
            return;
        // Large sprites are rasterised on other threads, and the world takes some frames to settle.
        // Time stands still meanwhile, so the picture shows the intended moment.
        m_Window.Frame(FRAME_SECONDS);
        for (int frame = 0; !(m_Painter.Ready && m_Window.IsWorldSettled) && frame < MAX_FRAMES_FOR_SPRITES; frame++)
            m_Window.Frame(0);
        m_Window.Frame(FRAME_SECONDS);

        string file = Path.GetFullPath(
            a_Label == null ? Options.Picture : Path.ChangeExtension(Options.Picture, a_Label + ".png")
        );
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        m_Window.Save(file);
        m_HasTakenPicture = true;
        Console.WriteLine(file);
        foreach (string fault in Inspection.Faults())
            Console.WriteLine("  " + fault);
    }

    public void Dispose()
    {
        Application.Close();
        m_Servers?.Dispose();
        m_Window.Dispose();
        m_Data.Delete(true);
    }
}
