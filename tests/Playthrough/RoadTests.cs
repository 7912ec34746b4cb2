/*
 * Registers a child through the screens, closes the game, and checks that the next start reaches
 * the island with the same user and currency.
 */
namespace Pobbles.Playthrough;

[Collection("Engine")]
public sealed class RoadTests : Computer
{
    [Fact]
    public void ANewChildStandsOnItsIslandAndComesBackWithoutTyping()
    {
        Start();
        Until(() => IsAtMainMenu);
        BecomeNewPlayer("Zoe12");
        Until(() => IsOnIsland);
        Assert.Equal(Constants.SCENE_AGE01_STONE_AGE, Scenes.Current);
        // The second run must read this amount back, so it has to survive Close.
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE, 7);
        Close();

        Start();
        Until(() => IsOnIsland);
        Assert.Equal("Zoe12", ScolaServerManager.GetCurrentUser()!.userName);
        Assert.Equal(7, CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE));
    }
}
