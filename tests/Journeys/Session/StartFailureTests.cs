/*
 * Checks that the game shows the reason and offers only a way out when its servers cannot be
 * started, by planting a failed task in Deployment.Servers before the start.
 */
namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class StartFailureTests : Computer
{
    [Fact]
    public void WithoutItsServersTheGameSaysWhyAndGoesNoFurther()
    {
        Deployment.Servers = Task.FromException(new IOException("The disk is full."));
        Start();
        FrameLoop.Run(5);
        Assert.Equal(Constants.SCENE_PRE_MAIN_MENU, Scenes.Current);
        Assert.True(Shows("The disk is full."));
        Press("Quit");
        Assert.True(Application.QuitRequested);
    }

    public override void Dispose()
    {
        // Deployment is static, so the failure must be taken back before later tests start the
        // game.
        Deployment.Servers = Task.CompletedTask;
        base.Dispose();
    }
}
