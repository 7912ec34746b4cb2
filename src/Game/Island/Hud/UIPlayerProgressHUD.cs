/*
 * Combines two sources: level and experience come from the player whose island is open, balances
 * from the local player, so on a visit they belong to different people. OnFirstFrame finds the
 * managers, subscribes to their events and then waits for the save, whose arrival makes
 * OnDataLoaded fill in everything once. After that the events keep the display current, and
 * FindCounter picks the counter that a currency event concerns. A parent's view hides the counters
 * and ignores taps.
 */
namespace Pobbles.Game;

/// <summary>
/// Shows the name, avatar, level and experience of the player whose island is open, and the local player's currencies.
/// </summary>
public sealed class UIPlayerProgressHUD : BehaviourSingleton<UIPlayerProgressHUD>
{
    const string DEFAULT_USERNAME_STRING = "???";

    /// <summary>What the server stores in place of a missing name.</summary>
    const string MISSING_NAME = "!!";

    ScolaAvatarHelper m_AvatarHelper;
    Badge m_Level;
    Text m_PlayerName;
    Gauge m_ExpGauge;
    UICurrencyDisplayObject[] m_CurrencyDisplayObjs;
    /// <summary>
    /// Null until OnFirstFrame, and still null afterwards if there was no save or no local manager.
    /// </summary>
    CurrencyManager? m_CurrencyManager;
    PlayerProgressManager? m_Progress;
    string m_KQUserName = "";

    /// <summary>
    /// Keeps the raw name, with "" for none, and puts the placeholder only on the label.
    /// OverrideDisplayedUserName relies on that to tell whether a name is known.
    /// </summary>
    public string KQUserName
    {
        get => m_KQUserName;
        set
        {
            m_KQUserName = value;
            m_PlayerName.Value = value == "" ? DEFAULT_USERNAME_STRING : value;
        }
    }

    /// <summary>A parent's own, unused balances and level would read as the child's.</summary>
    static bool IsParentLooking => ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.parent;

    /// <summary>
    /// Level in the era on screen, or 0 without progress data.
    /// </summary>
    int PlayerLevel => m_Progress?.CurrentPlayerLevelInAge(SceneEraHelper.CurrentEra) ?? 0;

    protected override void OnFirstFrame()
    {
        if (ServerSaveDataManager.CurrentPlayerInstance is not { } save)
        {
            Log.Warning($"[{Owner.Name}] Unable to reference an active ServerSaveDataManager instance");
            return;
        }
        m_Progress = PlayerProgressManager.CurrentPlayerInstance;
        m_Progress?.m_OnExpEarnedE += OnExpEarned;
        m_CurrencyManager = CurrencyManager.LocalPlayerInstance;
        m_CurrencyManager?.OnAnyCurrencyChangedE += OnCurrencyChanged;
        m_CurrencyManager?.OnAnyCurrencyCapChangedE += OnCapChanged;
        UIPopup_AccountManagement.Instance!.m_OnProfileUpdatedE += UpdatePlayerFields;
        UIPopup_KQCreditsShop shop = UIPopup_KQCreditsShop.Instance!;
        // Subscribed before the refresh, so that its result cannot arrive unheard.
        shop.OnAnyCurrencyChangedE += OnCreditsChanged;
        shop.refreshKQCredits();
        // Has to stay last: if the data is loaded already the handler may run at once, and it
        // reads the managers set above.
        save.FireOnDataLoadedOrNow(OnDataLoaded);
    }

    protected override void OnDestroyed()
    {
        // The managers can outlive the HUD. Both fields are null if OnFirstFrame returned early,
        // hence the conditional access.
        m_Progress?.m_OnExpEarnedE -= OnExpEarned;
        m_CurrencyManager?.OnAnyCurrencyChangedE -= OnCurrencyChanged;
        m_CurrencyManager?.OnAnyCurrencyCapChangedE -= OnCapChanged;
    }

    void OnDataLoaded()
    {
        // The load may finish after the HUD has been destroyed.
        if (!this.IsAlive())
            return;
        UpdatePlayerFields();
        UpdateExperience();
        // Follows UpdateExperience, which sets the value that the gauge is to jump to.
        m_ExpGauge.Snap();
        if (m_CurrencyManager is not { IsDataLoaded: true })
            return;
        foreach (UICurrencyDisplayObject counter in m_CurrencyDisplayObjs)
        {
            counter.Initialise(m_CurrencyManager);
            if (IsParentLooking)
                counter.Owner.SetActive(false);
        }
    }

    /// <summary>Shows another user's name and avatar. Without the flag, only while the HUD has no name.</summary>
    public void OverrideDisplayedUserName(string? a_KQUserName, bool a_AllowOverrideValidUsername)
    {
        if (string.IsNullOrEmpty(a_KQUserName) || (KQUserName != "" && !a_AllowOverrideValidUsername))
            return;
        // Lasts only until the next UpdatePlayerFields, which replaces the name without looking at
        // the present one.
        KQUserName = a_KQUserName;
        m_AvatarHelper.LoadAvatarFromKQUserName(a_KQUserName);
    }

    public void UpdatePlayerFields()
    {
        string? name = ServerSaveDataManager.IsInLocalPlayerInstance
            ? ScolaServerManager.GetCurrentUser()?.userName
            : VisitedName();
        // No user, no name and the server's marker all end up as "", which the label shows as the
        // placeholder.
        KQUserName = name is null or MISSING_NAME ? "" : name;
    }

    static string VisitedName()
    {
        if (RemotePlayerDataManager.Instance?.m_GameContentItem?.creatorScreenName is not { } creator)
            return "";
        string userName = HelperFunctions.GetUsernameFromSplitValue(creator);
        bool isBuiltInFriend =
            userName is Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME or Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME_OLD;
        // The built-in friend is shown by the screen name half of the creator value, other players
        // by the user name half.
        return isBuiltInFriend ? HelperFunctions.GetScreenNameFromSplitValue(creator) : userName;
    }

    void OnExpEarned(ulong a_Before, ulong a_After, int a_LevelBefore) => UpdateExperience();

    /// <summary>
    /// Computes the gauge within the current level. With a level from 100 to 300 and 150
    /// experience, the text is "150/300" and the gauge stands at 50 / 200 = .25.
    /// </summary>
    void UpdateExperience()
    {
        Era era = SceneEraHelper.CurrentEra;
        ulong? start = PlayerProgressManager.Row(era, PlayerLevel)?.m_TotalExpRequired;
        ulong? end = PlayerProgressManager.Row(era, PlayerLevel + 1)?.m_TotalExpRequired;
        // A comparison with null is false, so a missing row for this or the next level counts as
        // the maximum. Equal totals do too, which keeps the division below from dividing by zero.
        bool hasNextLevel = end > start;
        ulong experience = m_Progress?.CurrentPlayerExpInAge(era) ?? 0;
        // The default friend has a level but no experience, and appears halfway to the next level.
        if (experience == 0 && start > 0 && hasNextLevel)
            experience = (start.Value + end!.Value) / 2;
        // The values are unsigned: experience below the level's start would wrap to a huge number
        // in the subtraction below.
        experience = Math.Max(experience, start ?? 0);
        m_Level.Value = PlayerLevel;
        m_ExpGauge.Text = hasNextLevel ? $"{experience}/{end}" : "Maximum!";
        m_ExpGauge.Value = hasNextLevel ? (float)(experience - start!.Value) / (end!.Value - start.Value) : 1;
    }

    void OnCurrencyChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Before != a_After)
            FindCounter(a_Currency)?.UpdateCurrencyValue(a_After);
    }

    /// <summary>The balance that arrives after a load has not been earned just now, so it is shown without counting.</summary>
    void OnCreditsChanged(string a_Currency, int a_Before, int a_After)
    {
        // An equal before and after marks a load. Initialise then reads the balance from the
        // currency manager, not from a_After. Without a manager the call falls through to
        // OnCurrencyChanged, which ignores equal values.
        if (a_Before == a_After && m_CurrencyManager is { } currencies)
            FindCounter(a_Currency)?.Initialise(currencies);
        else
            OnCurrencyChanged(a_Currency, a_Before, a_After);
    }

    void OnCapChanged(string a_Currency, int a_Before, int a_After)
    {
        // An unchanged cap is dropped here, because UpdateCurrencyCapValue also makes the icon
        // pop.
        if (a_Before != a_After)
            FindCounter(a_Currency)?.UpdateCurrencyCapValue(a_After);
    }

    /// <summary>Null for a currency that the HUD does not show.</summary>
    public UICurrencyDisplayObject? FindCounter(string a_Currency) =>
        Array.Find(m_CurrencyDisplayObjs, a_Counter => a_Counter.CurrencyType == a_Currency);

    /// <summary>
    /// The preview needs a next level, so at the maximum a hint takes its place.
    /// </summary>
    public void OnPlayerHUDTapped()
    {
        if (IsParentLooking)
            return;
        if (PlayerLevel < Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)
            UIPopup_PlayerLevelUp.Instance!.OpenNextLevelUpInfo();
        else
            UIPopup_GenericPopup.Instance!.OpenPopup("Hint", "You cannot raise your player level any more in this age.");
    }

    /// <summary>Explains where a currency comes from and what it is for. Does nothing for an unknown id.</summary>
    public static void ShowCurrencyHint(string a_Currency)
    {
        if (CurrencyHint(a_Currency) is { } hint)
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Currency Info", hint, "Okay");
    }

    /// <summary>
    /// The era's currency changes with the island, so it cannot be a constant pattern and is
    /// compared at run time, after the fixed ids. Its texts form the plural by adding an "s" to the
    /// id.
    /// </summary>
    static string? CurrencyHint(string a_Currency) =>
        a_Currency switch
        {
            Constants.CURRENCY_TYPE_WISDOM => "Wisdom Vials are used to level up Pobbles and unlock Tomes.\n\n"
                + "Wisdom Vials are awarded by answering questions correctly while Training Pobbles.",
            Constants.CURRENCY_TYPE_ENERGY => "Energy is used to clear Obstacles.\n\nEnergy regenerates over time.",
            Constants.CURRENCY_TYPE_KQ_CREDIT => "DE Radevus are used to trade Age Currency like Pebbles, Bronze Coins, etc, "
                + "and to speed up collection/construction time for Buildings.",
            Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET =>
                "Pobble Tickets are special tickets a Pobble gives to you when he is happy.\n\n"
                    + "They can be used to trade for Age Currency, energy, and to upgrade your defence towers.\n\n"
                    + "You get Pobble Tickets when you fill up a Pobble's happiness.",
            _ when a_Currency == CurrencyTypeDataManager.GetCurrencyTypeForAge() =>
                $"{a_Currency.ToTitleCase()}s can be collected from Quests, Buildings, Decorations, and clearing Obstacles.\n\n"
                    + $"{a_Currency.ToTitleCase()}s are used to construct Buildings and Decorations, or to clear Obstacles.\n\n"
                    + $"If you need more {a_Currency}s, try completing more Quests to increase the amount you can store!",
            _ => null,
        };
}
