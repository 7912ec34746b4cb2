using System.Text.Json.Nodes;

namespace Pobbles.Servers.Tests;

/// <summary>Speaks to a server of its own as the game does, in a folder that can be kept for a second server.</summary>
sealed class LearningClient : IDisposable
{
    readonly bool m_KeepFolder;
    readonly HttpClient m_Http = new();

    public LearningClient(string? a_Folder = null, bool a_KeepFolder = false)
    {
        m_KeepFolder = a_KeepFolder;
        Folder = a_Folder ?? Directory.CreateTempSubdirectory("learning").FullName;
        Server = new(Folder);
    }

    public string Folder { get; }

    public HttpServer Server { get; }

    public JsonNode Act(string a_Action, params (string, string)[] a_Fields) =>
        Post("/VANE/webservices/secured/rest/TutorixREST.ashx?action=" + a_Action, a_Fields);

    public JsonNode Rest(string a_Path, params (string, string)[] a_Fields) => Post("/api/v1" + a_Path, a_Fields);

    public HttpResponseMessage Get(string a_Path) => m_Http.GetAsync(Server.Address + a_Path).Result;

    public string Register(string a_Name, string a_Password = "cipher", int a_Type = 2) =>
        Act("registration", ("user_name", a_Name), ("password", a_Password), ("user_type", $"{a_Type}"))["results"]!["user_id"]!.ToString();

    JsonNode Post(string a_Path, (string Name, string Value)[] a_Fields)
    {
        using var form = new FormUrlEncodedContent(a_Fields.Select(a_Field => KeyValuePair.Create(a_Field.Name, a_Field.Value)));
        using var reply = m_Http.PostAsync(Server.Address + a_Path, form).Result;
        return JsonNode.Parse(reply.Content.ReadAsStringAsync().Result)!;
    }

    public void Dispose()
    {
        m_Http.Dispose();
        Server.Dispose();
        if (!m_KeepFolder)
            Directory.Delete(Folder, recursive: true);
    }
}
