using System.Reflection;
using Pobbles.Benchmarks;

/// <summary>The runtime calls this in the game's process, before its entry point. The name and the missing namespace are required.</summary>
static class StartupHook
{
    public static void Initialize()
    {
        // Publishing renames this assembly.
        AppDomain.CurrentDomain.AssemblyResolve += (_, a_Missing) =>
            a_Missing.Name.StartsWith("Pobbles.Desktop,") ? Assembly.GetEntryAssembly() : null;
        Probe.Install();
    }
}
