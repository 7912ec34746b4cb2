namespace Pobbles.Engine;

/// <summary>
/// An error in an asset file. The message gives the file, the line and what was expected; no stack trace is logged.
/// </summary>
public sealed class AssetException(string a_Message) : Exception(a_Message)
{
    public AssetException(string a_File, int a_Line, string a_Message)
        : this($"{a_File}({a_Line}): {a_Message}") { }
}
