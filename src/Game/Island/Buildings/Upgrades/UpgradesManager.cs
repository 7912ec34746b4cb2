/*
 * Holds the loaded upgrade levels, answers level queries from them and stores them again when an
 * entry is set or removed. Until DoLoadData has run, queries give level 0 and updates are dropped
 * without being stored.
 */
namespace Pobbles.Game;

/// <summary>Stores the level that each of a player's upgradables has reached.</summary>
public sealed class UpgradesManager : PlayerManager<UpgradesManager>
{
    UpgradeProgressData? m_UpgradeProgressData;

    /// <summary>Null until the save has loaded.</summary>
    public IReadOnlyDictionary<string, int>? UpgradesProgress => m_UpgradeProgressData?.m_UpgradesProgress;

    protected override void DoLoadData() => m_UpgradeProgressData = m_SSDM!.UpgradeProgressData;

    /// <summary>0 for an unknown id.</summary>
    public int GetCurrentLevel(string a_ID) => UpgradesProgress?.GetValueOrDefault(a_ID) ?? 0;

    /// <summary>
    /// A required level of 0 is met even by an unknown id, since its level counts as 0.
    /// </summary>
    public bool AlreadyUnlocked(string a_ID, int a_RequiredLevel) => GetCurrentLevel(a_ID) >= a_RequiredLevel;

    public void UpdateUpgradable(string a_ID, int a_NewLevel)
    {
        if (m_UpgradeProgressData == null)
            return;
        if (a_NewLevel < 0)
            Log.Warning($"Trying to set upgradable ID [{a_ID}] to level [{a_NewLevel}] which is invalid. Resetting to level 0.");
        // A level of -2 is stored as 0, so the entry stays in the table.
        m_UpgradeProgressData.m_UpgradesProgress[a_ID] = Math.Max(0, a_NewLevel);
        SaveUpgrades();
    }

    public void RemoveUpgradable(string a_ID)
    {
        if (m_UpgradeProgressData?.m_UpgradesProgress.Remove(a_ID) == true)
            SaveUpgrades();
    }

    public void SaveUpgrades() => m_SSDM!.UpgradeProgressData = m_UpgradeProgressData!;
}
