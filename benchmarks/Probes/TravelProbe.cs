/*
 * Times the journeys between islands and watches whether memory grows with them. Play visits every
 * era in each round, records how long each change took, and reads the working set once a round.
 * The figures are told only after the last round.
 */
using System.Collections;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>Travels round the four full islands of a child who has nearly finished the game.</summary>
sealed class TravelProbe : Probe
{
    const int ROUNDS = 5,
        FRAMES_PER_VISIT = 60;
    const string TRAVEL = "from one island to the next",
        GROWTH = "memory over 20 scene changes";

    public static string[] Names => [TRAVEL, GROWTH];

    protected override IEnumerator Play()
    {
        yield return Wait.Until(() => HelperFunctions.IsInAgeScene() && IsSceneShown);
        yield return ClosePopups();
        List<double> times = [];
        List<long> megabytes = [];
        // One more round comes first, and loads what is loaded only once.
        for (int round = 0; round <= ROUNDS; round++)
        {
            foreach (Era era in EraCurrency.Eras)
            {
                double start = MillisecondsSinceStart;
                GameManager.Instance!.LoadIntoEraScene(era);
                // The era alone is not enough: the picture must also have faded in.
                yield return Wait.Until(() => SceneEraHelper.CurrentEra == era && IsSceneShown);
                times.Add(MillisecondsSinceStart - start);
                // The meter's figures are not used; Watch only lets the island run for 60 frames
                // before the next change.
                yield return new FrameMeter().Watch(FRAMES_PER_VISIT);
            }
            // The first entry is read after the extra round, so last minus first covers five
            // rounds of four islands, which are the 20 changes in the name.
            megabytes.Add(Megabytes);
        }
        Tell(TRAVEL, $"{times.Average(), 8:0} ms with both fades; at most {times.Max():0} ms");
        Tell(GROWTH, $"{megabytes[^1] - megabytes[0], 8} MB more; after each round {string.Join(", ", megabytes)} MB");
    }
}
