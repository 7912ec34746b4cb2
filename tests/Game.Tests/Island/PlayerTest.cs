/*
 * Prepares a new game for each test and clears the static state afterwards. The constructor sets
 * the clocks first, then loads the level and badge tables, and only then creates the save and
 * starts the new game, whose managers read those tables.
 */
namespace Pobbles.Game.Tests;

/// <summary>Base class with one player's managers, their save and a manual clock.</summary>
[Collection("Engine")]
public abstract class PlayerTest : EngineTest
{
    static readonly Type[] s_Managers =
    [
        typeof(CurrencyManager),
        typeof(PlayerProgressManager),
        typeof(WaitTimeManager),
        typeof(GameEventManager),
        typeof(BadgesManager),
    ];

    /// <summary>
    /// The device clock reads this property at each call, so a test moves time by assigning to it.
    /// </summary>
    protected DateTime Now { get; set; } = new(2026, 3, 1, 10, 0, 0, DateTimeKind.Utc);
    protected ServerSaveDataManager Island { get; }

    protected CurrencyManager Purse => Island.Manager<CurrencyManager>()!;
    protected PlayerProgressManager Progress => Island.Manager<PlayerProgressManager>()!;
    protected WaitTimeManager Timers => Island.Manager<WaitTimeManager>()!;
    protected GameEventManager Events => Island.Manager<GameEventManager>()!;
    protected BadgesManager Badges => Island.Manager<BadgesManager>()!;

    protected PlayerTest()
    {
        Clock.Device = () => Now;
        ServerManager.ResetStaticData();
        ServerManager.UpdateServerTime(Now);
        SceneObject tables = new("Tables");
        Assert.True(tables.Add<PlayerLevelsDatabase>().ImportCSVFromLocalResource());
        Assert.True(tables.Add<BadgesDatabase>().ImportCSVFromLocalResource());
        Island = Save();
        Island.LoadNewGame();
    }

    protected static ServerSaveDataManager Save()
    {
        SceneObject owner = new("Save");
        // Stays inactive until each manager hangs below it, so the save finds the full set when it
        // wakes.
        owner.SetActive(false);
        owner.Add<ServerSaveDataManager>();
        foreach (Type kind in s_Managers)
            new SceneObject(kind.Name, owner).Add(kind);
        owner.SetActive(true);
        return owner.Get<ServerSaveDataManager>()!;
    }

    public override void Dispose()
    {
        // Static data outlives a test and would otherwise leak into the next one.
        ServerManager.ResetStaticData();
        ServerSaveDataManager.ResetStaticData();
        base.Dispose();
    }
}
