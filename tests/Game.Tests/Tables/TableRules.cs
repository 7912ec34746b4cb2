namespace Pobbles.Game.Tests;

/// <summary>
/// The rules for the design tables, one per method. A rule returns a description of each violation, and nothing
/// if there is none.
/// </summary>
public static partial class TableRules
{
    static readonly Era[] s_Eras = [Era.StoneAge, Era.BronzeAge, Era.DynastyAge, Era.RenaissanceAge];

    // The eras that can follow each era. After the Bronze Age the child chooses.
    static readonly (Era From, Era To)[] s_NextEras =
    [
        (Era.StoneAge, Era.BronzeAge),
        (Era.BronzeAge, Era.DynastyAge),
        (Era.BronzeAge, Era.RenaissanceAge),
        (Era.DynastyAge, Era.RenaissanceAge),
        (Era.RenaissanceAge, Era.DynastyAge),
    ];

    static IEnumerable<(DBData_Building Building, SingleUpgrade Level)> Levels(DesignTables a_Tables) =>
        a_Tables.Buildings.Data.Values.SelectMany(a_Building => a_Building.Upgrades.Select(a_Level => (a_Building, a_Level)));

    static IEnumerable<DBData_Quest> QuestsOf(DesignTables a_Tables, Era a_Era) =>
        a_Tables.Quests.Data.Values.Where(a_Quest => a_Quest.m_Age == a_Era);

    static Era EraOf(string a_ID) =>
        s_Eras.FirstOrDefault(a_Era =>
            a_ID.Contains(a_Era.ToString(), StringComparison.Ordinal)
            || a_ID.StartsWith("Dynasty.", StringComparison.Ordinal) && a_Era == Era.DynastyAge
        );

    static DBData_PlayerLevel Top(DesignTables a_Tables, Era a_Era) =>
        a_Tables.Level(a_Era, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)!;
}
