namespace Pobbles.Game;

/// <summary>A learning document and the address from which its own files come, which always ends with "/".</summary>
public abstract class ScolaContentBase(string a_RemoteURL, string a_Id)
{
    readonly string m_RemoteURL = a_RemoteURL.EndsWith('/') ? a_RemoteURL : a_RemoteURL + "/";

    public string id { get; } = a_Id;

    public string url => m_RemoteURL;
}
