/*
 * Keeps the binary files of content items in the Files table and serves them over HTTP. Store
 * writes them and raises the item's version, Address builds the link that is handed to the game,
 * and the route from Map answers that link by reading the same row.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>Stores and serves the files of content items, which hold the island saves.</summary>
static class GameContentFiles
{
    public const string CONTENT = "content";
    const string PATH = "/gamecontent";

    public static void Map(IEndpointRouteBuilder a_Routes, GameDatabase a_Database) =>
        a_Routes.MapGet(
            PATH + "/{item}/{file}",
            a_Context =>
            {
                object file = new { Item = a_Context.RouteValue("item"), File = a_Context.RouteValue("file") };
                return a_Context.Send(
                    "application/octet-stream",
                    a_Database.Run(() =>
                        a_Database.One<byte[]>("select Content from Files where ItemId = @Item and Name = @File", file)
                    )
                );
            }
        );

    public static string Address(string a_Host, string a_Item, string a_File) => $"{a_Host}{PATH}/{a_Item}/{a_File}";

    /// <summary>Replaces the given files, skipping those with null content, and increments the item's version.</summary>
    public static void Store(GameDatabase a_Database, string a_Item, params ReadOnlySpan<(string Name, byte[]? Content)> a_Files)
    {
        // Opens no transaction itself, so the files and the version change together only inside a
        // surrounding Database.Run. A null content leaves the file stored earlier under that name
        // as it was.
        foreach ((string name, byte[]? content) in a_Files)
        {
            if (content != null)
            {
                a_Database.Execute(
                    "insert or replace into Files values (@a_Item, @name, @content)",
                    new
                    {
                        a_Item,
                        name,
                        content,
                    }
                );
            }
        }
        // The version rises once per call, however many files were given. Leaving zero is also
        // what makes MessageOf include a content address.
        a_Database.Execute(
            "update Items set BinaryVersion = BinaryVersion + 1, Updated = @Now where Id = @a_Item",
            new { a_Item, Now = GameOperations.Text(ServerClock.UtcNow) }
        );
    }
}
