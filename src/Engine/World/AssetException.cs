namespace Pobbles.Engine;

/// <summary>Something in a file of assets is wrong. The message names the file, the line and what was expected.</summary>
public sealed class AssetException(string a_File, int a_Line, string a_Message) : Exception($"{a_File}({a_Line}): {a_Message}")
{
    public string File => a_File;
    public int Line => a_Line;
}
