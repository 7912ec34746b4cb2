/*
 * Checks the key-value stores that keep settings on the device, from plain entries up to
 * enciphered ones, an in-memory store and the cipher for the learning server. SecureValueStore
 * puts its entries into LocalValueStore under hashed keys, and the tests look at both layers, and
 * at Preferences beneath, to see what was really written. The stores are static, so a value set
 * through one class is visible through the others within a test.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class ValueStoreTests : EngineTest
{
    [Fact]
    public void EncipheredValuesComeBack()
    {
        // "height" was never set, so it yields the default 7, while "age" yields its stored -5.
        SecureValueStore.SetInt("age", -5);
        SecureValueStore.SetString("name", "Zoë");
        Assert.Equal((-5, 7), (SecureValueStore.GetInt("age", 7), SecureValueStore.GetInt("height", 7)));
        Assert.Equal("Zoë", SecureValueStore.GetString("name"));
        Assert.Null(SecureValueStore.GetString("nobody", null));
        Assert.Equal(24, SecureValueStore.HashString("name").Length);

        // Plants entries under the right hashed keys whose content cannot be read as stored
        // values. The result is then 0 or an empty string, not the caller's default, which is
        // meant for absent keys.
        LocalValueStore.SetString(SecureValueStore.HashString("age"), SecureValueStore.Encrypt("99"));
        LocalValueStore.SetString(SecureValueStore.HashString("name"), "no cipher");
        Assert.Equal(0, SecureValueStore.GetInt("age", 7));
        Assert.Equal("", SecureValueStore.GetString("name", null));
    }

    /// <summary>The expected texts were computed by another implementation of the ciphers.</summary>
    [Fact]
    public void TheNextRunReadsWhatThisOneKeptInItsExactForm()
    {
        SecureValueStore.SetString("name", "Zoë");
        // The float comes back as .3333333f, seven digits, which is a neighbour of 1 / 3f and not
        // the same number.
        SecureValueStore.SetFloat("share", 1 / 3f);
        SecureValueStore.SetInt("age", -5);
        LocalValueStore.Save();
        string kept = Folders.UserData;
        // Entries belong to the user data folder: under another one the key is not found, so the
        // folder must be put back before the texts are read.
        Folders.UserData = kept + "/another device";
        Assert.False(SecureValueStore.HasKey("name"));
        Folders.UserData = kept;

        Assert.Equal("0AelhF663Qzacls9xBy9BA==", Preferences.Text("sGiTHMRQRCtj9bPSdupClw=="));
        Assert.Equal("RDabD9ybH0qmtIwGsLJrhA==", Preferences.Text("heR6wHrJ1kFhaKl+M/qWmg=="));
        Assert.Equal("NJ9kWOfitcM=", Preferences.Text("fWN9J1Zo7W1Bqbl+atOlVg=="));
        Assert.Equal(("Zoë", .3333333f), (SecureValueStore.GetString("name"), SecureValueStore.GetFloat("share")));
    }

    /// <summary>
    /// Base64 turns 8 bytes into 12 characters and 16 bytes into 24, so the third letter is what
    /// opens a second block.
    /// </summary>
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
        // An empty key is ignored without an exception and leaves no entry.
        LocalValueStore.SetBytes("", [1]);
        Assert.Equal("AQID", LocalValueStore.GetString("bytes"));
        Assert.Equal([1, 2, 3], LocalValueStore.GetBytes("bytes"));
        Assert.Null(LocalValueStore.GetBytes("nothing"));
        Assert.False(LocalValueStore.HasKey(""));
    }

    [Fact]
    public void ASnapshotOfTheMemoryRestoresEachKindOfValue()
    {
        InMemoryValueStore store = new();
        store.SetInt("a", 5);
        EngineSerializer snapshot = new();
        // Pins the byte layout. Integers are little-endian: after the first four bytes come one
        // entry, a key of length 1, the letter a (61) and the value 5.
        store.SerializeValueStore(snapshot);
        Assert.Equal(
            "02000000" + "01000000" + "0100000061" + "05000000" + "000000000000000000000000",
            Convert.ToHexString(snapshot.ByteArray)
        );

        store.SetFloat("a", .5f);
        store.SetBytes("b", [1, 2]);
        snapshot = new EngineSerializer();
        store.SerializeValueStore(snapshot);
        store.DeleteKey("a");
        Assert.False(store.HasKey("a"));
        store.DeserializeValueStore(new EngineSerializer(snapshot.ByteArray));
        // Kinds are kept apart, so one key can hold the integer 5 and the float .5 together, and
        // has no text.
        Assert.Equal((5, .5f, ""), (store.GetInt("a"), store.GetFloat("a"), store.GetString("a")));
        Assert.Equal([1, 2], store.GetBytes("b"));
        // A snapshot that lacks its last byte is refused, and "a" still reads 5 afterwards. An
        // empty serializer, in contrast, empties the store.
        Assert.Throws<InvalidDataException>(() => store.DeserializeValueStore(new EngineSerializer(snapshot.ByteArray[..^1])));
        Assert.Equal(5, store.GetInt("a"));
        store.DeserializeValueStore(new EngineSerializer());
        Assert.False(store.HasKey("a"));
    }

    [Fact]
    public void ValuesThatWereLeftReadableAreEnciphered()
    {
        Preferences.Set("name", "Zoë");
        Assert.Equal("Zoë", CombinedValueStore.GetString("name"));
        Assert.False(SecureValueStore.HasKey("name"));
        CombinedValueStore.SynchroniseString("name");
        Assert.Equal("Zoë", SecureValueStore.GetString("name"));
        CombinedValueStore.SetString("name", "Ada");
        // Writing goes to the enciphered store, which wins when reading; the readable "Zoë" stays
        // behind until DeleteKey removes both.
        Assert.Equal(("Ada", "Zoë"), (CombinedValueStore.GetString("name"), Preferences.Text("name")));
        CombinedValueStore.DeleteKey("name");
        Assert.False(CombinedValueStore.HasKey("name"));
    }

    [Fact]
    public void SeveralChangesAreSavedTogether()
    {
        int saves = 0;
        void Count() => saves++;
        LocalValueStore.OnLocalValueStoreSaved += Count;
        LocalValueStore.EnableAutoSave();
        LocalValueStore.SetInt("a", 1);
        // The second change does not postpone the save: 3 + 1 is too early, and 1.2 more makes 5.2
        // since the first change but just 2.2 since the second.
        FrameLoop.Run(3);
        LocalValueStore.SetInt("a", 2);
        FrameLoop.Run(1);
        Assert.Equal(0, saves);
        FrameLoop.Run(1.2f);
        Assert.Equal(1, saves);
        LocalValueStore.DisableAutoSave();
        LocalValueStore.SetInt("a", 3);
        FrameLoop.Run(6);
        // The event is static and would otherwise keep calling this handler after the test.
        LocalValueStore.OnLocalValueStoreSaved -= Count;
        Assert.Equal(1, saves);
    }

    [Fact]
    public void TextsForTheLearningServerAreAlwaysTheSame()
    {
        Assert.Equal(24, SimpleAES.Encrypt("").Length);
        Assert.Equal("+mIhaJJ2UMtCtXCPtMDRQf==", SimpleAES.Encrypt("secret"));
    }
}
