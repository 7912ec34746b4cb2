using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Feeds the engine's mixer to the audio device. Without a device the game runs silently.</summary>
public static unsafe partial class AudioDevice
{
    /// <summary>The gain that raylib applies to a centre-panned stream; the stream's volume compensates for it.</summary>
    const float CENTRE_PAN_GAIN = .6875f;
    const int OPEN_TIMEOUT_MILLISECONDS = 2000,
        PULSE_AUDIO_MILLISECONDS = 80;

    static Task? s_Opening;
    static AudioMixer? s_Mixer;
    static AudioStream s_Stream;

    /// <summary>
    /// Makes PulseAudio buffer more than its usual 20 ms, which run out while the processor is busy. Call before other threads
    /// start, because the C library's environment variables are not thread-safe.
    /// </summary>
    public static void EnlargeBuffer() =>
        Memory.CallCLibrary(() => SetVariable("PULSE_LATENCY_MSEC", $"{PULSE_AUDIO_MILLISECONDS}", a_Replace: 0));

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string a_Name, string a_Value, int a_Replace);

    /// <summary>
    /// Opens the device on another thread, because that is slow. Sounds that are already playing become audible then.
    /// </summary>
    public static void Open() => s_Opening = Task.Run(() => Guard.Run(OpenDevice));

    static void OpenDevice()
    {
        SuppressAlsaErrors();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
            StartStream();
        else
            Log.Info("No audio device is available: the game runs without sound.");
    }

    static void StartStream()
    {
        s_Mixer = new();
        s_Stream = Raylib.LoadAudioStream(AudioMixer.RATE, 32, 2);
        Raylib.SetAudioStreamVolume(s_Stream, 1 / CENTRE_PAN_GAIN);
        Raylib.SetAudioStreamCallback(s_Stream, &Fill);
        Raylib.PlayAudioStream(s_Stream);
        s_Mixer.Open();
    }

    public static void Close()
    {
        if (s_Opening?.Wait(OPEN_TIMEOUT_MILLISECONDS) != true || s_Mixer == null)
            return;
        s_Mixer.Close();
        Raylib.UnloadAudioStream(s_Stream);
        Raylib.CloseAudioDevice();
        s_Mixer = null;
    }

    /// <summary>Runs on the audio thread, where an uncaught exception would end the process.</summary>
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

    /// <summary>Without an audio device, ALSA would flood the terminal with errors while it looks for one.</summary>
    static void SuppressAlsaErrors()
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
