namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class ValueStoreTests : EngineTest
{
    [Fact]
    public void EncipheredValuesComeBack()
    {
        SecureValueStore.SetInt("age", -5);
        SecureValueStore.SetString("name", "Zoë");
        Assert.Equal((-5, 7), (SecureValueStore.GetInt("age", 7), SecureValueStore.GetInt("height", 7)));
        Assert.Equal("Zoë", SecureValueStore.GetString("name"));
        Assert.Null(SecureValueStore.GetString("nobody", null));
        Assert.Equal(24, SecureValueStore.HashString("name").Length);

        LocalValueStore.SetString(SecureValueStore.HashString("age"), SecureValueStore.Encrypt("99"));
        LocalValueStore.SetString(SecureValueStore.HashString("name"), "no cipher");
        Assert.Equal(0, SecureValueStore.GetInt("age", 7));
        Assert.Equal("", SecureValueStore.GetString("name", null));
    }

    [Theory]
    [InlineData("", 12)]
    [InlineData("ab", 12)]
    [InlineData("abc", 24)]
    public void StoredValuesHaveTheLengthOfTheirBlocks(string a_Text, int a_Length) =>
        Assert.Equal(a_Length, SecureValueStore.EncryptValueStoreValue(a_Text).Length);

    [Fact]
    public void BytesAreKeptAsText()
    {
        LocalValueStore.SetBytes("bytes", [1, 2, 3]);
        LocalValueStore.SetBytes("", [1]);
        Assert.Equal("AQID", LocalValueStore.GetString("bytes"));
        Assert.Equal([1, 2, 3], LocalValueStore.GetBytes("bytes"));
        Assert.Null(LocalValueStore.GetBytes("nothing"));
        Assert.False(LocalValueStore.HasKey(""));
    }

    [Fact]
    public void TextsForTheLearningServerAreAlwaysTheSame()
    {
        Assert.Equal(24, SimpleAES.Encrypt("").Length);
        Assert.Equal(SimpleAES.Encrypt("secret"), SimpleAES.Encrypt("secret"));
    }
}
