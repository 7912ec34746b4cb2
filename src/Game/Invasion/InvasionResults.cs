namespace Pobbles.Game;

/// <summary>The outcome of one invasion, whether it was fought, skipped or abandoned.</summary>
public sealed record InvasionResults
{
    public enum ResultType
    {
        Victory,
        Failure_TimeExpired,
        Failure_BuildingsDestroyed,
        Failure_Abandon,
        Skip,
        IgnoreAfterTutorial,
    }

    public string invasionCode { get; init; } = "";
    public ResultType result { get; init; }

    /// <summary>In seconds, like <see cref="timeLeft"/>.</summary>
    public float timeElapsed { get; init; }
    public float timeLeft { get; init; }
    public int numStars { get; init; }

    /// <summary>The percentage of targets left standing.</summary>
    public int score { get; init; }

    /// <summary>Includes friends' towers, as does <see cref="numBuildingsLost"/>.</summary>
    public int numBuildings { get; init; }
    public int numBuildingsLost { get; init; }
    public int numEnemies { get; init; }
    public int numEnemiesKilled { get; init; }
    public string[] destroyedBuildingIDs { get; init; } = [];
    public int numFriendTowers { get; init; }

    /// <summary>The budget from which the enemies were bought.</summary>
    public int numIslandInvasionPoints { get; init; }
    public int rewardWisdom { get; init; }
    public int rewardAgeCurrency { get; init; }

    /// <summary>Only shown. The learning server pays these.</summary>
    public int rewardGlimraPoints { get; init; }

    /// <summary>From 0 to 1, with two decimals, like <see cref="buildingsLostPercent"/>.</summary>
    public float enemiesKilledPercent => Share(numEnemiesKilled, numEnemies);
    public float buildingsLostPercent => Share(numBuildingsLost, numBuildings);

    public static InvasionResults SkippedInvasion(string a_InvasionCode, bool a_AfterTutorial) =>
        new() { invasionCode = a_InvasionCode, result = a_AfterTutorial ? ResultType.IgnoreAfterTutorial : ResultType.Skip };

    static float Share(int a_Part, int a_Whole) => a_Whole == 0 ? 0 : (float)Math.Round((decimal)a_Part / a_Whole, 2);
}
