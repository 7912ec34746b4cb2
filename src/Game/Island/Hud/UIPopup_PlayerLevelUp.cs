/*
 * Fills one popup for two uses. Open, for a level just reached, and OpenNextLevelUpInfo, for the
 * level to come, both go through Show, which builds the reward list, stages a creature and
 * requests the avatar; only Open then adds Celebrate. Delays and the server's reply arrive later,
 * when the popup may be closed or opened again. They therefore remember the value of m_Opening at
 * their start, and IsStillShowing drops them if it has changed.
 */
namespace Pobbles.Game;

/// <summary>Lists what a player level brings: as a celebration after a level-up, or as a preview of the next level.</summary>
public sealed class UIPopup_PlayerLevelUp : UIPopup<UIPopup_PlayerLevelUp>
{
    const float FIRST_POP_IN_SECONDS = .5f,
        POP_IN_INTERVAL = .1f,
        REACTION_SECONDS = 1.7f;

    /// <summary>
    /// Animation triggers, one of which ShowCreature picks at random.
    /// </summary>
    static readonly IReadOnlyList<string> s_Reactions = ["Admire", "Cheer", "Startle"];
    /// <summary>
    /// The order here is the order of the building tiles in the list.
    /// </summary>
    static readonly IReadOnlyList<BuildingCategory> s_Categories =
    [
        BuildingCategory.Standard,
        BuildingCategory.Special,
        BuildingCategory.Decoration,
        BuildingCategory.Defence,
    ];

    Text m_Title,
        m_CongratsText;
    Badge m_NewLevel;
    Button m_Confirm;
    Scroll m_RewardScroll;
    Grid m_Rewards;
    EntityOverlayCameraHelper m_FlimboOverlay;
    SceneObject m_Celebration,
        m_NewAvatar;
    UIAvatarSelectionItem m_NewAvatar_Unlocked;
    UIParticleController[] m_Confetti;

    /// <summary>Counts the openings, so that a late reply or delay of an earlier one is ignored.</summary>
    int m_Opening;

    /// <summary>Does nothing: the popup needs the levels to show.</summary>
    public override void Open() { }

    public void Open(DBData_PlayerLevel a_Previous, DBData_PlayerLevel a_Current)
    {
        Show(a_Previous, a_Current, "Level up!", "Congratulations! You are now at level ", "Woohoo!");
        // Has to follow Show, which switches the celebration off for both uses.
        Celebrate();
    }

    public void OpenNextLevelUpInfo()
    {
        Era era = SceneEraHelper.CurrentEra;
        int level = PlayerProgressManager.CurrentPlayerInstance?.CurrentPlayerLevelInAge(era) ?? 0;
        // Both rows must exist. If the next level has none, nothing opens.
        if (PlayerProgressManager.Row(era, level) is { } current && PlayerProgressManager.Row(era, level + 1) is { } next)
            Show(current, next, "Next level", "Unlock these items at level ", "Okay");
    }

    public override void Close() => m_UIGroup.Close();

    protected override void OnFirstFrame() => m_UIGroup.m_OnEndCloseSequenceE += m_FlimboOverlay.DestroyTarget;

    void Show(DBData_PlayerLevel a_Previous, DBData_PlayerLevel a_Current, string a_Title, string a_Heading, string a_Button)
    {
        // Raised before anything below starts a delay or request, so that these capture the new
        // number and those of the previous opening become stale.
        m_Opening++;
        m_UIGroup.Open();
        m_Title.Value = a_Title;
        m_CongratsText.Value = a_Heading;
        m_NewLevel.Value = a_Current.m_Level;
        m_Confirm.Text = a_Button;
        m_Celebration.SetActive(false);
        IEnumerable<LevelReward> rewards = CurrencyRewards(a_Previous, a_Current).Concat(BuildingRewards(a_Current.m_Level));
        m_Rewards.Fill<LevelReward, LevelRewardSlot>(rewards, (a_Slot, a_Reward) => a_Slot.Show(a_Reward));
        // The popup is reused, so the scroll position of the last opening is replaced once the new
        // tiles are in.
        m_RewardScroll.VerticalPosition = 1;
        ShowCreature();
        LoadAvatar(a_Current.m_Level);
    }

    void Celebrate()
    {
        m_Celebration.SetActive(true);
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("GameEvent_PlayerLevelUp"));
        float delay = FIRST_POP_IN_SECONDS;
        // Staggers the elements in the order in which they are found: the first at .5 seconds,
        // then .6, .7 and so on.
        foreach (UIPopIn element in Owner.AllBelow<UIPopIn>(true))
        {
            element.Play(delay);
            delay += POP_IN_INTERVAL;
        }
        // Unlike the tiles, the effects are not staggered: they share the moment of the first
        // pop-in.
        foreach (UIParticleController effect in m_Confetti)
            AfterDelay(FIRST_POP_IN_SECONDS, effect.Play);
    }

    static IEnumerable<LevelReward> CurrencyRewards(DBData_PlayerLevel a_Previous, DBData_PlayerLevel a_Current)
    {
        string eraCurrency = CurrencyTypeDataManager.GetCurrencyTypeForAge();
        // The caps of wisdom and energy follow the latest era, so a level of an earlier one does not change them.
        PlayerProgressManager progress = PlayerProgressManager.LocalPlayerInstance!;
        Era latestEra = progress.GetLatestAge();
        // Null while the latest era is on screen, so the two given rows supply the caps. Otherwise
        // this single row serves as both before and after, the caps come out equal, and
        // CurrencyReward leaves their captions empty.
        DBData_PlayerLevel? unchanged =
            latestEra == SceneEraHelper.CurrentEra
                ? null
                : PlayerProgressManager.Row(latestEra, progress.CurrentPlayerLevelInAge(latestEra));
        DBData_PlayerLevel capsBefore = unchanged ?? a_Previous,
            caps = unchanged ?? a_Current;
        yield return CurrencyReward(
            eraCurrency,
            a_Current.m_AgeCurrencyReward,
            a_Previous.m_AgeCurrencyCap,
            a_Current.m_AgeCurrencyCap
        );
        yield return CurrencyReward(
            Constants.CURRENCY_TYPE_WISDOM,
            a_Current.m_WisdomReward,
            capsBefore.m_WisdomCap,
            caps.m_WisdomCap
        );
        yield return CurrencyReward(
            Constants.CURRENCY_TYPE_ENERGY,
            a_Current.m_EnergyReward,
            capsBefore.m_EnergyCap,
            caps.m_EnergyCap
        );
    }

    /// <summary>
    /// A reward of 50 under a cap of 200 reads "+ 50"; one of 200 or more reads "Refilled", as it
    /// fills the whole store. A cap going from 200 to 300 adds "Max: 200 → 300", an unchanged one
    /// no caption.
    /// </summary>
    static LevelReward CurrencyReward(string a_Currency, int a_Amount, int a_PreviousCap, int a_Cap) =>
        new(
            a_Amount < a_Cap ? $"+ {a_Amount}" : "Refilled",
            a_PreviousCap == a_Cap ? "" : $"Max: {a_PreviousCap} → {a_Cap}",
            Sprite: CurrencyTypeDataManager.GetCurrencyIcon(a_Currency)
        );

    /// <summary>The buildings of which the player may have more at this level than at the one before.</summary>
    static IEnumerable<LevelReward> BuildingRewards(int a_Level)
    {
        BuildingsDatabase buildings = BuildingsDatabase.Instance!;
        foreach (
            string type in s_Categories.SelectMany(a_Category =>
                buildings.GetBuildingTypeList(SceneEraHelper.CurrentEra, a_Category) ?? []
            )
        )
        {
            DBData_Building? building = buildings.GetData(type);
            // The caps and the name come from the first upgrade's data, so a type without it
            // cannot be listed and is passed over.
            if (building?.GetUpgradeData(1) is not { } first)
                continue;
            // Only the growth counts: a cap of 3 at the level before and 5 at this one gives "+
            // 2". A type whose cap stays the same gets no tile.
            int more = first.CapPerLevel.getCap(a_Level) - first.CapPerLevel.getCap(a_Level - 1);
            if (more > 0)
                yield return new($"+ {more}", first.m_BuildingName, Model: building.m_Prefab);
        }
    }

    /// <summary>
    /// Shows a random creature of the island, or a stock model if there is none. It thinks first
    /// and reacts after 1.7 seconds, unless the popup has been closed or reopened by then.
    /// </summary>
    void ShowCreature()
    {
        FlimboModel model = FlimboManager.Instance!.GetRandomFlimbo()?.CurrentModel ?? new("Zippy");
        m_FlimboOverlay.Initialise(model.Name, model.Stage);
        m_FlimboOverlay.SetAnimationTrigger("StartThinking");
        AfterDelay(REACTION_SECONDS, () => m_FlimboOverlay.SetAnimationTrigger(Chance.Of(s_Reactions)));
    }

    void LoadAvatar(int a_Level)
    {
        // Hidden until the reply arrives, so the avatar of an earlier opening does not linger.
        // After an error it stays hidden.
        m_NewAvatar.SetActive(false);
        int opening = m_Opening;
        ScolaServerManager.ScolaServerRequest_GetAvatarsList(
            a_Avatars =>
            {
                if (IsStillShowing(opening))
                    ShowAvatar(a_Avatars, a_Level);
            },
            a_Error => Log.Error($"Error getting avatar list! : {a_Error}")
        );
    }

    void ShowAvatar(ScolaAvatarData[] a_Avatars, int a_Level)
    {
        // The era's avatars are matched to levels by position: level 1 takes index 0. Beyond the
        // end of the list the avatar is null, and so is the address passed on below.
        ScolaAvatarData? avatar = ScolaAvatarData.OfEra(a_Avatars, SceneEraHelper.CurrentEra).ElementAtOrDefault(a_Level - 1);
        // Initialise returns whether the tile is to be seen.
        m_NewAvatar.SetActive(m_NewAvatar_Unlocked.Initialise(Era.None, avatar?.Url, false, a_Level, _ => { }));
    }

    /// <summary>
    /// Runs the action only if the same opening is still on screen when the time is up.
    /// </summary>
    void AfterDelay(float a_Seconds, Action a_Action)
    {
        int opening = m_Opening;
        Delay.Seconds(
            a_Seconds,
            () =>
            {
                if (IsStillShowing(opening))
                    a_Action();
            }
        );
    }

    /// <summary>
    /// The number alone is not enough: closing does not change it, so the popup must also be alive
    /// and active.
    /// </summary>
    bool IsStillShowing(int a_Opening) => this.IsAlive() && Active && m_Opening == a_Opening;
}
