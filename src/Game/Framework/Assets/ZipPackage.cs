using System.IO.Compression;

namespace Pobbles.Game;

/// <summary>Reads archives that come from elsewhere: neither their size nor the names in them are to be trusted.</summary>
public static class ZipPackage
{
    const int MOST_FILES = 2000;
    const int MOST_BYTES = 64 << 20;

    /// <summary>The files of a package by name, in the order of the archive.</summary>
    public static OrderedDictionary<string, byte[]> UnZipToMemory(byte[] a_Package)
    {
        using ZipArchive archive = new(new MemoryStream(a_Package));
        if (archive.Entries.Count > MOST_FILES)
        {
            throw new InvalidDataException($"A package holds at most {MOST_FILES} files.");
        }
        OrderedDictionary<string, byte[]> files = [];
        int room = MOST_BYTES;
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            if (!files.TryAdd(entry.FullName, Read(entry, room)))
            {
                throw new InvalidDataException($"Two files of the package are called [{entry.FullName}].");
            }
            room -= files[entry.FullName].Length;
        }
        return files;
    }

    /// <summary>Puts the files of a package into a folder of their own, in place of what was there.</summary>
    public static void UnZipToFolder(byte[] a_Package, string a_Folder)
    {
        OrderedDictionary<string, byte[]> files = UnZipToMemory(a_Package);
        string folder = Path.GetFullPath(a_Folder) + Path.DirectorySeparatorChar;
        LocalStorage.DeleteFolder(folder);
        Directory.CreateDirectory(folder);
        foreach ((string name, byte[] bytes) in files.Where(a_File => !a_File.Key.EndsWith('/')))
        {
            string path = Path.GetFullPath(Path.Combine(folder, name));
            if (!path.StartsWith(folder, StringComparison.Ordinal))
            {
                throw new InvalidDataException($"The package wants to write outside its folder: [{name}].");
            }
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, bytes);
        }
    }

    /// <summary>The length that an archive states is not to be trusted.</summary>
    static byte[] Read(ZipArchiveEntry a_Entry, int a_Room)
    {
        using Stream packed = a_Entry.Open();
        using MemoryStream file = new();
        byte[] buffer = new byte[81920];
        for (int count; (count = packed.Read(buffer)) > 0; )
        {
            if (file.Length + count > a_Room)
            {
                throw new InvalidDataException($"A package holds at most {MOST_BYTES} bytes.");
            }
            file.Write(buffer, 0, count);
        }
        return file.ToArray();
    }
}
