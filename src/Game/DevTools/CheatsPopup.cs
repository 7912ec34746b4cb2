/*
 * Backs the cheat popup's controls and shows its HUD button only in age scenes. The quiz loaders
 * close the popup, build a URL and pass a callback to LoadTestQuiz, which hands both to
 * ScolaContentManager. The Glimra cheats share ChangeBoosts, which closes the popup and acts a
 * second later. The invasion difficulty is static, so it outlives the popup and is reset on the
 * first frame as well as through Statics.OnReset.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>Lets a developer load test quizzes and videos, reset the creatures' gifts and log out.</summary>
public sealed partial class CheatsPopup : UIPopup<CheatsPopup>
{
    Text m_VersionNumberText,
        m_InvasionDifficultyText;
    Slider m_InvasionDifficultySlider;
    TextField m_ZipUrlToLoad,
        m_QuizIdToLoad;

    /// <summary>The difficulty multiplier of the cheat invasion.</summary>
    public static float m_Difficulty { get; internal set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnFirstFrame()
    {
        DeveloperLayer.RemoveUnlessKept(Owner);
        m_VersionNumberText.Value = plxBuildInfo.FullBuildVersion;
        // Set without notifying, so the multiplier and its text are reset by hand below.
        m_InvasionDifficultySlider.SetSilently(0);
        m_Difficulty = 0;
        m_InvasionDifficultyText.Value = "0";
    }

    protected override void OnDestroyed()
    {
        // The handler is static and would go on reacting to scene loads after the popup is gone.
        Scenes.Loaded -= OnSceneLoaded;
        CheatsButton.Instance?.Hide();
    }

    static void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        if (HelperFunctions.IsInAgeScene())
            CheatsButton.Instance?.Show();
        else
            CheatsButton.Instance?.Hide();
    }

    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    public void Invasion_OnDifficultyChanged(float a_Value)
    {
        m_Difficulty = a_Value;
        // The format drops a leading zero: 2 shows as 2.0 and 0.5 as .5. The invariant culture
        // keeps the decimal separator a point.
        m_InvasionDifficultyText.Value = a_Value.ToString("#.0", CultureInfo.InvariantCulture);
    }

    public void LoadZipFromUrl()
    {
        Close();
        LoadTestQuiz(m_ZipUrlToLoad.Text, CloseMessage);
    }

    /// <summary>Tries the current user's folder of this year first, then the shared test folder.</summary>
    public void LoadQuizFromId()
    {
        if (m_QuizIdToLoad.Text == "")
            return;
        string quizzes = Deployment.TestStorageHost + "/tornop/qtn";
        // The braces are literal parts of the folder and file names, so quiz 12 is looked up as
        // {12}.zip. Without a current user the folder is {}.
        string user = "{" + ScolaServerManager.GetCurrentUser()?.id + "}";
        string file = "{" + m_QuizIdToLoad.Text + "}.zip";
        Close();
        LoadTestQuiz(
            $"{quizzes}/{Clock.LocalTime.Year}/{user}/{file}",
            a_Loaded =>
            {
                // The shared folder is tried only once the first attempt has reported failure.
                if (!a_Loaded)
                    LoadTestQuiz($"{quizzes}/test/{file}", CloseMessage);
            }
        );
    }

    /// <summary>
    /// Without a content manager nothing is requested and a_Then is not called.
    /// </summary>
    static void LoadTestQuiz(string a_Url, Action<bool> a_Then) =>
        ScolaContentManager.Instance?.LoadTestQuizFromUrl(a_Url, a_Then);

    /// <summary>
    /// Ignores the result, so the message closes after success and failure alike.
    /// </summary>
    static void CloseMessage(bool a_Loaded)
    {
        if (UIPopup_GenericPopup.Instance is { } message)
            message.ForceClosed();
    }

    public void resetHappinessRewardsCooldown()
    {
        Close();
        // Without a creature manager the loop runs over an empty list.
        foreach (GameEntity_Flimbo creature in FlimboManager.Instance?.ActiveFlimbos ?? [])
            creature.FlimboUpgradable.lastClaimTime = 0;
    }

    public void awardGlimraReward(int a_Months) => ChangeBoosts(a_Boosts => a_Boosts.awardGlimraRewardsCheat(a_Months));

    public void clearGlimraRewards() => ChangeBoosts(a_Boosts => a_Boosts.clearAllGlimraRewardsCheat());

    void ChangeBoosts(Action<GlimraRewardsManager> a_Change)
    {
        Close();
        // The manager found now is captured for the delayed change and also passed to Delay as its
        // owner. Without one, the cheat only closes the popup.
        if (GlimraRewardsManager.Instance is { } boosts)
            Delay.Seconds(1, () => a_Change(boosts), boosts);
    }

    public void LogOut() => LogoutButton.LogOut();

    public void OnGatewayTestCompleted(bool a_Result) => Log.Info($"[{Owner.Name}] Gateway test completed, result: [{a_Result}]");

    /// <summary>Null if the era has no tomes or the table is missing.</summary>
    public static List<string>? GetAllTomeIDsForEra(Era a_Era) =>
        TomesDatabase.Instance?.AllTomes.GetValueOrDefault(a_Era)?.ToList();

    static CheatsPopup() => Statics.OnReset(() => m_Difficulty = 0);
}
