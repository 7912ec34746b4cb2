/*
 * Finds what lies about the island and deals with it: collectibles, bubbles, obstacles and tomes.
 * Each list of plans is drawn from the game's state at that moment, and its delegates act later
 * through m_Hands. VerbFor decides which bubbles are worth a tap, and TapBubble checks that the
 * tap had an effect. UnreadTomes also guides the choice of creatures to train and level up.
 */
namespace Pobbles.SimulatedChild;

// Bubbles, things on the ground, obstacles and tomes.
sealed partial class Child
{
    static TomesManager Shelf => TomesManager.Instance!;

    static IEnumerable<GameEntity> Entities =>
        Scenes.Roots.Where(a_Root => a_Root.Rect == null).SelectMany(a_Root => a_Root.AllBelow<GameEntity>());

    /// <summary>
    /// The dot after the era keeps an era whose name merely begins the same from matching. A tome
    /// being deciphered no longer counts as unread, so nothing more is saved for it.
    /// </summary>
    static IEnumerable<DBData_Tome> UnreadTomes =>
        from id in Shelf.TomesData.Keys
        where id.StartsWith($"{Eyes.Era}.") && !Shelf.IsTomeDeciphered(id) && !Shelf.IsDecipherInProgress(id)
        select TomesDatabase.Instance!.GetData(id)!;

    IEnumerable<Plan> Finds() =>
        from find in CollectibleManager.Instance!.ActiveCollectibleGameEntities
        select new Plan("pick up", find.Owner.Name, () => m_Hands.Tap(find));

    /// <summary>The bubbles that a tap deals with, the nearest first.</summary>
    IEnumerable<Plan> Bubbles()
    {
        // Measured from where the child is looking when the list is asked for.
        Vector3 middle = Hands.View.PivotCurrentPosition;
        return from entity in Entities
            let verb = VerbFor(entity)
            where verb != null
            orderby Vector3.Distance(entity.Owner.Position, middle)
            let name = (entity as GameEntity_Building)?.EntityUniqueID ?? entity.Owner.Name
            select new Plan(verb, name, () => TapBubble(entity), verb != "collect");
    }

    /// <summary>
    /// Null means that the child leaves the bubble alone. A gold bubble whose payout would not fit
    /// matches no other case, so it ends there too and is not tapped in vain.
    /// </summary>
    string? VerbFor(GameEntity a_Entity) =>
        (Eyes.BubbleOf(a_Entity), a_Entity) switch
        {
            (UIIconType.eGold, GameEntity_Building building) when HasRoomForPayout(building) => "collect",
            (UIIconType.eBuildIcon or UIIconType.eRepairFinished, _) => "finish",
            (UIIconType.eExclamationMark_Yellow, GameEntity_FlimboDynastyGeneral) => "capture",
            (UIIconType.eExclamationMark_Yellow, GameEntity_Flimbo { IsExploring: true }) => "welcome",
            (UIIconType.eExclamationMark_Yellow, GameEntity_Guide or GameEntity_StoryFlimbo) when WantsToTalk => "talk to",
            _ => null,
        };

    /// <summary>Returns false if the tap changed nothing.</summary>
    bool TapBubble(GameEntity a_Entity)
    {
        // Remembered before the tap: the bubble counts as dealt with when it is gone or another
        // has taken its place. A tap that opens something over the island counts as well.
        UIBubble? bubble = a_Entity.AlertBubble;
        return m_Hands.TapBubble(a_Entity) && m_Hands.WaitFor(() => a_Entity.AlertBubble != bubble || !Eyes.IsIslandFree);
    }

    /// <summary>
    /// Each payout must fit whole, bonus included: 50 with a bonus of 10 needs room for 60, and
    /// exactly 60 is enough. A building without payouts passes.
    /// </summary>
    static bool HasRoomForPayout(GameEntity_Building a_Building) =>
        a_Building
            .UpgradeComponent.GetCurrentUpgrade()!
            .UpgradePayouts.All(a_Payout =>
                a_Payout.m_ResourceAmount + a_Building.GetPayoutBonus(a_Payout.m_ResourceAmount)
                <= Eyes.Room(a_Payout.m_ResourceType)
            );

    IEnumerable<Plan> Clearings()
    {
        if (!ObstaclesManager.Instance!.IsObstacleClearingUnlocked())
            return [];
        // The obstacles that open quests point at, gathered once for the sorting below.
        HashSet<string> hinted =
        [
            .. OpenQuests.SelectMany(a_Quest => a_Quest.HintTargetDatas).Select(a_Hint => a_Hint.m_HintTargetID),
        ];
        // Hinted obstacles come first, since false sorts before true; within each group the
        // cheapest leads.
        return from obstacle in Entities.OfType<GameEntity_Obstacle>()
            where !obstacle.IsClearEventInProgress && obstacle.DBData.m_LevelUnlock <= Eyes.Level
            where obstacle.CanAffordClearing && !obstacle.IsBlockedByOtherObstacles()
            orderby !hinted.Contains(obstacle.ObstacleID), obstacle.DBData.m_GoldCost
            select new Plan("clear", obstacle.ObstacleID, () => PressInPopupOf(obstacle, "Clear this area!"));
    }

    IEnumerable<Plan> Tomes() =>
        from tome in UnreadTomes
        where Shelf.IsReadyToDecipher(tome.m_ID)
        select new Plan("read", tome.m_ID, () => Decipher(tome));

    bool Decipher(DBData_Tome a_Tome)
    {
        // The popup object is there before it is shown, so the wait must ask whether it is active
        // and takes input.
        UIPopup_TomeInfo popup = UIPopup_TomeInfo.Instance!;
        if (!m_Hands.Press("Tomes") || !m_Hands.WaitFor(() => popup.UIGroup is { Active: true, Interactable: true }))
            return false;
        Button cover = popup.GetTomeButton(a_Tome.m_ID)!.Button;
        // The cover may lie outside the visible part of the list, so it is scrolled into view
        // before the press. Choosing the tome has to come before unlocking.
        return m_Hands.ScrollTo(cover) && m_Hands.Press(cover) && m_Hands.Press("UnlockButton");
    }
}
