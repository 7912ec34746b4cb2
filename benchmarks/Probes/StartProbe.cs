/*
 * Prints the whole milliseconds since the process's start as soon as the base class runs Play.
 */
using System.Collections;

namespace Pobbles.Benchmarks;

/// <summary>Quits after the first picture.</summary>
sealed class StartProbe : Probe
{
    public const string FIRST_PICTURE = "first picture";

    protected override IEnumerator Play()
    {
        Tell(FIRST_PICTURE, $"{MillisecondsSinceStart:0}");
        yield break;
    }
}
