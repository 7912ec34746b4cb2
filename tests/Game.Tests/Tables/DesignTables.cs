/*
 * Gives tests the shipped design data as ready objects. The constructor adds each table to one
 * scene object and imports it, so the tables are filled once the constructor returns. Whoever
 * creates an instance must dispose it, which destroys that shared owner.
 */
namespace Pobbles.Game.Tests;

/// <summary>All nine tables, read from the shipped files by the game's own loaders.</summary>
public sealed class DesignTables : IDisposable
{
    readonly SceneObject m_Owner = new("Design tables");

    public readonly BadgesDatabase Badges;
    public readonly BuildingsDatabase Buildings;
    public readonly FlimboInfoDatabase FlimboInfo;
    public readonly FlimbosDatabase Flimbos;
    public readonly InvasionDatabase Invasion;
    public readonly ObstaclesDatabase Obstacles;
    public readonly PlayerLevelsDatabase PlayerLevels;
    public readonly QuestsDatabase Quests;
    public readonly TomesDatabase Tomes;

    public DesignTables()
    {
        Badges = Read<BadgesDatabase>();
        Buildings = Read<BuildingsDatabase>();
        FlimboInfo = Read<FlimboInfoDatabase>();
        Flimbos = Read<FlimbosDatabase>();
        Invasion = Read<InvasionDatabase>();
        Obstacles = Read<ObstaclesDatabase>();
        PlayerLevels = Read<PlayerLevelsDatabase>();
        Quests = Read<QuestsDatabase>();
        Tomes = Read<TomesDatabase>();
    }

    /// <summary>
    /// Builds the row's key from era and level with the game's own LevelID; null means that there
    /// is no such row.
    /// </summary>
    public DBData_PlayerLevel? Level(Era a_Era, int a_Level) =>
        PlayerLevels.GetData(PlayerLevelsDatabase.LevelID(a_Era, a_Level));

    public void Dispose() => m_Owner.DestroyNow();

    T Read<T>()
        where T : Component, IDesignTable, new()
    {
        // The table is a component, so it is added to the owner first and then filled.
        T table = m_Owner.Add<T>();
        table.ImportCSVFromLocalResource();
        return table;
    }
}
