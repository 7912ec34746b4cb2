/*
 * Times a local HttpServer: how long it takes to start, and how long two paths take to arrive over
 * HTTP. A measurement runs only when its delegate is called, and each one gets a new temporary
 * folder and servers of its own.
 */
using Pobbles.Servers;

namespace Pobbles.Benchmarks;

/// <summary>Measures the wait before a quiz and the start-up time of the local learning server.</summary>
static class School
{
    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("School: start of the learning server", () => $"{Start(), 8:0.0} ms"),
            ("School: a quiz with pictures, from the tables", () => Fetch("/quizzes/J-2.3.1-1.zip")),
            ("School: a page of a lesson", () => Fetch("/lessons/L-2.3.1-1/2.png")),
        ];

    static double Start()
    {
        string folder = Directory.CreateTempSubdirectory("school").FullName;
        // The time includes disposal, since each run has to give up its server before the next run
        // creates one on the same folder.
        double milliseconds = Timing.Fastest(5, () => new HttpServer(folder).Dispose());
        Directory.Delete(folder, true);
        return milliseconds;
    }

    static string Fetch(string a_Path)
    {
        string folder = Directory.CreateTempSubdirectory("school").FullName;
        using HttpServer server = new(folder);
        using HttpClient http = new();
        int bytes = 0;
        // Result blocks until the whole body has arrived. The ten runs share one server and one
        // client, so the fastest need not include the cost of a first request.
        double milliseconds = Timing.Fastest(10, () => bytes = http.GetByteArrayAsync(server.Address + a_Path).Result.Length);
        return $"{milliseconds, 8:0.0} ms, {bytes / 1024} KB";
    }
}
