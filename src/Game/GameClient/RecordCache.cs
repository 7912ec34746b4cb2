namespace Pobbles.Game;

/// <summary>Records of the game server, kept in a folder of the player's: a file each, named by the record's id.</summary>
/// <param name="a_VersionOf">Tells an older record from a newer one.</param>
/// <param name="a_Read">The id is not in the file.</param>
public sealed class RecordCache<T>(
    string a_Folder,
    Func<T, string?> a_IdOf,
    Func<T, int> a_VersionOf,
    Action<EngineSerializer, T> a_Write,
    Func<EngineSerializer, string, T> a_Read
)
    where T : class
{
    const string FILE_EXTENSION = ".bytes";

    /// <summary>The ids of all that is kept.</summary>
    public IEnumerable<string> Ids =>
        LocalStorage
            .GetAllFilesAtPath(LocalStorage.GetFullPath(a_Folder))
            .Select(a_File => Uri.UnescapeDataString(Path.GetFileNameWithoutExtension(a_File)));

    public IEnumerable<T> LoadAll() => Ids.Select(Load).OfType<T>();

    public bool Has(string a_Id) => LocalStorage.HasFileAtPath(PathOf(a_Id));

    /// <summary>None when there is no such record, and when its file is damaged.</summary>
    public T? Load(string a_Id)
    {
        byte[] bytes = LocalStorage.ReadBytes(PathOf(a_Id));
        try
        {
            return bytes.Length > 0 ? a_Read(new EngineSerializer(bytes), a_Id) : null;
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The kept record [{a_Id}] cannot be read: {error.Message}");
            return null;
        }
    }

    public void Save(T a_Record)
    {
        if (a_IdOf(a_Record) is not { Length: > 0 } id)
            return;
        if (Load(id) is { } kept && a_VersionOf(kept) > a_VersionOf(a_Record))
        {
            Log.Error(
                $"You are replacing local cache with version [{a_VersionOf(kept)}] with an older version of [{a_VersionOf(a_Record)}] - {id}"
            );
        }
        EngineSerializer writer = new();
        a_Write(writer, a_Record);
        LocalStorage.SaveBytes(PathOf(id), writer.ByteArray);
    }

    public void Remove(string a_Id) => LocalStorage.DeleteFileAtPath(PathOf(a_Id));

    public void Clear() => LocalStorage.DeleteFolder(LocalStorage.GetFullPath(a_Folder));

    /// <summary>Ids come from the server, and none of them may lead out of the folder.</summary>
    internal string PathOf(string a_Id) => LocalStorage.GetFullPath(a_Folder + Uri.EscapeDataString(a_Id) + FILE_EXTENSION);
}
