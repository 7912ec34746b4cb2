namespace Pobbles.Game;

/// <summary>An invasion scheduled by the learning server, or created locally for practice.</summary>
/// <param name="code">Identifies the invasion when its result is reported.</param>
/// <param name="skippable">Whether the player may decline it while it runs.</param>
/// <param name="difficulty">Multiplies the budget of points for enemies.</param>
/// <param name="startDate">UTC, like <paramref name="endDate"/>. Both are inclusive.</param>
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
    /// <summary>Whether the player has seen the invasion's announcement.</summary>
    public bool hasViewed { get; set; }

    /// <summary>Whether the player has been told that the invasion has started.</summary>
    public bool hasViewedForStart { get; set; }
}

/// <param name="star">The number of stars that earns this reward.</param>
/// <param name="items">Keyed by item code.</param>
public sealed record InvasionRewards(string id, int points, int star, Dictionary<string, InvasionRewardItem> items);

public sealed record InvasionRewardItem(string code, string id, int qty, string name);
