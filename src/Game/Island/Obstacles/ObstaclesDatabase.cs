namespace Pobbles.Game;

/// <summary>The rocks, trees and rubble that the player can clear away.</summary>
public sealed class ObstaclesDatabase : CSVLoader<ObstaclesDatabase, DBData_Obstacle>
{
    public override string DatabaseName => "Obstacles";

    /// <summary>The ids equal to the given one, or those that contain it, in the order of the table.</summary>
    public List<string> FindAllWithID(string a_ID, bool a_MatchPartial) =>
        [.. Data.Keys.Where(a_Key => a_MatchPartial ? a_Key.Contains(a_ID, StringComparison.Ordinal) : a_Key == a_ID)];

    protected override Dictionary<string, DBData_Obstacle> DeserialiseRows(IEnumerable<TableRow> a_Rows) =>
        a_Rows.Where(a_Row => a_Row.Kind == "GROUP_DATA").ToRecords(a_Row => new DBData_Obstacle(a_Row));
}

public sealed class DBData_Obstacle(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
{
    public readonly string m_ObstacleName = a_Row.Text(2);

    /// <summary>What clearing costs in the era's currency.</summary>
    public readonly int m_GoldCost = a_Row.Integer(3);
    public readonly int m_EnergyCost = a_Row.Integer(4);

    /// <summary>Seconds.</summary>
    public readonly float m_ClearTime = a_Row.Number(5, float.MaxValue);

    /// <summary>The player level of the era from which the obstacle can be cleared.</summary>
    public readonly int m_LevelUnlock = a_Row.Integer(6);

    /// <summary>The tome that is found by clearing the obstacle.</summary>
    public readonly string m_HiddenTomeID = a_Row.Text(7);

    /// <summary>The game event that clearing it records.</summary>
    public readonly string m_WorldEventID = a_Row.Text(8);

    /// <summary>For an obstacle of the scene's era: the player level that clearing it still waits for. Zero if it is reached.</summary>
    public int MissingLevel =>
        PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(SceneEraHelper.CurrentEra) < m_LevelUnlock
            ? m_LevelUnlock
            : 0;
}
