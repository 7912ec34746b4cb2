/*
 * Checks the choice, timing and volume of music and sounds. The tests share the one AudioManager
 * instance and watch the source named Music below its owner. Time passes only through
 * FrameLoop.Run, so rests and fades are measured by running a given number of seconds and then
 * reading the source.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class AudioManagerTests : EngineTest
{
    readonly AudioManager m_Manager;
    readonly AudioSource m_Music;

    public AudioManagerTests()
    {
        m_Manager = AudioManager.Instance!;
        m_Music = m_Manager.Owner.Find<AudioSource>("Music")!;
    }

    [Fact]
    public void EverySoundHasAClip()
    {
        // GetValues sorts by value, so Skip(1) leaves out the lowest one; the others need at least
        // one clip of their name.
        foreach (ESFX sound in Enum.GetValues<ESFX>().Skip(1))
        {
            Assert.True(AudioClip.FindAll(sound.ToString()).Count > 0, sound.ToString());
        }
    }

    /// <summary>
    /// The warnings add up over both calls. An interface sound warns only as a world sound and the
    /// reverse, which makes one, while a sound of neither group warns twice.
    /// </summary>
    [Theory]
    [InlineData(ESFX.GameEvent_BuildingComplete, true)]
    [InlineData(ESFX.Flimbo_Idle, false)]
    [InlineData(ESFX.Invalid, null)]
    [InlineData((ESFX)99, null)]
    public void SoundsPlayOnlyInTheirGroup(ESFX a_Sound, bool? a_IsOfInterface)
    {
        int Warnings() => Lines.Count(a_Line => a_Line.Contains($"No sound exists for [ESFX.{a_Sound}]"));
        m_Manager.PlayUISound(a_Sound);
        Assert.Equal(a_IsOfInterface == true ? 0 : 1, Warnings());
        m_Manager.PlayWorldSound(a_Sound, true);
        Assert.Equal(a_IsOfInterface == null ? 2 : 1, Warnings());
    }

    [Fact]
    public void ErasAndMiniGamesHaveTheirMusicAndOthersSilence()
    {
        m_Manager.PlayMusicForEra(Era.RenaissanceAge);
        Assert.Equal("Renaissance", m_Music.Clip!.Id);
        m_Manager.PlayMusicForMiniGame(MiniGameType.MG04_FallingStatues);
        Assert.Equal("MiniGame04", m_Music.Clip.Id);
        Assert.True(m_Music.IsPlaying);
        m_Manager.PlayMusicForEra(Era.None);
        Assert.False(m_Music.IsPlaying);
    }

    [Fact]
    public void AnErasMusicRestsAfterTwoRoundsUnlessOtherMusicHasTakenOver()
    {
        m_Manager.PlayMusicForEra(Era.StoneAge);
        float round = m_Music.Clip!.Seconds;
        // The parts run in order and their times add up: music plays until 3 seconds before the
        // end of round two, is silent 2 and 37 seconds after it, and plays again at 43.
        Assert.Equal((true, false, false, true), (PlaysAfter(2 * round - 3), PlaysAfter(5), PlaysAfter(35), PlaysAfter(6)));
        m_Manager.PlayMenuMusic();
        // Menu music must play on past the moment when the era's music would have rested.
        Assert.True(PlaysAfter(2 * round + 5));

        bool PlaysAfter(float a_Seconds)
        {
            FrameLoop.Run(a_Seconds);
            return m_Music.IsPlaying;
        }
    }

    [Fact]
    public void MusicFadesToAShareOfItsVolumeAndTheNextPieceKeepsThatVolume()
    {
        m_Manager.PlayMenuMusic();
        // The volume is capped at 1, so halfway through a fade of two seconds to nothing it is .5.
        m_Manager.MusicVolume = 1.7f;
        m_Manager.FadeMusicVolume(0, 2);
        FrameLoop.Run(1);
        Assert.Equal(.5f, m_Music.Volume, .02f);
        FrameLoop.Run(1.1f);
        Assert.Equal(0, m_Music.Volume);

        m_Manager.MusicVolume = .8f;
        m_Manager.FadeMusicVolume(.5f, 0);
        // A fade of zero seconds acts at once, and its target is a share: .5 of .8 gives .4.
        Assert.Equal((.4f, .5f), (m_Music.Volume, m_Manager.m_GlobalBGMVolumeMultiplier));
        m_Manager.FadeMusicVolume(0, 2);
        // New music ends the running fade and starts at the full .8 instead of sinking to 0.
        m_Manager.PlayMusicForEra(Era.StoneAge);
        FrameLoop.Run(1);
        Assert.Equal(.8f, m_Music.Volume);
    }

    [Fact]
    public void SeaAndBirdsAreSofterUnderMenusAndSilentWithTheSoundOff()
    {
        new SceneObject("UIManager").Add<UIManager>();
        AudioSource[] sources = [.. Templates.Make("Ambience").AllBelow<AudioSource>()];
        FrameLoop.Run(1);
        Assert.Equal([(1, false), (1, false)], sources.Select(a_Source => (a_Source.Volume, a_Source.Mute)));
        Templates.Make<UIPopup_GenericPopup>().OpenPopup("Title", "Text");
        m_Manager.MuteSFX = true;
        FrameLoop.Run(1);
        // An open popup halves the volume, and muting is kept apart from it, so the volume stays
        // .5 while muted.
        Assert.Equal([(.5f, true), (.5f, true)], sources.Select(a_Source => (a_Source.Volume, a_Source.Mute)));
    }
}
