using System.Runtime.CompilerServices;

namespace Pobbles.Servers.Tests;

static class Startup
{
    /// <summary>Sets the clock once for all tests, because they run in parallel and share it.</summary>
    [ModuleInitializer]
    internal static void SetClock() => TestClock.Reset();
}
