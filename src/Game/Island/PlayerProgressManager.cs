namespace Pobbles.Game;

/// <summary>
/// A player's unlocked eras and levels. An era's experience is the sum of its completed quests' rewards and determines the
/// level. A level-up raises the currency caps and gives rewards.
/// </summary>
public sealed partial class PlayerProgressManager : PlayerManager<PlayerProgressManager>
{
    PlayerProgressData? m_PlayerProgressData;

    /// <summary>Raised with the old experience, the new experience and the old level.</summary>
    public event Action<ulong, ulong, int>? m_OnExpEarnedE;

    /// <summary>Raised with the old level and the new level.</summary>
    public event Action<int, int>? m_OnLevelAttainedE;

    /// <summary>Raised once, when the progress has loaded from the save.</summary>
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
        UpdateLevelInProfile();
        Guard.RaiseOnce(ref m_OnDataLoadedE);
    }

    /// <summary>
    /// Sends the cumulative level to the server if it has changed, so that other players see it in the profile.
    /// </summary>
    void UpdateLevelInProfile()
    {
        if (m_SSDM != ServerSaveDataManager.LocalPlayerInstance || GameManager.Instance is not { IsLoggedIn: true } session)
            return;
        string? known = session
            .GetCurrentUserExtension(Constants.SERVER_USER_EXTENSION_TYPE, Constants.SERVER_USER_EXTENSION_PLAYER_LEVEL)
            ?.metadata;
        if ((ushort.TryParse(known, out ushort level) ? level : 1) != CurrentPlayerLevelCumulative)
            session.UpdatePlayerLevelProfileExtension(CurrentPlayerLevelCumulative);
    }

    /// <summary>Unlocks an era and makes it the latest one. Returns false if it was already unlocked.</summary>
    public bool UnlockAge(Era a_Age)
    {
        if (m_PlayerProgressData?.AddNewAgeProgressDataForAge(a_Age, true) != true)
            return false;
        SaveData();
        return true;
    }

    public void SaveData() => m_SSDM!.PlayerProgressData = m_PlayerProgressData!;

    /// <summary>The current scene's era if it is unlocked; all unlocked eras outside an era scene.</summary>
    IEnumerable<Era> ErasToUpdate =>
        SceneEraHelper.Instance is { } scene ? new[] { scene.SceneEra }.Where(HasAgeBeenUnlocked) : GetUnlockedAges();
}
