namespace Pobbles.Game;

// The invasion state that the rest of the game reads: whether a battle is running, what is unlocked, and the tower levels, which
// are stored as currencies.
public sealed partial class InvasionManager
{
    /// <summary>Static so that it survives the scene load that starts a battle.</summary>
    public static bool IsDoingInvasion { get; private set; }

    /// <summary>Invasions are available only on the player's own island, in the latest unlocked era.</summary>
    public static bool IsInvasionUnlocked() =>
        IsAtHome && IsLatestEraShown && IsEventRecorded($"EventID.InvasionUnlocked.{LatestEra}");

    public static bool IsTowerUnlocked(string a_TowerID) => IsEventRecorded(TowerUnlockEvent(a_TowerID));

    /// <summary>The game event that lets the tower be built in the scene's era.</summary>
    public static string TowerUnlockEvent(string a_TowerID) => $"EventID.{SceneEraHelper.CurrentEra}.UnlockBuilding.{a_TowerID}";

    static bool IsEventRecorded(string a_Event) => GameEventManager.LocalPlayerInstance?.IsEventRecorded(a_Event) == true;

    public static int getTowerAtkLv(string a_TowerID) => LevelOf(a_TowerID + "AtkLv");

    public static int getTowerDefLv(string a_TowerID) => LevelOf(a_TowerID + "DefLv");

    public static int getTowerHpLv(string a_TowerID) => LevelOf(a_TowerID + "HpLv");

    public static void setTowerAtkLv(string a_TowerID, int a_Value) =>
        CurrencyManager.LocalPlayerInstance?.SetCurrency(a_TowerID + "AtkLv", a_Value);

    public static void setTowerDefLv(string a_TowerID, int a_Value) =>
        CurrencyManager.LocalPlayerInstance?.SetCurrency(a_TowerID + "DefLv", a_Value);

    public static void setTowerHpLv(string a_TowerID, int a_Value) =>
        CurrencyManager.LocalPlayerInstance?.SetCurrency(a_TowerID + "HpLv", a_Value);

    static int LevelOf(string a_Currency) => CurrencyManager.LocalPlayerInstance?.GetCurrency(a_Currency) ?? 0;

    static InvasionManager() =>
        Statics.OnReset(() =>
        {
            ForgetBattle();
            Event_InvasionModeUnlocked = null;
        });
}
