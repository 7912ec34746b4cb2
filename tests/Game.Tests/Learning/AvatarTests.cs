/*
 * Checks which avatar pictures are built in and when the game asks a server for others. The
 * server's faults serve as a record too: one set for a single use is gone once a request has met
 * it.
 */
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

public sealed class AvatarTests(LearningServer a_Server) : LearningTest(a_Server)
{
    [Theory]
    [InlineData("Avatar.Child.1", true)]
    [InlineData("Avatar.Child.56", true)]
    [InlineData("Avatar.Child.57", false)]
    [InlineData("Avatar.Child.0", false)]
    [InlineData("Avatar.Child.-1", false)]
    public void MostAvatarsComeWithTheGame(string a_Avatar, bool a_IsThere) =>
        Assert.Equal(a_IsThere, AvatarPictures.Find(a_Avatar) != null);

    [Fact]
    public void OnlyListedAddressesAreFetchedAndEachOnce()
    {
        string listed = Server.Address + "/listed.png",
            spy = Server.Address + "/spy.png";
        Server.Faults.Set("/system/avatar/list", new() { HttpStatus = 500, Times = 1 });
        Server.Faults.Set(
            Faults.EVERY_OPERATION,
            new() { Reply = $$"""{"avatars":[{"url":"{{listed}}","age":1,"level":1,"__v":0}]}""", Times = 1 }
        );
        Server.Faults.Set("/listed.png", new() { Reply = "no picture", Times = 1 });
        Server.Faults.Set("/spy.png", new() { Reply = "no picture", Times = 1 });

        List<Texture> shown = [];
        // The same address is asked for twice in a row, before any frame has run.
        foreach (string avatar in new[] { listed, listed, spy })
            AvatarManager.GetAvatarTexture(avatar, shown.Add);
        Assert.True(FrameLoop.RunUntil(() => shown.Count == 3));
        // The reply "no picture" is not an image, so even the listed address ends in the default
        // picture.
        Assert.All(shown, a_Picture => Assert.Same(AvatarPictures.Default, a_Picture));
        Assert.Null(Server.Faults.Next("/listed.png"));
        // This fault is still waiting, which proves that the unlisted address was never requested.
        Assert.NotNull(Server.Faults.Next("/spy.png"));
    }
}
