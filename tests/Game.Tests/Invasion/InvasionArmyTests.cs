/*
 * Checks the invasion budget on ordinary, extreme and invalid difficulties.
 */
namespace Pobbles.Game.Tests;

public sealed class InvasionArmyTests
{
    /// <summary>
    /// 40 × 1.25 is 50, and 40 × 1.26 = 50.4 rounds up to 51. Results stay between 0 and
    /// int.MaxValue; NaN leaves the worth unchanged.
    /// </summary>
    [Theory]
    [InlineData(40, .25f, 50)]
    [InlineData(40, .26f, 51)]
    [InlineData(int.MaxValue, 0, int.MaxValue)]
    [InlineData(40, float.MaxValue, int.MaxValue)]
    [InlineData(40, -5, 0)]
    [InlineData(40, float.NaN, 40)]
    public void TheBudgetGrowsWithTheDifficultyAndNeverOverflows(int a_Worth, float a_Difficulty, int a_Budget) =>
        Assert.Equal(a_Budget, InvasionArmy.Budget(a_Worth, a_Difficulty));
}
