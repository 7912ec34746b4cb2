namespace Pobbles.Game;

public enum ScolaServerEnvironment
{
    DEV,
    LIVE,
}

/// <summary>The addresses of the learning server's three services.</summary>
public sealed record ScolaServerURLs(string lmsUrl, string aleUrl, string lrsUrl)
{
    /// <param name="a_ActionHost">Scheme and host of the older service, whose operations are named in the query.</param>
    /// <param name="a_RestHost">Scheme and host of the REST service and the learning record store.</param>
    public static ScolaServerURLs OnHosts(string a_ActionHost, string a_RestHost)
    {
        string rest = a_RestHost + "/api/v1";
        return new($"{a_ActionHost}/VANE/webservices/secured/rest/TutorixREST.ashx", rest, $"{rest}/learninglocker/statements");
    }
}
