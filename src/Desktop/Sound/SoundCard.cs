using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>The way from the engine's mixer to the loudspeakers. Without a sound card the game goes on in silence.</summary>
public static unsafe class SoundCard
{
    /// <summary>The library plays a sound from the middle at this level.</summary>
    const float LEVEL_OF_MIDDLE = .6875f;

    static AudioMixer? s_Mixer;
    static AudioStream s_Stream;

    public static void Open()
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("No sound card is ready: the game plays in silence.");
            return;
        }
        s_Mixer = AudioMixer.Open();
        s_Stream = Raylib.LoadAudioStream(AudioMixer.RATE, 32, 2);
        Raylib.SetAudioStreamVolume(s_Stream, 1 / LEVEL_OF_MIDDLE);
        Raylib.SetAudioStreamCallback(s_Stream, &Fill);
        Raylib.PlayAudioStream(s_Stream);
    }

    public static void Close()
    {
        if (s_Mixer == null) return;
        AudioMixer.Close();
        Raylib.UnloadAudioStream(s_Stream);
        Raylib.CloseAudioDevice();
        s_Mixer = null;
    }

    /// <summary>Called by the sound card's own thread; an error there would end the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* a_Samples, uint a_Frames)
    {
        var samples = new Span<float>(a_Samples, (int)a_Frames * 2);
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
}
