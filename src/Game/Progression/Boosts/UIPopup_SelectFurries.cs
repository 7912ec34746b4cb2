/*
 * Shows the three pages of the boost popup and brings the chosen creatures to the island. The Open
 * methods with a page go through OpenPage, which sets the title, the page and the action to run
 * after closing. For an unlock, onSelectFurry takes the stored callback and starts the Unlock
 * routine, which spawns each creature, hands it to the callback, closes the popup and moves the
 * camera. GlimraRewardsManager also calls spawnFurry directly, to show boosts that are already
 * running.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Where the child picks a boost creature, is told of the year's credits, and sees how long a boost lasts.</summary>
public sealed class UIPopup_SelectFurries : UIPopup<UIPopup_SelectFurries>
{
    const float UNLOCK_DELAY_SECONDS = 1.5f;
    const float CLOSE_ACTION_DELAY_SECONDS = .6f;
    const float POP_IN_DELAY_SECONDS = .3f;
    const float WAVE_DELAY_SECONDS = .5f;

    /// <summary>
    /// Indexed by the number of the Furry, so the order must follow the enum: Vedazo is 1 and gets
    /// "Exploration Time".
    /// </summary>
    static readonly string[] s_BoostTexts = ["Energy Regeneration", "Exploration Time", "Harvest Time"];

    Text m_Title;
    SceneObject m_PageUnlockFurries;
    SceneObject m_PageFurryInfo;
    SceneObject m_PageClaimKQCredits;
    ModelView m_Choices;
    ModelView m_Portrait;
    Text m_UnlockText;
    Button[] m_SelectBtns;
    Text m_FurryInfoTxt;
    UIPopIn m_KQCreditsIcon;
    UIParticleController m_Sparkles;

    /// <summary>Null once the child has chosen, so that an opening unlocks only once.</summary>
    Action<Furry, SceneObject>? m_OnUnlocked;
    /// <summary>
    /// Runs once, shortly after the popup has closed. For the yearly reward, it leads from the
    /// credits page to the unlock page.
    /// </summary>
    Action? m_CloseCallback;
    /// <summary>
    /// Kept so that Close can stop it. Closing before UNLOCK_DELAY_SECONDS have passed means that
    /// no creature is spawned and the callback never runs, so the reward stays unclaimed.
    /// </summary>
    Routine? m_Unlocking;
    bool m_UnlockAll;
    Furry m_Shown;

    public override void Open() => m_UIGroup.Open();

    public void OpenUnlockOne(Action<Furry, SceneObject> a_OnUnlocked) => OpenUnlock(a_OnUnlocked, false);

    public void OpenUnlockAll(Action<Furry, SceneObject> a_OnUnlocked) => OpenUnlock(a_OnUnlocked, true);

    /// <summary>Only announces the credits: the learning server has paid them.</summary>
    public void OpenClaimKQCredits(Action? a_OnClosed)
    {
        OpenPage(m_PageClaimKQCredits, "Star of the year!", a_OnClosed);
        m_KQCreditsIcon.Play(POP_IN_DELAY_SECONDS);
        UIPopup_KQCreditsShop.Instance!.refreshKQCredits();
        Celebrate();
    }

    public void OpenFurryInfo(Furry a_Furry, Action? a_OnClosed = null)
    {
        m_Shown = a_Furry;
        m_Portrait.Show($"{a_Furry}");
        OpenPage(m_PageFurryInfo, "Boost", a_OnClosed);
        Delay.Seconds(WAVE_DELAY_SECONDS, () => m_Portrait.Play("Wave"), this);
    }

    public override void Close()
    {
        if (!m_UIGroup.Close())
            return;
        m_Unlocking?.Stop();
        m_OnUnlocked = null;
        if (m_CloseCallback is { } callback)
            Delay.Seconds(CLOSE_ACTION_DELAY_SECONDS, callback, this);
        // Cleared at once and not in the delayed action, because that action may open the next
        // page, which sets a callback of its own.
        m_CloseCallback = null;
    }

    public void onSelectFurry(int a_Index)
    {
        if (m_OnUnlocked is not { } onUnlocked)
            return;
        // The callback lives on in the local variable, which is passed to the routine.
        m_OnUnlocked = null;
        foreach (Button button in m_SelectBtns)
            button.Owner.SetActive(false);
        m_Choices.Play("Wave", m_UnlockAll ? -1 : a_Index);
        Celebrate();
        m_Unlocking = StartRoutine(Unlock(m_UnlockAll ? Enum.GetValues<Furry>() : [(Furry)a_Index], onUnlocked));
    }

    /// <summary>The creature stays inactive until its spawn effect has played for a while.</summary>
    public static SceneObject spawnFurry(Furry a_Furry)
    {
        Vector3 place = PlaceOf(a_Furry);
        SceneObject creature = Templates.Make("FluffyGuest");
        creature.Name = $"{a_Furry}";
        creature.Below<Model>()!.Name = creature.Name;
        creature.Get<NavigationAgent>()!.Warp(place);
        creature.SetActive(false);
        SpecialSpawnFx effect = Templates.Make("FurrySpawnFx").Get<SpecialSpawnFx>()!;
        effect.Owner.Position = place;
        effect.registerSpawnCallback(() =>
        {
            // The creature may be gone by now: GlimraRewardsManager destroys it when its boost
            // ends or is unlocked anew.
            creature.OrNone()?.SetActive(true);
            effect.Get<Particles>()!.Stop();
            Particles.Once("SparkleCone", place);
        });
        return creature;
    }

    /// <summary>
    /// The ground needs a "Boost" mark for each Furry, in the order of the enum.
    /// </summary>
    static Vector3 PlaceOf(Furry a_Furry) => Ground.Current!.Marks("Boost")[(int)a_Furry].Position;

    public static string getBoostTimeLeft(Furry a_Furry)
    {
        // For example, 93784 seconds are shown as "1D 2h 3m 4s".
        TimeSpan left = TimeSpan.FromSeconds(GlimraRewardsManager.Instance!.SecondsLeft(a_Furry));
        return $"{left.Days}D {left.Hours}h {left.Minutes}m {left.Seconds}s";
    }

    protected override void OnFrame()
    {
        if (!m_PageFurryInfo.Active)
            return;
        // Rebuilt in each frame to keep the countdown moving. The 30% restates
        // BOOSTED_TIME_FACTOR, .7, so the two must change together.
        m_FurryInfoTxt.Value =
            $"<size=40><b><color=#2868D8>{m_Shown} Unlocked!</color></b></size>\n\n"
            + $"Speeds up {s_BoostTexts[(int)m_Shown]} by 30%!\n\n"
            + $"<color=#18833F>Time Left\n{getBoostTimeLeft(m_Shown)}</color>";
    }

    void OpenUnlock(Action<Furry, SceneObject> a_OnUnlocked, bool a_All)
    {
        m_OnUnlocked = a_OnUnlocked;
        m_UnlockAll = a_All;
        // The days repeat YEARLY_BOOST_DAYS and MONTHLY_BOOST_DAYS of GlimraRewardsManager and
        // must be kept equal to them.
        m_UnlockText.Value = a_All ? "All three come to help you for 30 days!" : "Who shall help you for 7 days?";
        foreach (Furry furry in Enum.GetValues<Furry>())
        {
            Button button = m_SelectBtns[(int)furry];
            // A creature that is already there can still be chosen; its boost is then extended.
            string label = GlimraRewardsManager.IsOnIsland(furry) ? "Already\nUnlocked" : $"Unlock\n{furry}";
            button.Text = a_All ? "Unlock All\nFurries!" : label;
            // Also brings back the buttons that onSelectFurry hid. When all are unlocked together,
            // one button is enough, and its index is ignored.
            button.Owner.SetActive(!a_All || furry == Furry.Vedazo);
        }
        OpenPage(m_PageUnlockFurries, "Your prize!", null);
    }

    void OpenPage(SceneObject a_Page, string a_Title, Action? a_OnClosed)
    {
        m_Title.Value = a_Title;
        m_CloseCallback = a_OnClosed;
        foreach (SceneObject page in (SceneObject[])[m_PageUnlockFurries, m_PageFurryInfo, m_PageClaimKQCredits])
            page.SetActive(page == a_Page);
        Open();
    }

    void Celebrate()
    {
        m_Sparkles.Play();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
    }

    IEnumerator Unlock(Furry[] a_Furries, Action<Furry, SceneObject> a_OnUnlocked)
    {
        yield return Wait.Seconds(UNLOCK_DELAY_SECONDS);
        // The callback counts the creatures and saves the claim with the last, so it must be
        // called once for each.
        foreach (Furry furry in a_Furries)
            a_OnUnlocked(furry, spawnFurry(furry));
        SceneInputManager.Instance!.LeaveTimeToWatch();
        // Close stops this very routine, but the lines below still run because no yield follows.
        Close();
        (float rotation, float tilt, float zoom) = CameraView.Character;
        SceneInputManager.Instance.CameraController!.StartCinematicPanEvent(PlaceOf(a_Furries[0]), rotation, tilt, zoom);
    }
}
