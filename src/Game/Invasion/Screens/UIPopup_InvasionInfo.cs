/*
 * Shows the next scheduled invasion either as upcoming, with its dates, or as running, with
 * buttons to start or skip it. ShowNextInvasionInfo asks the scheduler and redraws everything; it
 * runs on opening, when an upcoming invasion begins, and when closing or starting is refused. The
 * invasion shown is kept in m_ScheduledInvasion until Dismiss marks it as viewed and lets go of
 * it. The reward containers are filled from its tiers, with one row for each known kind of reward
 * that a tier holds.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>Tells when the next invasion comes and what it pays. While one runs, the player starts or skips the battle here.</summary>
public sealed class UIPopup_InvasionInfo : UIPopup<UIPopup_InvasionInfo>
{
    SceneObject m_Information,
        m_RunningTexts,
        m_UpcomingTexts,
        m_EmptySchedule,
        m_Start,
        m_Skip,
        m_PanelClose;
    Text m_Countdown,
        m_StartTime,
        m_EndTime;
    ModelView m_Leader;

    /// <summary>For one, two and three stars.</summary>
    UIInvasionRewardContainer[] m_RewardContainers;
    ScheduledInvasionData? m_ScheduledInvasion;

    /// <summary>
    /// The start button's state doubles as the record of which version was drawn last, so no
    /// separate flag has to be kept in step.
    /// </summary>
    bool IsShownAsRunning => m_Start.ActiveSelf;

    public override void Open()
    {
        ShowNextInvasionInfo();
        m_UIGroup.Open();
    }

    /// <summary>Stays open while an invasion runs that cannot be skipped.</summary>
    public override void Close()
    {
        if (m_ScheduledInvasion is { skippable: false } && InvasionScheduler.IsInvasionActive(m_ScheduledInvasion))
            ShowNextInvasionInfo();
        else
            Dismiss();
    }

    public void StartInvasion()
    {
        // If the battle does not load, the popup stays and is redrawn from the schedule, which may
        // have moved on.
        if (InvasionManager.Instance!.LoadInvasion(InvasionType.Normal))
            Dismiss();
        else
            ShowNextInvasionInfo();
    }

    public void SkipInvasion() =>
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Skip Invasion?",
            "This will stop the monsters from attacking, but there will be no rewards.",
            "Yes",
            "No",
            ConfirmSkipInvasion
        );

    public void ConfirmSkipInvasion()
    {
        // The code must be read before Dismiss, which sets the field to null.
        if (m_ScheduledInvasion != null)
            InvasionManager.SkipInvasion(m_ScheduledInvasion.code, false);
        Dismiss();
    }

    public void ShowMonstersInfo() => UIPopup_InvasionEnemyInfo.Instance!.Open();

    public void ShowTowersInfo() => UIPopup_InvasionTowerInfo.Instance!.Open();

    /// <summary>Closes the popup so that a tower can be built. An invasion that runs is announced again afterwards.</summary>
    public void StepAside()
    {
        // Unlike Dismiss, this leaves hasViewed alone and keeps the invasion.
        m_ScheduledInvasion?.hasViewedForStart = false;
        m_UIGroup.CloseNow();
    }

    protected override void OnFrame()
    {
        // Turns the upcoming version into the running one while the popup is open. The redraw
        // activates the start button, which makes this condition false on the next frame, so the
        // popup is not rebuilt continually.
        if (Active && !IsShownAsRunning && InvasionScheduler.IsInvasionActive(m_ScheduledInvasion))
            ShowNextInvasionInfo();
    }

    void Dismiss()
    {
        m_ScheduledInvasion?.hasViewed = true;
        m_ScheduledInvasion = null;
        // Where the normal close reports false, the popup is closed at once instead.
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    void ShowNextInvasionInfo()
    {
        ScheduledInvasionData? invasion = InvasionScheduler.GetNextInvasion();
        bool isRunning = InvasionScheduler.IsInvasionActive(invasion);
        // Being skippable matters only during the invasion: an upcoming one can be closed either
        // way.
        bool canDecline = !isRunning || invasion!.skippable;
        m_ScheduledInvasion = invasion;
        m_EmptySchedule.SetActive(invasion == null);
        m_Information.SetActive(invasion != null);
        m_RunningTexts.SetActive(isRunning);
        m_UpcomingTexts.SetActive(!isRunning);
        m_Start.SetActive(isRunning);
        m_Skip.SetActive(isRunning && canDecline);
        m_PanelClose.SetActive(canDecline);
        if (invasion == null)
            return;
        // The |= keeps an earlier true, and looking at an invasion before it begins does not count
        // as having seen its start.
        invasion.hasViewedForStart |= isRunning;
        m_Countdown.Value = $"Monsters will come {DaysUntil(invasion.startDate)}!";
        m_StartTime.Value = Describe(invasion.startDate);
        m_EndTime.Value = Describe(invasion.endDate);
        m_Leader.Show(StrongestMonsterOf(invasion).enemyID);
        for (int i = 0; i < m_RewardContainers.Length; i++)
        {
            // The star number decides, not the position: container 0 looks for star 1. If no tier
            // has that number, the tier at the same position is used, and if there is none either,
            // Show gets null. Among duplicates the last tier wins.
            InvasionRewards? tier = invasion.rewards.LastOrDefault(a_Tier => a_Tier.star == i + 1);
            m_RewardContainers[i].Show(tier ?? invasion.rewards.ElementAtOrDefault(i));
        }
    }

    /// <summary>An invasion that names no known monster draws from all of them.</summary>
    static DBData_InvasionEnemy StrongestMonsterOf(ScheduledInvasionData a_Invasion)
    {
        HashSet<string> named = new(a_Invasion.monsterTypes ?? [], StringComparer.OrdinalIgnoreCase);
        // False sorts before true, so named monsters come last and Last picks the one with the
        // most points among them: a named monster with 5 points beats an unnamed one with 50. With
        // no match all keys are false and points alone decide. The table must not be empty, or
        // Last throws.
        return InvasionDatabase
            .Instance!.GetAllEnemies()
            .OrderBy(a_Enemy => named.Contains(a_Enemy.enemyID))
            .ThenBy(a_Enemy => a_Enemy.invasionPoints)
            .Last();
    }

    /// <summary>
    /// Counts calendar days in local time, not spans of 24 hours: from 23:00 to 01:00 the next
    /// morning is 1, "tomorrow". A start in the past gives "today".
    /// </summary>
    static string DaysUntil(DateTime a_Utc) =>
        (a_Utc.ToLocalTime().Date - InvasionScheduler.Now.ToLocalTime().Date).Days switch
        {
            <= 0 => "today",
            1 => "tomorrow",
            int days => $"in {days} days",
        };

    static string Describe(DateTime a_Utc) => a_Utc.ToLocalTime().ToString("f", CultureInfo.InvariantCulture);
}

/// <summary>What one number of stars earns.</summary>
public sealed class UIInvasionRewardContainer : Component
{
    Column m_Items;

    /// <summary>Null shows no rewards.</summary>
    public void Show(InvasionRewards? a_Tier)
    {
        (string Code, string Sprite)[] kinds =
        [
            (Constants.Invasion.REWARD_ID_AGECURRENCY, SceneEraHelper.CurrentEra.CurrencyIcon()),
            (Constants.Invasion.REWARD_ID_WISDOM, "Icons/wisdom"),
            (Constants.Invasion.REWARD_ID_GLIMRAPOINTS, "Icons/medal"),
        ];
        // A null tier fails the test for each kind, so no row is made and the a_Tier! in the row
        // callback is not reached.
        m_Items.Fill<(string Code, string Sprite), UIInvasionRewardItem>(
            kinds.Where(a_Kind => a_Tier?.items.ContainsKey(a_Kind.Code) == true),
            (a_Row, a_Kind) => a_Row.Show(a_Kind.Sprite, a_Tier!.items[a_Kind.Code].qty)
        );
    }
}

public sealed class UIInvasionRewardItem : Component
{
    Image m_Icon;
    Text m_Amount;

    public void Show(string a_Sprite, int a_Amount)
    {
        m_Icon.Sprite = a_Sprite;
        m_Amount.Value = a_Amount.ToString();
    }
}
