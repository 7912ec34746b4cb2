/*
 * Checks that deployment settings are read from JSON into the static Deployment properties, and
 * that bad text is refused with a message naming the cause.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class DeploymentTests
{
    [Fact]
    public void AFileNamesOtherServers()
    {
        (string host, int port, byte[] key) = (Deployment.GameServer, Deployment.GameServerPort, Deployment.GameServerKey);
        Deployment.Read("""{"GameServer":"play.example.org","GameServerPort":4711,"GameServerKey":"AQID"}""");
        (string Host, int Port, byte[] Key) read = (Deployment.GameServer, Deployment.GameServerPort, Deployment.GameServerKey);
        // The old values go back before the first assertion, so a failed check cannot leave later
        // tests with the example server.
        Deployment.GameServer = host;
        Deployment.GameServerPort = port;
        Deployment.GameServerKey = key;
        Assert.Equal(("play.example.org", 4711), (read.Host, read.Port));
        // AQID is Base-64 for the bytes 1, 2 and 3.
        Assert.Equal([1, 2, 3], read.Key);
    }

    /// <summary>
    /// The misspelt key is deliberate: an unknown name must be reported, not ignored.
    /// </summary>
    [Theory]
    [InlineData("GameServer = play.example.org", "no JSON object")]
    [InlineData("""{"GameSever":"play.example.org"}""", "'GameSever'")]
    [InlineData("""{"GameServerKey":"?"}""", "Base-64")]
    public void WhatIsWrongInItIsNamed(string a_Text, string a_Reason) =>
        Assert.Contains(a_Reason, Assert.Throws<FormatException>(() => Deployment.Read(a_Text)).Message);
}
