/*
 * Fills in and reveals the screen that follows a battle, and sends the result to the server
 * meanwhile. ShowResults writes all texts first, then starts two things that run side by side:
 * Reveal switches the parts on step by step, and Report waits for the server's answer. Each ends
 * by switching on a part of the way out, Reveal the container of the close button and Report the
 * button itself. CloseResults then raises the callback that ShowResults stored.
 */
using System.Collections;

namespace Pobbles.Game;

// The results screen. Its parts spring in one after the other while the battle is reported.
public sealed partial class InvasionModeUI
{
    const string VICTORY_TEXT = "You successfully defeated all the monsters!";
    const string BUILDINGS_LOST_TEXT = "The monsters destroyed\nmost of your buildings!";
    const string OUT_OF_TIME_TEXT = "You ran out of time!";

    const float SHORT_PAUSE = .3f;
    const float LONG_PAUSE = .5f;

    UIGroup m_UIGroup;
    SceneObject m_GameOverScreen_VictoryParent,
        m_GameOverScreen_DefeatParent,
        m_GameOverScreen_CloseButtonContainer;
    SceneObject[] m_GameOverScreen_Stars;
    UIParticleController[] m_GameOverScreen_StarParticles;
    Text m_GameOverScreen_WinLossDescriptionText;

    /// <summary>The lines of the statistics, in the order in which they appear.</summary>
    SceneObject[] m_Stats;
    Text m_Stats_TimeElapsedText,
        m_Stats_EnemiesText,
        m_Stats_EnemiesKilledPercentageValueText,
        m_Stats_BuildingsText,
        m_Stats_BuildingsDestroyedPercentageValueText;

    SceneObject m_Rewards;
    Text m_Rewards_NoReward,
        m_Rewards_GlimraPointsText,
        m_Rewards_WisdomText,
        m_Rewards_CurrencyText;
    Image m_Rewards_CurrencyImage;

    SceneObject m_CloseButton,
        m_SendingResultsToServerContainer;
    Action? m_ClosedCallback;

    /// <param name="a_Callback">Runs once, when the player closes the screen.</param>
    public void ShowResults(InvasionResults a_Results, Action a_Callback)
    {
        m_ClosedCallback = a_Callback;
        bool isVictory = a_Results.result == InvasionResults.ResultType.Victory;
        m_GameOverScreen_VictoryParent.SetActive(isVictory);
        m_GameOverScreen_DefeatParent.SetActive(!isVictory);
        // Any result other than a victory or an expired time is described as lost buildings.
        m_GameOverScreen_WinLossDescriptionText.Value = a_Results.result switch
        {
            InvasionResults.ResultType.Victory => VICTORY_TEXT,
            InvasionResults.ResultType.Failure_TimeExpired => OUT_OF_TIME_TEXT,
            _ => BUILDINGS_LOST_TEXT,
        };
        FillStatistics(a_Results);
        FillRewards(a_Results);
        AudioManager audio = AudioManager.Instance!;
        audio.FadeMusicVolume(0, LONG_PAUSE);
        // Waits exactly as long as the music takes to fade, so the jingle starts when the music
        // has gone silent.
        Delay.Seconds(
            LONG_PAUSE,
            () => audio.PlayUIClip(AudioClip.Find(isVictory ? "Invasion_Victory" : "Invasion_Defeat")),
            this
        );
        StartRoutine(Reveal(a_Results.numStars));
        Report(a_Results);
    }

    public void CloseResults()
    {
        Guard.RaiseOnce(ref m_ClosedCallback);
    }

    void FillStatistics(InvasionResults a_Results)
    {
        // TimeText gives an empty string below one second, which would leave the line blank.
        m_Stats_TimeElapsedText.Value = a_Results.timeElapsed < 1 ? "0s" : TimeText(a_Results.timeElapsed);
        m_Stats_EnemiesText.Value = $"{a_Results.numEnemiesKilled} of {a_Results.numEnemies}";
        m_Stats_EnemiesKilledPercentageValueText.Value = Percent(a_Results.enemiesKilledPercent) + "%";
        m_Stats_BuildingsText.Value = $"{a_Results.numBuildingsLost} of {a_Results.numBuildings}";
        m_Stats_BuildingsDestroyedPercentageValueText.Value = Percent(a_Results.buildingsLostPercent) + "%";
    }

    void FillRewards(InvasionResults a_Results)
    {
        ShowReward(m_Rewards_GlimraPointsText, a_Results.rewardGlimraPoints);
        ShowReward(m_Rewards_WisdomText, a_Results.rewardWisdom);
        ShowReward(m_Rewards_CurrencyText, a_Results.rewardAgeCurrency);
        // The text is set even when it stays hidden; it is shown just when all three rewards are
        // zero or less.
        m_Rewards_NoReward.Value = HasAllTowers
            ? "No reward this time. Make your towers stronger with Pobble Tickets!"
            : "No reward this time. More towers will help!";
        m_Rewards_NoReward.Owner.SetActive(
            a_Results is { rewardGlimraPoints: <= 0, rewardWisdom: <= 0, rewardAgeCurrency: <= 0 }
        );
        m_Rewards_CurrencyImage.Sprite = SceneEraHelper.CurrentEra.CurrencyIcon();
    }

    /// <summary>
    /// Compares numbers only: the defence towers standing on the island against the towers the
    /// database knows.
    /// </summary>
    static bool HasAllTowers =>
        BuildingManager.Instance!.GetAllInstantiatedBuildings().OfType<GameEntity_DefenseTower>().Count()
        == InvasionDatabase.Instance!.GetAllTowers().Length;

    static void ShowReward(Text a_Text, int a_Amount)
    {
        a_Text.Value = a_Amount.ToString();
        // Hides the parent rather than the text, so that whatever else sits in the row goes with
        // it.
        a_Text.Owner.Parent!.SetActive(a_Amount > 0);
    }

    /// <summary>
    /// With two stars, the first appears after .8 seconds, the second at 1.1 and the first line of
    /// statistics at 1.4. The number of stars must not exceed the length of either star array,
    /// because both are indexed with it.
    /// </summary>
    IEnumerator Reveal(int a_Stars)
    {
        m_UIGroup.Open();
        yield return Wait.Seconds(SHORT_PAUSE + LONG_PAUSE);
        for (int i = 0; i < a_Stars; i++)
        {
            m_GameOverScreen_Stars[i].SetActive(true);
            m_GameOverScreen_StarParticles[i].Play();
            // Sounds are numbered from 1 while the arrays start at 0, so the first star plays
            // Invasion_Star1.
            AudioManager.Instance!.PlayUIClip(AudioClip.Find($"Invasion_Star{i + 1}"));
            yield return Wait.Seconds(SHORT_PAUSE);
        }
        foreach (SceneObject line in m_Stats)
        {
            line.SetActive(true);
            yield return Wait.Seconds(SHORT_PAUSE);
        }
        m_Rewards.SetActive(true);
        yield return Wait.Seconds(LONG_PAUSE);
        m_GameOverScreen_CloseButtonContainer.SetActive(true);
    }

    /// <summary>After a failed report the invasion stays pending, and the island reports it later.</summary>
    void Report(InvasionResults a_Results)
    {
        // Cheat and tutorial battles are not reported, so their close button is available without
        // waiting.
        bool isLocal = a_Results.invasionCode is Constants.Invasion.INVASION_CHEAT_ID or Constants.Invasion.INVASION_TUTORIAL_ID;
        ShowSending(!isLocal);
        if (isLocal)
            return;
        InvasionManager.ReportBattle(
            a_Results,
            a_IsConfirmed =>
            {
                // A failure is only logged. The button comes back either way, or the player would
                // be stuck on this screen.
                if (!a_IsConfirmed)
                    Log.Error("Server response failed!");
                // The answer can arrive after the screen has been destroyed, when its objects must
                // no longer be touched.
                if (this.IsAlive())
                    ShowSending(false);
            }
        );
    }

    void ShowSending(bool a_IsSending)
    {
        m_SendingResultsToServerContainer.SetActive(a_IsSending);
        // The notice and the button exclude each other, which keeps the button away while a report
        // is under way.
        m_CloseButton.SetActive(!a_IsSending);
    }
}
