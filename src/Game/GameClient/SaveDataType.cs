namespace Pobbles.Game;

/// <summary>The sections of a save. The value is the section's index.</summary>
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

    /// <summary>Unused. Its bytes are preserved unchanged.</summary>
    Reserved,
    DailyChallenges,
    Invasion,
    GlimraData,
    Clock,
}
