/*
 * Provokes sudden work on the island and reports the slowest frame instead of an average, since
 * one long frame would vanish in a mean. MeasureChanges and MeasurePopups hand FrameMeter.Watch an
 * action that runs before each frame, and read the meter before the next Watch resets it.
 * MeasureSaves counts saves and measures no frames. These routines change the island's buildings
 * and timers, so what is measured after them sees the changed island.
 */
using System.Collections;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

// The moments at which a single frame may be slow.
sealed partial class IslandProbe
{
    const int CHANGE_INTERVAL = 20,
        OPENING_FRAMES = 30;
    const string STOPS = "the camera stops",
        FLASHES = "buildings flash",
        DRAGGED = "a building moves",
        UPGRADED = "buildings change level",
        POPUPS = "popups first open",
        SAVES = "all timers end at once";

    /// <summary>
    /// The camera's step is an integer division: Aim gets 3 for frames 0 to 44, then 2, 1, and 0
    /// from frame 135, so the view jumps and then stands still for 45 frames. The dragged building
    /// moves .05 a frame up to 4.5 at frame 90 and rests there for the second half.
    /// </summary>
    static IEnumerator MeasureChanges()
    {
        SceneObject dragged = Buildings.First(a_Building => a_Building.Data.GetMaxLevel() > 1).Model!.Owner;
        (string Name, Action<int> BeforeFrame)[] changes =
        [
            (STOPS, a_Frame => Aim(WIDEST_ZOOM, 3 - a_Frame / 45)),
            (FLASHES, EachInTurn(a_Building => a_Building.Model!.Flash(Colour.White))),
            (DRAGGED, a_Frame => dragged.LocalPosition = new(Math.Min(a_Frame, FRAMES / 2) * .05f, 0, 0)),
            (UPGRADED, EachInTurn(ShowAnotherLevel)),
        ];
        FrameMeter meter = new();
        foreach ((string name, Action<int> beforeFrame) in changes)
        {
            yield return meter.Watch(FRAMES, beforeFrame);
            Tell(name, meter.Slowest);
        }
    }

    /// <summary>
    /// Changes one building every 20 frames, which makes nine changes in 180 frames: frame 40 takes
    /// the building at index 2. The index wraps round when there are fewer buildings. The list is
    /// fixed when this method is called, and must not be empty.
    /// </summary>
    static Action<int> EachInTurn(Action<GameEntity_Building> a_Change)
    {
        GameEntity_Building[] buildings = [.. Buildings.Where(a_Building => a_Building.Data.GetMaxLevel() > 1)];
        return a_Frame =>
        {
            if (a_Frame % CHANGE_INTERVAL == 0)
                a_Change(buildings[a_Frame / CHANGE_INTERVAL % buildings.Length]);
        };
    }

    /// <summary>
    /// Cycles through three levels: 1 becomes 2, 2 becomes 3, and 3 becomes 1.
    /// </summary>
    static void ShowAnotherLevel(GameEntity_Building a_Building)
    {
        a_Building.InstantiateModel(a_Building.GetModelForLevel(a_Building.Icon.Level % 3 + 1), false);
        a_Building.Bounce();
    }

    /// <summary>The slowest frame of each popup's first opening, with its drawing.</summary>
    static IEnumerator MeasurePopups()
    {
        GameEntity_Building house = Buildings.First(a_Building => a_Building.BuildingCategory == BuildingCategory.Standard);
        (string Name, Action Open)[] popups =
        [
            ("build", BuildMenuManager.Instance!.GetBuildMenu(BuildingCategory.Standard)!.Open),
            ("building", () => UIPopup_BuildingInfo.Instance!.Open(house)),
            ("unlocked", () => UIPopup_BuildingUnlocked.Instance!.Open(house.Data.m_ID)),
            ("menu", UIPopup_IslandMenu.Instance!.Open),
            ("exchange", UIPopup_KQCreditsShop.Instance!.openAtBuyEnergy),
            ("level", UIPopup_PlayerLevelUp.Instance!.OpenNextLevelUpInfo),
            ("tomes", UIPopup_TomeInfo.Instance!.Open),
        ];
        FrameMeter meter = new();
        List<string> figures = [];
        double slowest = 0;
        foreach ((string name, Action open) in popups)
        {
            // Opening happens before frame 0 only; the other 29 frames catch work that the opening
            // puts off.
            yield return meter.Watch(OPENING_FRAMES, a_Frame => (a_Frame == 0 ? open : null)?.Invoke());
            slowest = Math.Max(slowest, meter.SlowestMilliseconds);
            figures.Add($"{name} {meter.SlowestMilliseconds:0} (CPU {meter.SlowestMainThread:0})");
            // The next popup must start from a free screen, or its figure would include this one.
            yield return ClosePopups();
        }
        Tell(POPUPS, $"{slowest, 8:0} ms slowest frame; {string.Join(", ", figures)}");
    }

    static IEnumerator MeasureSaves()
    {
        int before = BuildingManager.Instance!.SaveCount;
        WaitTimer[] timers = [.. Buildings.Select(a_Building => a_Building.PayoutWaitTimer).OfType<WaitTimer>()];
        // An end equal to the start leaves no time to run, so all payouts fall due together. The
        // second's wait lets the game react before the saves are counted.
        foreach (WaitTimer timer in timers)
            timer.EndTime = timer.StartTime;
        yield return Wait.Seconds(1);
        Tell(SAVES, $"{BuildingManager.Instance.SaveCount - before, 8} saves for {timers.Length} timers");
    }
}
