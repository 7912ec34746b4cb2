namespace Pobbles.Engine;

/// <summary>Files that are there whole or not at all: written temporary, then moved over.</summary>
public static class AtomicFile
{
    public static void Write(string a_Path, string a_Text) => Write(a_Path, System.Text.Encoding.UTF8.GetBytes(a_Text));

    /// <summary>Replaces the file. When that fails, what was there before is untouched.</summary>
    public static void Write(string a_Path, ReadOnlySpan<byte> a_Bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(a_Path))!);
        string temporary = $"{a_Path}.{Guid.NewGuid():N}.part";
        try
        {
            using (FileStream file = new(temporary, FileMode.CreateNew, FileAccess.Write))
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
