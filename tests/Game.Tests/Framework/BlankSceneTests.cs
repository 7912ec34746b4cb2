/*
 * Moves the game between scenes by way of the blank scene, then checks which level is loaded and
 * which callbacks ran. The constructor registers scenes in the table that GameTest's reader looks
 * up, and each test requests a level and steps the frame loop until the change is through. The
 * loaded level is static state, so the class belongs to the Engine collection, whose tests do not
 * run in parallel.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class BlankSceneTests : GameTest
{
    public BlankSceneTests()
    {
        SceneComponents[Constants.SCENE_BLANK] = [typeof(BlankSceneScript)];
        // Both levels stay empty but must be registered, since the reader answers null for an
        // unknown name.
        SceneComponents["scIsland"] = SceneComponents["scRace"] = [];
    }

    [Fact]
    public void TheCallbackRunsOnceBehindTheBlankScene()
    {
        List<string> told = [];
        PLXApplication.LoadLevelThroughBlank(
            "scRace",
            () =>
            {
                told.Add(PLXApplication.loadedLevelName);
                // A callback may itself request the next level. It records the level loaded when
                // it runs, hence scRace first and scIsland second.
                PLXApplication.LoadLevelThroughBlank("scIsland", () => told.Add(PLXApplication.loadedLevelName));
            }
        );
        FrameLoop.Step();
        Assert.Equal(Constants.SCENE_BLANK, PLXApplication.loadedLevelName);
        Assert.True(FrameLoop.RunUntil(() => told.Count == 2));
        PLXApplication.LoadLevelThroughBlank("scRace");
        FrameLoop.Run(1);
        Assert.Equal(["scRace", "scIsland"], told);
        Assert.Equal("scRace", PLXApplication.loadedLevelName);
    }

    [Fact]
    public void TheLaterOfTwoTargetsWins()
    {
        int calls = 0;
        PLXApplication.LoadLevelThroughBlank("scRace", () => calls++);
        FrameLoop.Step();
        PLXApplication.LoadLevelThroughBlank("scIsland", () => calls++);
        FrameLoop.Run(1);
        // A newer target replaces the older one without dropping its callback, so both calls are
        // counted.
        Assert.Equal(("scIsland", 2), (PLXApplication.loadedLevelName, calls));
    }

    [Fact]
    public void ASceneThatIsMissingLeavesTheGameWhereItIs()
    {
        Load("scIsland");
        PLXApplication.LoadLevelThroughBlank("scNowhere");
        FrameLoop.Run(1);
        Assert.Equal("scIsland", PLXApplication.loadedLevelName);
    }
}
