using System.Net;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// Serves the game's configuration, design tables, asset bundles, the pages for parents and the tracking endpoint. The
/// maintenance notice is deliberately not served: any successful reply to it stops the game from starting.
/// </summary>
static class ContentHost
{
    const string TABLES = "/vaskel/database/live/";

    const string BUNDLES = "/vaskel/bundles/";

    /// <param name="a_Folder">The servers' data folder. Every file in its "AssetBundles" is served as an asset bundle.</param>
    public static void Map(IEndpointRouteBuilder a_Routes, string a_Folder)
    {
        string bundles = Path.Combine(a_Folder, "AssetBundles");
        a_Routes.MapGet(
            TABLES + "config.json",
            a_Context =>
                a_Context.Response.WriteAsJsonAsync(
                    new
                    {
                        dynastyAge = new { enabled = true, releaseDate = "" },
                        renaissanceAge = new { enabled = true, releaseDate = "" },
                    }
                )
        );
        a_Routes.MapGet(TABLES + "{file}", a_Context => a_Context.Send("text/plain", Table(a_Context.RouteValue("file"))));
        a_Routes.MapGet(
            BUNDLES + "AssetBundleManifest.json",
            a_Context => a_Context.Response.WriteAsJsonAsync(BundleManifest(bundles))
        );
        a_Routes.MapGet(
            BUNDLES + "{file}",
            a_Context => a_Context.Send("application/zip", Bundle(bundles, a_Context.RouteValue("file")))
        );
        a_Routes.MapGet(
            "/tornop/app_parentads/page_{number:int}.png",
            a_Context => a_Context.Send("image/png", ParentPages.Draw(int.Parse(a_Context.RouteValue("number"))))
        );
        a_Routes.MapGet("/tornop/parents.html", a_Context => a_Context.Send("text/html", PrivacyAndTerms(a_Folder)));
        a_Routes.MapPost("/api/v1/event/in", a_Context => a_Context.Response.WriteAsync("1"));
    }

    /// <summary>The SHA-256 of each bundle, which the game uses to check its cache and to verify downloads.</summary>
    static Dictionary<string, string> BundleManifest(string a_Folder) =>
        !Directory.Exists(a_Folder)
            ? []
            : Directory
                .EnumerateFiles(a_Folder)
                .ToDictionary(
                    a_File => Path.GetFileName(a_File),
                    a_File => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(a_File)))
                );

    static byte[]? Bundle(string a_Folder, string a_Name)
    {
        string file = Path.Combine(a_Folder, Path.GetFileName(a_Name));
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    static byte[]? Table(string a_File) => Resource("Databases/" + a_File);

    /// <summary>The page for parents, which names the folder that holds their family's data.</summary>
    static byte[] PrivacyAndTerms(string a_Folder) =>
        Encoding.UTF8.GetBytes(
            Encoding
                .UTF8.GetString(Resource("Parents.html")!)
                .Replace("{folder}", WebUtility.HtmlEncode(Path.GetFullPath(a_Folder)))
        );

    static byte[]? Resource(string a_Name)
    {
        using Stream? resource = Assembly.GetExecutingAssembly().GetManifestResourceStream(a_Name);
        if (resource == null)
            return null;
        byte[] content = new byte[resource.Length];
        resource.ReadExactly(content);
        return content;
    }
}
