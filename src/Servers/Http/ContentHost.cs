using System.Reflection;
using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// The configuration of the game, its design tables, bundles of assets, the pages for parents, and the tracking endpoint.
/// There is no maintenance notice: any answer to it stops the start of the game.
/// </summary>
static class ContentHost
{
    const string TABLES = "/vaskel/database/live/";

    const string BUNDLES = "/vaskel/bundles/";

    /// <param name="a_Bundles">Whatever lies in this folder is offered to the game.</param>
    public static void Map(IEndpointRouteBuilder a_Routes, string a_Bundles)
    {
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
        a_Routes.MapGet(TABLES + "{file}", a_Context => a_Context.Send("text/plain", Table(a_Context.Part("file"))));
        a_Routes.MapGet(
            BUNDLES + "AssetBundleManifest.json",
            a_Context => a_Context.Response.WriteAsJsonAsync(BundleManifest(a_Bundles))
        );
        a_Routes.MapGet(
            BUNDLES + "{file}",
            a_Context => a_Context.Send("application/zip", Bundle(a_Bundles, a_Context.Part("file")))
        );
        a_Routes.MapGet(
            "/tornop/app_parentads/page_{number:int}.png",
            a_Context => a_Context.Send("image/png", ParentPages.Draw(int.Parse(a_Context.Part("number"))))
        );
        a_Routes.MapPost("/api/v1/event/in", a_Context => a_Context.Response.WriteAsync("1"));
    }

    /// <summary>The digest of each bundle, by which the game knows whether it has it already and whether it came whole.</summary>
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

    static byte[]? Table(string a_File)
    {
        using Stream? table = Assembly.GetExecutingAssembly().GetManifestResourceStream("Databases/" + a_File);
        if (table == null)
            return null;
        byte[] content = new byte[table.Length];
        table.ReadExactly(content);
        return content;
    }
}
