namespace Pobbles.Engine;

/// <summary>Writes files atomically, by writing a temporary file and renaming it.</summary>
public static class AtomicFile
{
    internal const UnixFileMode OWNER_ONLY = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static void Write(string a_Path, string a_Text) => Write(a_Path, System.Text.Encoding.UTF8.GetBytes(a_Text));

    /// <summary>Creates or replaces the file, which only its owner can read. On failure, the old content is unchanged.</summary>
    public static void Write(string a_Path, ReadOnlySpan<byte> a_Bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(a_Path))!);
        string temporary = $"{a_Path}.{Guid.NewGuid():N}.part";
        FileStreamOptions options = new() { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OWNER_ONLY;
        try
        {
            using (FileStream file = new(temporary, options))
            {
                file.Write(a_Bytes);
                file.Flush(true);
            }
            File.Move(temporary, a_Path, true);
        }
        finally
        {
            File.Delete(temporary);
        }
    }
}
