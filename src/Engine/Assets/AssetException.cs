namespace Pobbles.Engine;

/// <summary>Something in a file of assets is wrong. The message names the file, the line and what was expected: its author needs no more.</summary>
public sealed class AssetException(string a_Message) : Exception(a_Message)
{
    public AssetException(string a_File, int a_Line, string a_Message)
        : this($"{a_File}({a_Line}): {a_Message}") { }
}
