/*
 * Plays one child's first two visits and a restart, and fails if anything above LogLevel.Info or
 * otherwise unlike it is logged on the way. The fact collects the log and WalkTheRoad does the
 * playing.
 */
namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class RoadTests : Computer
{
    [Fact]
    public void ANewChildStandsOnItsIslandAndComesBackWithoutTyping()
    {
        List<string> complaints = [];
        void Hear(LogLevel a_Level, string a_Text)
        {
            if (a_Level != LogLevel.Info)
                complaints.Add(a_Text);
        }
        Log.Written += Hear;
        try
        {
            WalkTheRoad();
        }
        finally
        {
            // The handler must go even when the walk throws, because Log.Written is static and
            // outlives this test.
            Log.Written -= Hear;
        }
        Assert.Empty(complaints);
    }

    void WalkTheRoad()
    {
        Start();
        Until(() => IsAtMainMenu);
        BecomeNewPlayer("Zoe12");
        Until(() => IsOnIsland);
        Assert.Equal(Constants.SCENE_AGE01_STONE_AGE, Scenes.Current);
        Pebbles = 7;
        Close();

        Start();
        Until(() => IsOnIsland);
        Assert.Equal(7, Pebbles);

        GameResetter.RestartGame();
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
    }
}
