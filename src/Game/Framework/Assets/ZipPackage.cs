using System.IO.Compression;

namespace Pobbles.Game;

/// <summary>Unpacks untrusted zip archives, with limits on size and file count and a check of the paths.</summary>
public static class ZipPackage
{
    const int MAX_FILES = 2000;
    const int MAX_BYTES = 64 << 20;

    /// <summary>The files of a package by name, in the order of the archive.</summary>
    public static OrderedDictionary<string, byte[]> UnZipToMemory(byte[] a_Package)
    {
        using ZipArchive archive = new(new MemoryStream(a_Package));
        if (archive.Entries.Count > MAX_FILES)
        {
            throw new InvalidDataException($"A package holds at most {MAX_FILES} files.");
        }
        OrderedDictionary<string, byte[]> files = [];
        int bytesLeft = MAX_BYTES;
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            if (!files.TryAdd(entry.FullName, Read(entry, bytesLeft)))
            {
                throw new InvalidDataException($"Two files of the package are called [{entry.FullName}].");
            }
            bytesLeft -= files[entry.FullName].Length;
        }
        return files;
    }

    /// <summary>Unpacks into a folder, deleting its previous contents.</summary>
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
                throw new InvalidDataException($"The package entry [{name}] points outside the target folder.");
            }
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, bytes);
        }
    }

    /// <summary>Counts the bytes while reading, because the length in the archive's header may be false.</summary>
    static byte[] Read(ZipArchiveEntry a_Entry, int a_MaxBytes)
    {
        using Stream packed = a_Entry.Open();
        using MemoryStream file = new();
        byte[] buffer = new byte[81920];
        for (int count; (count = packed.Read(buffer)) > 0; )
        {
            if (file.Length + count > a_MaxBytes)
            {
                throw new InvalidDataException($"A package holds at most {MAX_BYTES} bytes.");
            }
            file.Write(buffer, 0, count);
        }
        return file.ToArray();
    }
}
