using System.IO.Compression;

namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    const int MOST_FILES = 2000;
    const int MOST_BYTES = 64 << 20;

    /// <summary>The files of a package by name, in the order of the archive.</summary>
    public static OrderedDictionary<string, byte[]> UnZipToMemory(byte[] a_Package)
    {
        using ZipArchive archive = new(new MemoryStream(a_Package));
        if (archive.Entries.Count > MOST_FILES)
            throw new InvalidDataException($"A package holds at most {MOST_FILES} files.");
        OrderedDictionary<string, byte[]> files = [];
        var room = MOST_BYTES;
        foreach (var entry in archive.Entries)
        {
            if (!files.TryAdd(entry.FullName, Read(entry, room)))
                throw new InvalidDataException($"Two files of the package are called [{entry.FullName}].");
            room -= files[entry.FullName].Length;
        }
        return files;
    }

    /// <summary>The length that an archive states is not to be trusted.</summary>
    static byte[] Read(ZipArchiveEntry a_Entry, int a_Room)
    {
        using var packed = a_Entry.Open();
        using MemoryStream file = new();
        var buffer = new byte[81920];
        for (int count; (count = packed.Read(buffer)) > 0;)
        {
            if (file.Length + count > a_Room)
                throw new InvalidDataException($"A package holds at most {MOST_BYTES} bytes.");
            file.Write(buffer, 0, count);
        }
        return file.ToArray();
    }

    static OrderedDictionary<string, byte[]> WithoutSharedFolder(OrderedDictionary<string, byte[]> a_Files)
    {
        var first = a_Files.Count == 0 ? "" : a_Files.GetAt(0).Key;
        var end = first.IndexOf('/') is >= 0 and var slash ? slash : first.IndexOf('\\');
        var folder = first[..(end + 1)];
        if (folder == "" || !a_Files.Keys.All(a_Name => a_Name.StartsWith(folder)))
            return a_Files;
        Log.Info($"All files in this quiz start with [{folder}]! Going to strip out this path from all files");
        OrderedDictionary<string, byte[]> files = [];
        foreach (var (name, bytes) in a_Files)
            files[name[folder.Length..]] = bytes;
        return files;
    }
}
