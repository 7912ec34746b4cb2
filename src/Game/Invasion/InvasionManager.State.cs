namespace Pobbles.Game;

// What the rest of the game has to know of battles: it stands still while one is fought, and towers keep their levels in the purse.
public sealed partial class InvasionManager : BehaviourSingleton<InvasionManager>
{
    /// <summary>Outlives the scene: a battle is fought in one that is loaded for it.</summary>
    static bool sm_DoingInvasion;

    public static bool IsDoingInvasion => sm_DoingInvasion;

    /// <summary>Only at home, and only in the latest era.</summary>
    public static bool IsInvasionUnlocked() =>
        ServerSaveDataManager.IsInLocalPlayerInstance
        && SceneEraHelper.CurrentEra is not Era.None and var era
        && PlayerProgressManager.LocalPlayerInstance?.GetLatestAge() == era
        && HasHappened($"EventID.InvasionUnlocked.{era}");

    public static bool IsTowerUnlocked(string a_TowerID) =>
        HasHappened($"EventID.{SceneEraHelper.CurrentEra}.UnlockBuilding.{a_TowerID}");

    static bool HasHappened(string a_Event) => GameEventManager.LocalPlayerInstance?.IsEventRecorded(a_Event) == true;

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
}
