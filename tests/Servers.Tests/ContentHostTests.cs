/*
 * Requests fixed paths from a freshly started server and checks the status and the first
 * characters of each reply, for files that exist, files that do not and a path that tries to climb
 * out of its folder.
 */
namespace Pobbles.Servers.Tests;

public class ContentHostTests
{
    [Theory]
    [InlineData("/tornop/maintenance/maintenance.json", 404, "")]
    [InlineData("/vaskel/database/live/config.json", 200, "{\"dynastyAge\"")]
    [InlineData("/vaskel/database/live/CurrencyExchange.json", 200, "{")]
    [InlineData("/vaskel/database/live/..%2F..%2Flearning.db", 404, "")]
    [InlineData("/tornop/app_parentads/page_3.png", 200, "\uFFFDPNG")]
    [InlineData("/tornop/app_parentads/page_4.png", 404, "")]
    [InlineData("/lessons/L-3.4.2-1/lesson.xml", 200, "<lesson>")]
    [InlineData("/lessons/L-3.4.2-1/2 answer.png", 200, "\uFFFDPNG")]
    [InlineData("/lessons/L-9.9.9-1/lesson.xml", 404, "")]
    [InlineData("/quizzes/J-3.4.2-1.zip", 200, "PK")]
    [InlineData("/quizzes/J-nonsense-1.zip", 404, "")]
    public async Task ServesItsFiles(string a_Path, int a_Status, string a_Start)
    {
        using LearningClient client = new();
        using HttpResponseMessage reply = client.Get(a_Path);
        Assert.Equal(a_Status, (int)reply.StatusCode);
        // The body is decoded as text. The first byte of a PNG, 0x89, is not valid UTF-8, so it
        // arrives as U+FFFD.
        Assert.StartsWith(a_Start, await reply.Content.ReadAsStringAsync(), StringComparison.Ordinal);
    }
}
