/*
 * Checks the creature tables: the experience ladder and wisdom price of each kind, and the numbers
 * and names of single creatures. A kind's id comes from Flimbos, and a creature's id in FlimboInfo
 * is that id with a colon and a number from 1, which is how the rules join the two tables. Each
 * rule returns a message per fault, or nothing when the tables are right. s_StoryCreatures lists
 * the names that the story depends on.
 */
namespace Pobbles.Game.Tests;

public static partial class TableRules
{
    public static IEnumerable<string> EveryKindHasALadder(DesignTables a_Tables)
    {
        foreach (DBData_Flimbo kind in a_Tables.Flimbos.Data.Values)
        {
            List<DBData_Flimbo.SingleUpgrade> steps = [.. kind.Upgrades];
            // Compares each step with its place in the stored order, without sorting. Level 1 must
            // need 0 experience and each later level strictly more than the one before: 0, 10, 10
            // fails at the third step.
            bool rises = steps
                .Select(
                    (a_Step, a_Index) =>
                        a_Step.m_Level == a_Index + 1
                        && (
                            a_Index == 0
                                ? a_Step.m_TotalExpRequired == 0
                                : a_Step.m_TotalExpRequired > steps[a_Index - 1].m_TotalExpRequired
                        )
                )
                .All(a_Good => a_Good);
            // A single level is not enough, since a kind must be able to rise at least once.
            if (steps.Count < 2 || steps.Count > Constants.MAX_FLIMBO_LEVEL || !rises)
            {
                yield return $"[{kind.m_ID}] needs the levels 1, 2 … up to {Constants.MAX_FLIMBO_LEVEL} at most, from 0 experience upwards.";
            }
            // Looking up number 1 suffices to prove that the kind has a creature, because
            // CreaturesAreNumberedWithoutGaps demands that numbers start there.
            if (kind.m_Prefab == "" || a_Tables.FlimboInfo.GetData(kind.m_ID + ":1") == null)
            {
                yield return $"[{kind.m_ID}] needs a model and at least one creature in FlimboInfo.";
            }
        }
    }

    /// <summary>
    /// A price equal to the cap passes, as the purse can just hold it.
    /// </summary>
    public static IEnumerable<string> ThePurseCanHoldTheWisdomForEveryLevel(DesignTables a_Tables) =>
        from kind in a_Tables.Flimbos.Data.Values
        from step in kind.Upgrades
        where step.m_WisdomCost > Top(a_Tables, EraOf(kind.m_ID)).m_WisdomCap
        select $"[{kind.m_ID}] level {step.m_Level} costs more wisdom than a player of its era can hold.";

    /// <summary>Ids are assigned from 1 upwards and never reused.</summary>
    public static IEnumerable<string> CreaturesAreNumberedWithoutGaps(DesignTables a_Tables)
    {
        // GroupBy keeps the order of the table within a group, so the number expected of a
        // creature is its place among its kind.
        foreach (
            IGrouping<string, DBData_FlimboInfo> kind in a_Tables.FlimboInfo.Data.Values.GroupBy(a_Creature =>
                a_Creature.m_ID.Split(':')[0]
            )
        )
        {
            // The whole id is compared, so number 2 listed before number 1 is a fault even though
            // neither is absent. The kind itself must also exist in Flimbos.
            if (
                a_Tables.Flimbos.GetData(kind.Key) == null
                || !kind.Select((a_Creature, a_Index) => a_Creature.m_ID == $"{kind.Key}:{a_Index + 1}").All(a_Good => a_Good)
            )
            {
                yield return $"The creatures of [{kind.Key}] must be of a known kind and numbered from 1 without a gap.";
            }
        }
    }

    /// <summary>Dialogues look these up by number or by name.</summary>
    public static IEnumerable<string> TheStoryFindsItsCreatures(DesignTables a_Tables) =>
        from expected in s_StoryCreatures
        from index in Enumerable.Range(0, expected.Names.Length)
        let id = $"{expected.Kind}:{index + 1}"
        where a_Tables.FlimboInfo.GetData(id)?.m_FlimboName != expected.Names[index]
        select $"[{id}] must be {expected.Names[index]}.";

    /// <summary>
    /// Names are compared in lower case and across the kinds of one era: "Zippy" and "zippy" clash
    /// there, but may recur in another era. An empty name is a fault even when only one creature
    /// has it.
    /// </summary>
    public static IEnumerable<string> CreaturesOfAnEraHaveDifferentNames(DesignTables a_Tables) =>
        from era in s_Eras
        from twins in a_Tables
            .FlimboInfo.GetAllFlimboIDsForEra(era)
            .Select(a_ID => a_Tables.FlimboInfo.GetData(a_ID)!)
            .GroupBy(a_Creature => a_Creature.m_FlimboName.ToLowerInvariant())
        where twins.Key == "" || twins.Count() > 1
        select $"{string.Join(" and ", twins.Select(a_Twin => a_Twin.m_ID))} need names of their own: they would share their care.";

    /// <summary>
    /// The position of a name gives the creature's number: "Treeny" stands second, so
    /// StoneAge.Flimbo.Vodorav:2 must bear that name. Inserting a name in the middle shifts the
    /// numbers after it. Creatures beyond the end of a list are not compared.
    /// </summary>
    static readonly (string Kind, string[] Names)[] s_StoryCreatures =
    [
        ("StoneAge.Flimbo.Vodorav", ["Zippy", "Treeny", "Braver", "Jolly", "Dreamy", "Blossom", "Breezy", "Smarty"]),
        ("BronzeAge.Flimbo.Vodorav", ["Zippy", "Dreamy", "Jolly"]),
        ("DynastyAge.Flimbo.Vodorav", ["Zippy", "Breezy", "Smarty", "Specky", "Glamy"]),
        ("DynastyAge.Flimbo.GuanYu", ["Guan Yu"]),
        ("RenaissanceAge.Flimbo.Vodorav", ["Zippy", "Glamy", "Specky", "Breezy", "Smarty"]),
        ("StoneAge.Flimbo.Yeti", ["Ug"]),
        ("BronzeAge.Flimbo.Cleopatra", ["Cleo"]),
        ("RenaissanceAge.Flimbo.GreatArtist", ["Michelangelo"]),
    ];
}
