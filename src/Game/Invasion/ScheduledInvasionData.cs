namespace Pobbles.Game;

/// <summary>An invasion that the learning server has scheduled, or one made up for practice.</summary>
/// <param name="code">By which its result is reported.</param>
/// <param name="skippable">Whether the player may decline it while it runs.</param>
/// <param name="difficulty">Multiplies what the enemies may cost.</param>
/// <param name="startDate">UTC, as <paramref name="endDate"/>; both belong to it.</param>
public sealed record ScheduledInvasionData(
    string id,
    string code,
    bool skippable,
    float difficulty,
    string[]? monsterTypes,
    DateTime startDate,
    DateTime endDate,
    InvasionRewards[] rewards
)
{
    /// <summary>The player has read about it.</summary>
    public bool hasViewed { get; set; }

    /// <summary>It was announced when it began.</summary>
    public bool hasViewedForStart { get; set; }
}

/// <param name="star">With how many stars the player earns it.</param>
/// <param name="items">By their codes.</param>
public sealed record InvasionRewards(string id, int points, int star, Dictionary<string, InvasionRewardItem> items);

public sealed record InvasionRewardItem(string code, string id, int qty, string name);
