using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>The way from the engine's mixer to the loudspeakers. Without a sound card the game goes on in silence.</summary>
public static unsafe partial class SoundCard
{
    /// <summary>The library plays a sound from the middle at this level.</summary>
    const float LEVEL_OF_MIDDLE = .6875f;
    const int PATIENCE = 2000;

    static Task? s_Opening;
    static AudioMixer? s_Mixer;
    static AudioStream s_Stream;

    /// <summary>Opens the sound card on another thread, for it takes its time. What plays already is heard from then on.</summary>
    public static void Open() => s_Opening = Task.Run(() => Guard.Run(Search));

    static void Search()
    {
        SearchQuietly();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
            Listen();
        else
            Log.Info("No sound card is ready: the game plays in silence.");
    }

    static void Listen()
    {
        s_Mixer = new();
        s_Stream = Raylib.LoadAudioStream(AudioMixer.RATE, 32, 2);
        Raylib.SetAudioStreamVolume(s_Stream, 1 / LEVEL_OF_MIDDLE);
        Raylib.SetAudioStreamCallback(s_Stream, &Fill);
        Raylib.PlayAudioStream(s_Stream);
        s_Mixer.Open();
    }

    public static void Close()
    {
        if (s_Opening?.Wait(PATIENCE) != true || s_Mixer == null)
            return;
        s_Mixer.Close();
        Raylib.UnloadAudioStream(s_Stream);
        Raylib.CloseAudioDevice();
        s_Mixer = null;
    }

    /// <summary>Called by the sound card's own thread; an error there would end the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* a_Samples, uint a_Frames)
    {
        Span<float> samples = new(a_Samples, (int)a_Frames * 2);
        try
        {
            s_Mixer?.Fill(samples);
        }
        catch (Exception error)
        {
            samples.Clear();
            Log.Error(error);
        }
    }

    /// <summary>Where there is no sound card, the system's library would fill the terminal with its search for one.</summary>
    static void SearchQuietly()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SilenceErrors(&Ignore);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SilenceErrors(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> a_Handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore(byte* a_File, int a_Line, byte* a_Function, int a_Error, byte* a_Format) { }
}
