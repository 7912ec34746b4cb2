namespace Pobbles.Game;

/// <summary>The sections of a save. The value is the section's place in it.</summary>
public enum SaveDataType
{
    PlayerAccountData,
    Currency,
    WaitTimer,
    UpgradeProgress,
    Flimbos,
    Buildings,
    EntityIDs,
    Tomes,
    GameEvents,
    Obstacles,
    Collectibles,
    TutorialData,
    Badges,
    ProgressionPoints,
    ExploreEvents,
    Quests,
    PlayerProgress,
    Friends,

    /// <summary>Belongs to nobody; its bytes stay as they are.</summary>
    Reserved,
    DailyChallenges,
    Invasion,
    GlimraData,
}
