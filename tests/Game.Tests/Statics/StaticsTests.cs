/*
 * Runs StaticsProbe inside a second copy of the game's assemblies, so the probe starts from
 * untouched statics and its changes do not reach other tests. The probe is called by reflection,
 * because its type in the copy differs from the one compiled in here.
 */
using System.Reflection;
using System.Runtime.Loader;

namespace Pobbles.Game.Tests;

public sealed class StaticsTests
{
    /// <summary>Loads a second copy of our assemblies, whose statics are those of a new process.</summary>
    sealed class NewProcess : AssemblyLoadContext
    {
        /// <summary>
        /// Null hands the name to the default context, so the framework is shared and the returned
        /// string[] can be cast.
        /// </summary>
        protected override Assembly? Load(AssemblyName a_Name) =>
            a_Name.Name!.StartsWith("Pobbles.") ? LoadFromAssemblyPath($"{AppContext.BaseDirectory}{a_Name.Name}.dll") : null;
    }

    [Fact]
    public void EveryStaticOfTheGameIsReset()
    {
        Assembly copy = new NewProcess().LoadFromAssemblyName(typeof(StaticsProbe).Assembly.GetName());
        MethodInfo find = copy.GetType(typeof(StaticsProbe).FullName!)!.GetMethod(nameof(StaticsProbe.FindForgotten))!;
        string[] forgotten = (string[])find.Invoke(null, null)!;

        // Nothing resets Forgetful, so both names must be reported; otherwise an empty list would
        // prove nothing.
        Assert.Contains($"{nameof(StaticsProbe.Forgetful)}.{nameof(StaticsProbe.Forgetful.Count)}", forgotten);
        Assert.Contains($"{nameof(StaticsProbe.Forgetful)}.{nameof(StaticsProbe.Forgetful.Names)}", forgotten);
        string[] inGame = [.. forgotten.Where(a_Name => !a_Name.StartsWith(nameof(StaticsProbe.Forgetful)))];
        Assert.True(
            inGame.Length == 0,
            $"Reset these with Statics.OnReset in the static constructor, or mark them [ProcessWide]:\n{string.Join('\n', inGame)}"
        );
    }
}
