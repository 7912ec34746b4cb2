namespace Pobbles.Game;

/// <summary>A disk cache of game-server records, with one file per record, named by its ID.</summary>
/// <param name="a_VersionOf">Returns a record's version. Higher is newer.</param>
/// <param name="a_Read">Reads a record. It is given the ID, which the file need not contain.</param>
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

    public IEnumerable<string> Ids =>
        LocalStorage
            .GetAllFilesAtPath(LocalStorage.GetFullPath(a_Folder))
            .Select(a_File => Uri.UnescapeDataString(Path.GetFileNameWithoutExtension(a_File)));

    public IEnumerable<T> LoadAll() => Ids.Select(Load).OfType<T>();

    public bool Has(string a_Id) => LocalStorage.HasFileAtPath(PathOf(a_Id));

    /// <summary>Returns null if the record is not cached or its file is corrupt.</summary>
    public T? Load(string a_Id)
    {
        byte[] bytes = LocalStorage.ReadBytes(PathOf(a_Id));
        try
        {
            return bytes.Length > 0 ? a_Read(new EngineSerializer(bytes), a_Id) : null;
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"The cached record [{a_Id}] cannot be read: {error.Message}");
            return null;
        }
    }

    public void Save(T a_Record)
    {
        if (a_IdOf(a_Record) is not { Length: > 0 } id)
            return;
        if (Load(id) is { } cached && a_VersionOf(cached) > a_VersionOf(a_Record))
        {
            Log.Error(
                $"You are replacing local cache with version [{a_VersionOf(cached)}] with an older version of [{a_VersionOf(a_Record)}] - {id}"
            );
        }
        EngineSerializer writer = new();
        a_Write(writer, a_Record);
        LocalStorage.SaveBytes(PathOf(id), writer.ByteArray);
    }

    public void Remove(string a_Id) => LocalStorage.DeleteFileAtPath(PathOf(a_Id));

    public void Clear() => LocalStorage.DeleteFolder(LocalStorage.GetFullPath(a_Folder));

    /// <summary>Escapes the ID, which comes from the server, so that the path cannot leave the folder.</summary>
    internal string PathOf(string a_Id) => LocalStorage.GetFullPath(a_Folder + Uri.EscapeDataString(a_Id) + FILE_EXTENSION);
}
