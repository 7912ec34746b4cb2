/*
 * Supplies the constants that steer each era's script, chosen by Story.Of. Island reads them to
 * begin the story, to decide when the quiz is due and to see whether the era is finished. Tomes
 * are bare names to which Island adds the era, while Craft, QuizWhen, QuizEvent and Finale are
 * full event names that must match recorded ones exactly.
 */
namespace Pobbles.Economy;

/// <summary>
/// The parts of an era's story that affect the economy: the first tomes, the building that unlocks
/// voyages, the event that starts the guide's quiz, the tome that it awards, and the wonder.
/// </summary>
public sealed record Story(
    string FirstTome,
    int FirstCoins,
    int Friends,
    string Craft,
    string QuizWhen,
    int QuizCount,
    string? QuizEvent,
    string WonderTome,
    string Finale
)
{
    /// <summary>
    /// Names the event of a building's first construction or level as Island records it, for
    /// example EventID.StoneAge.BuildingConstructed.Stonehenge.1.
    /// </summary>
    static string Built(Era a_Era, string a_Building) => $"EventID.{a_Era}.BuildingConstructed.{a_Building}.1";

    /// <summary>
    /// Builds a new record at each call. The last branch serves the Renaissance and would also take
    /// any era not named above it; its null QuizEvent means that passing the quiz records no event.
    /// </summary>
    public static Story Of(Era a_Era) =>
        a_Era switch
        {
            Era.StoneAge => new(
                "StrawHut",
                0,
                2,
                Built(a_Era, "VillageEldersHut"),
                Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV,
                1,
                Constants.EVENT_STR_COMPLETED_PROFESSOR_ZUV_QUIZ,
                "Stonehenge",
                Built(a_Era, "Stonehenge")
            ),
            Era.BronzeAge => new(
                "Library",
                0,
                3,
                Built(a_Era, "Shipyard"),
                Constants.EVENT_STR_UNLOCKED_SPHYNX,
                1,
                Constants.EVENT_STR_COMPLETED_SPHYNX_QUIZ,
                "Pyramid",
                Built(a_Era, "Pyramid")
            ),
            Era.DynastyAge => new(
                "BarracksSky",
                60,
                3,
                Built(a_Era, "Shipyard"),
                Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED,
                15,
                Constants.EVENT_STR_COMPLETED_GUAN_YU_QUIZ,
                "GreatWall",
                Built(a_Era, "GreatWall")
            ),
            _ => new(
                "InventorsWorkshop",
                30,
                3,
                Built(a_Era, "Shipyard"),
                "Masterpiece",
                3,
                null,
                "Conservatory",
                Built(a_Era, "Conservatory")
            ),
        };
}
