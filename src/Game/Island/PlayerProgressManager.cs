namespace Pobbles.Game;

/// <summary>
/// A player's eras and levels. Experience is what the completed quests of an era were worth; the level follows from it, raises
/// what the player can hold, and is rewarded.
/// </summary>
public sealed partial class PlayerProgressManager : PlayerManager<PlayerProgressManager>
{
    PlayerProgressData? m_PlayerProgressData;

    /// <summary>Experience before and after, and the level before.</summary>
    public event Action<ulong, ulong, int>? m_OnExpEarnedE;

    /// <summary>Level before and after.</summary>
    public event Action<int, int>? m_OnLevelAttainedE;

    /// <summary>Raised once, when the record is there.</summary>
    public event Action? m_OnDataLoadedE;

    public bool IsDataLoaded => m_PlayerProgressData != null;
    public PlayerProgressData? PlayerProgressData => m_PlayerProgressData;

    public bool HasAgeBeenUnlocked(Era a_Age) => m_PlayerProgressData?.IsAgeUnlocked(a_Age) == true;

    public Era GetLatestAge() => m_PlayerProgressData?.GetLatestAge() ?? Era.None;

    public Era[] GetUnlockedAges() => m_PlayerProgressData?.GetUnlockedAges() ?? [];

    public int CurrentPlayerLevelInAge(Era a_Age) => m_PlayerProgressData?.GetPlayerProgressDataForAge(a_Age)?.PlayerLevel ?? 0;

    public ulong CurrentPlayerExpInAge(Era a_Age) => m_PlayerProgressData?.GetPlayerProgressDataForAge(a_Age)?.PlayerExp ?? 0;

    public int CurrentPlayerLevelCumulative => GetUnlockedAges().Sum(CurrentPlayerLevelInAge);

    public (Era Age, int Level)[] GetLevelInAllUnlockedAges() =>
        [.. GetUnlockedAges().Select(a_Age => (a_Age, CurrentPlayerLevelInAge(a_Age))).Where(a_Pair => a_Pair.Item2 > 0)];

    protected override void DoLoadData()
    {
        m_PlayerProgressData = m_SSDM!.PlayerProgressData;
        // A new game begins in the Stone Age.
        if (GetLatestAge() == Era.None)
            UnlockAge(Era.StoneAge);
        RecalculateCurrentPlayerExp(true);
        UpdateCurrencyCaps();
        TellServerTheLevel();
        Action? waiting = m_OnDataLoadedE;
        m_OnDataLoadedE = null;
        waiting.Raise();
    }

    /// <summary>Others see the level in the profile.</summary>
    void TellServerTheLevel()
    {
        if (m_SSDM != ServerSaveDataManager.LocalPlayerInstance || GameManager.Instance is not { IsLoggedIn: true } session)
            return;
        string? known = session
            .GetCurrentUserExtension(Constants.SERVER_USER_EXTENSION_TYPE, Constants.SERVER_USER_EXTENSION_PLAYER_LEVEL)
            ?.metadata;
        if ((ushort.TryParse(known, out ushort level) ? level : 1) != CurrentPlayerLevelCumulative)
            session.UpdatePlayerLevelProfileExtension(CurrentPlayerLevelCumulative);
    }

    /// <summary>Opens an era, which becomes the latest one. False when it was open.</summary>
    public bool UnlockAge(Era a_Age)
    {
        if (m_PlayerProgressData?.AddNewAgeProgressDataForAge(a_Age, true) != true)
            return false;
        SaveData();
        return true;
    }

    public void SaveData() => m_SSDM!.PlayerProgressData = m_PlayerProgressData!;

    /// <summary>The era that is played, or all that are open while none is.</summary>
    IEnumerable<Era> ErasToUpdate =>
        SceneEraHelper.Instance is { } scene ? new[] { scene.SceneEra }.Where(HasAgeBeenUnlocked) : GetUnlockedAges();
}
