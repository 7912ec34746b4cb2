/*
 * Checks how an AudioSource keeps time and what the AudioMixer makes of it. Time passes only when
 * a test drives FrameLoop, and sound is produced only when Mix asks for samples, so nothing
 * depends on a real device or clock. The first tests leave the mixer closed, and the last two open
 * it and measure the samples.
 */
namespace Pobbles.Engine.Tests;

/// <summary>
/// Tests of one collection do not run side by side, which matters because they share the static
/// FrameLoop.
/// </summary>
[Collection("Engine")]
public sealed class AudioSourceTests : EngineTest
{
    readonly AudioMixer m_Mixer = new();
    readonly AudioSource m_Source;

    public AudioSourceTests() => m_Source = new SceneObject("Source").Add<AudioSource>();

    /// <summary>
    /// An unknown id fails here by name instead of as a null clip later.
    /// </summary>
    static AudioClip Clip(string a_Id) => AudioClip.Find(a_Id) ?? throw new ArgumentException(a_Id);

    public override void Dispose()
    {
        m_Mixer.Close();
        base.Dispose();
    }

    [Fact]
    public void WithoutASoundCardAClipStillTakesItsTime()
    {
        m_Source.Clip = Clip("Quiz_Finished");
        m_Source.Play();
        FrameLoop.Run(1.2f);
        Assert.True(m_Source.IsPlaying);
        m_Source.Pause();
        // Longer than the whole clip, which ends between 1.2 and 2.2 seconds of playing. It can
        // only still be playing after Resume if paused time is not counted.
        FrameLoop.Run(3);
        Assert.False(m_Source.IsPlaying);
        m_Source.Resume();
        Assert.True(m_Source.IsPlaying);
        FrameLoop.Run(1);
        Assert.False(m_Source.IsPlaying);
    }

    [Fact]
    public void ALoopGoesOnUntilItsObjectRests()
    {
        m_Source.Clip = Clip("ButtonDown");
        m_Source.Loop = true;
        m_Source.Play();
        FrameLoop.Run(5);
        Assert.True(m_Source.IsPlaying);
        m_Source.Owner.SetActive(false);
        Assert.False(m_Source.IsPlaying);
    }

    [Fact]
    public void AnIdFindsTheSoundsOfAllCreatures()
    {
        Assert.Equal(10, AudioClip.FindAll("Flimbo_Idle").Count);
        Assert.Equal([Clip("Flimbo_Idle.Zippy")], AudioClip.FindAll("Flimbo_Idle.Zippy"));
        // Find wants a full id, so a stem shared by several clips gives null, while FindAll
        // accepts both.
        Assert.Null(AudioClip.Find("Flimbo_Idle"));
    }

    [Fact]
    public void TheMixerKeepsManySoundsApartAndEndsSoftly()
    {
        m_Mixer.Open();
        FrameLoop.Step();
        AudioClip loop = Clip("WorldAmbient_Ocean");
        loop.Render();
        m_Source.Clip = loop;
        m_Source.Loop = true;
        m_Source.Play();
        // The first sample must be almost silent, yet the half second must contain sound, or
        // silence would pass as a soft start.
        float[] first = Mix(.5f);
        Assert.True(Math.Abs(first[0]) < .001f && first.Max(Math.Abs) > .001f, "a loop comes in softly");
        m_Source.Volume = .25f;
        m_Source.Stop();
        float[] last = Mix(.5f);
        Assert.True(GreatestStep(last) <= GreatestStep(first) * 1.5f, "it goes without a click");
        Assert.Equal(0, last[^1]);

        Clip("Quiz_Right").Render();
        for (int i = 0; i < 5; i++)
            m_Source.PlayOnce(Clip("Quiz_Right"));
        // Taken at volume .25, so one sound at volume 1 must peak four times as high. Had the five
        // been added up, this peak would be too great for that.
        float once = Mix(1).Max(Math.Abs);
        m_Source.Volume = 1;
        // Moves time on, so that the next sound does not fall in the same moment as the five.
        FrameLoop.Run(.1f);
        m_Source.PlayOnce(Clip("Quiz_Right"));
        Assert.Equal(once * 4, Mix(1).Max(Math.Abs), .01f); // five at the same moment were one
    }

    [Fact]
    public void MusicBeginsInFullAndRingsOnAfterItsLastRound()
    {
        FrameLoop.Run(3); // ends the sounds of other tests
        m_Mixer.Open();
        FrameLoop.Step();
        m_Source.Clip = Clip("StoneAge");
        m_Source.Loop = true;
        m_Source.Play();
        float[] first;
        // Drops silent blocks until sound arrives, so that the block kept holds the opening of the
        // music.
        do
        {
            FrameLoop.Step();
            first = Mix(.05f);
        } while (first[^1] == 0);
        // Leaves about one second of the round: .05 is already mixed, and the Mix(1) below plays
        // the rest after looping is switched off.
        Mix(m_Source.Clip.Seconds - .05f - 1);
        m_Source.Loop = false;
        Mix(1);
        float[] after = Mix(4);
        float firstNote = after[..first.Length].Max(Math.Abs);
        Assert.InRange(first.Max(Math.Abs), firstNote * .9f, firstNote * 1.1f);
        // Two floats make one stereo frame, so this slice starts half a second after the round.
        Assert.True(after[AudioMixer.RATE..].Max(Math.Abs) > .005f, "it does not stop dead");
        Assert.True(GreatestStep(after) <= GreatestStep(first) * 1.1f, "it ends without a click");
        Assert.Equal(0, after[^1]);
    }

    /// <summary>
    /// Returns left and right samples in turn, hence twice the rate: half a second gives RATE
    /// floats.
    /// </summary>
    float[] Mix(float a_Seconds)
    {
        float[] samples = new float[(int)(a_Seconds * AudioMixer.RATE) * 2];
        m_Mixer.Fill(samples);
        return samples;
    }

    /// <summary>
    /// Compares samples two apart, which are neighbours in the same channel. Neighbours in the
    /// array would be left against right.
    /// </summary>
    static float GreatestStep(float[] a_Samples) =>
        Enumerable.Range(2, a_Samples.Length - 2).Max(i => Math.Abs(a_Samples[i] - a_Samples[i - 2]));
}
