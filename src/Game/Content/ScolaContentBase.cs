namespace Pobbles.Game;

/// <summary>A piece of learning content and the base URL of its files. The URL always ends with "/".</summary>
public abstract class ScolaContentBase(string a_RemoteURL, string a_Id)
{
    readonly string m_RemoteURL = a_RemoteURL.EndsWith('/') ? a_RemoteURL : a_RemoteURL + "/";

    public string id { get; } = a_Id;

    public string url => m_RemoteURL;
}
