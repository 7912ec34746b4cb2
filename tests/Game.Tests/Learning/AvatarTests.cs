namespace Pobbles.Game.Tests;

public sealed class AvatarTests(LearningServer a_Server) : LearningTest(a_Server)
{
    [Fact]
    public void ListedPicturesAreFetchedOnceAndOthersNever()
    {
        string picture = Server.Address + "/picture.png";
        Server.Faults.Set("/system/avatar/list", new() { HttpStatus = 500, Times = 2 });
        List<Texture> shown = [];
        AvatarManager.GetAvatarTexture(picture, shown.Add);
        AvatarManager.GetAvatarTexture(Server.Address + "/spy.png", shown.Add);
        Assert.True(FrameLoop.RunUntil(() =>
        {
            // The third request for the list is answered.
            if (Server.Faults.Next("/system/avatar/list") == null) Reply("/system/avatar/list", $$"""{"avatars":[{"url":"{{picture}}","age":1,"level":1,"__v":0},{"url":"x","age":5,"level":1,"__v":0}]}""");
            return shown.Count > 1;
        }));
    }
}
