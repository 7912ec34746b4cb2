namespace Pobbles.Game;

/// <summary>
/// Reads and writes whole files. All methods take full paths; <see cref="GetFullPath"/> builds one in the user data folder.
/// </summary>
public static class LocalStorage
{
    public static string GetFullPath(string a_Name) => Folders.UserData + "/" + a_Name;

    /// <summary>Replaces the file atomically, creating missing folders.</summary>
    public static void SaveBytes(string a_Path, byte[] a_Bytes)
    {
        CreateFolder(a_Path);
        AtomicFile.Write(a_Path, a_Bytes);
    }

    public static void SaveString(string a_Path, string a_Text)
    {
        CreateFolder(a_Path);
        AtomicFile.Write(a_Path, a_Text);
    }

    /// <summary>Empty when there is no file.</summary>
    public static byte[] ReadBytes(string a_Path) => HasFileAtPath(a_Path) ? File.ReadAllBytes(a_Path) : [];

    /// <summary>Empty when there is no file.</summary>
    public static string ReadString(string a_Path) => HasFileAtPath(a_Path) ? File.ReadAllText(a_Path) : "";

    public static bool HasFileAtPath(string a_Path) => File.Exists(a_Path);

    /// <summary>Not recursive. Empty if the folder does not exist.</summary>
    public static List<string> GetAllFilesAtPath(string a_Folder) =>
        Directory.Exists(a_Folder) ? [.. Directory.EnumerateFiles(a_Folder).Select(a_File => a_File.Replace('\\', '/'))] : [];

    public static void DeleteFileAtPath(string a_Path)
    {
        if (HasFileAtPath(a_Path))
            File.Delete(a_Path);
    }

    public static void DeleteFolder(string a_Folder)
    {
        if (Directory.Exists(a_Folder))
            Directory.Delete(a_Folder, true);
    }

    /// <summary>Creates the parent folder of a file path.</summary>
    public static void CreateFolder(string a_Path)
    {
        string? folder = Path.GetDirectoryName(a_Path);
        try
        {
            Directory.CreateDirectory(folder!);
        }
        catch (Exception error)
        {
            Log.Error($"Exception caught creating directory [{folder}] - Exception is: {error}");
        }
    }
}
