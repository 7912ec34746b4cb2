/*
 * Writes files through LocalStorage and reads them back, to pin down how it treats missing paths,
 * nested folders, repeated deletes and a save that fails. Both tests work on the real file system
 * below the path that GetFullPath gives, and what they expect in one step rests on the files left
 * by the step before.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class LocalStorageTests : EngineTest
{
    [Fact]
    public void FilesComeAndGoWithTheirFolders()
    {
        string folder = LocalStorage.GetFullPath("LocalStorageTests");
        string path = folder + "/deep//file.bin";
        // Nothing exists yet: reading gives an empty array or text and listing gives an empty
        // list, instead of an exception.
        Assert.Equal(
            (0, "", 0),
            (LocalStorage.ReadBytes(path).Length, LocalStorage.ReadString(path), LocalStorage.GetAllFilesAtPath(folder).Count)
        );

        LocalStorage.SaveBytes(path, [1]);
        LocalStorage.SaveString(path, "Zoë");
        LocalStorage.SaveString(folder + "/other", "");
        Assert.Equal("Zoë", LocalStorage.ReadString(path));
        // The listing covers the folder's own files only; file.bin lies one level down in "deep"
        // and is left out.
        Assert.Equal([folder + "/other"], LocalStorage.GetAllFilesAtPath(folder));

        LocalStorage.DeleteFileAtPath(path);
        // The repeated call checks that deleting what is already gone does not throw.
        LocalStorage.DeleteFileAtPath(path);
        Assert.False(LocalStorage.HasFileAtPath(path));
        LocalStorage.DeleteFolder(folder);
        LocalStorage.DeleteFolder(folder);
        Assert.False(Directory.Exists(folder));
    }

    [Fact]
    public void AWriteThatFailsLeavesTheFileAsItWas()
    {
        // The name has the maximum length, so the temporary file beside it cannot be created.
        string path = LocalStorage.GetFullPath(new string('a', 250));
        File.WriteAllText(path, "old");
        Assert.ThrowsAny<IOException>(() => LocalStorage.SaveString(path, "new"));
        Assert.Equal("old", LocalStorage.ReadString(path));
    }
}
