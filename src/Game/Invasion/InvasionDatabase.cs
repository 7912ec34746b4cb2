/*
 * Turns the rows of the invasion table into one in-memory record and answers lookups on it.
 * DeserialiseRows checks the version and the constants first and throws if either is unusable,
 * then passes the remaining rows to Add, which files them by kind. A bad row further down is
 * logged or skipped and loading goes on. Lookups go through Content and give null or an empty
 * array when the record or the id is absent.
 */
namespace Pobbles.Game;

/// <summary>The balancing values of the invasion mode: the battle, the towers and the monsters.</summary>
public sealed class InvasionDatabase : CSVLoader<InvasionDatabase, InvasionDatabase.InvasionDatabaseData>
{
    public const string DATABASE_NAME = "Invasion";
    /// <summary>
    /// Must equal the number in the table's first row; CheckVersion rejects older and newer tables
    /// alike.
    /// </summary>
    public const int VERSION = 2;
    const string DATA_KEY = "data";

    public override string DatabaseName => DATABASE_NAME;

    /// <summary>The table's only record. Its dictionaries keep the order of the rows.</summary>
    public sealed class InvasionDatabaseData(DBData_InvasionConstants a_Constants)
    {
        public readonly DBData_InvasionConstants constants = a_Constants;
        public readonly Dictionary<string, DBData_InvasionTower> towers = [];
        public readonly Dictionary<string, DBData_InvasionEnemy> enemies = [];
        public readonly Dictionary<string, DBData_InvasionEnemyGroup> enemyGroups = [];
    }

    InvasionDatabaseData? Content => GetData(DATA_KEY);

    public DBData_InvasionConstants? GetInvasionContants() => Content?.constants;

    /// <summary>Accepts a tower id or a building type id such as "Building.StoneAge.TowerZippy".</summary>
    public DBData_InvasionTower? GetTower(string a_TowerID) =>
        Content?.towers.GetValueOrDefault(a_TowerID[(a_TowerID.LastIndexOf('.') + 1)..]);

    /// <summary>
    /// Matches the end of the id, so "Zippy" finds "TowerZippy", and the first match in row order
    /// wins. The empty name is caught beforehand because every id ends with it.
    /// </summary>
    public DBData_InvasionTower? GetTowerForFlimbo(string? a_FlimboName) =>
        string.IsNullOrEmpty(a_FlimboName)
            ? null
            : GetAllTowers().FirstOrDefault(a_Tower => a_Tower.towerID.EndsWith(a_FlimboName, StringComparison.Ordinal));

    /// <summary>
    /// Builds a new array on each call, so changing the array does not affect the database, though
    /// the towers in it are shared.
    /// </summary>
    public DBData_InvasionTower[] GetAllTowers() => [.. Content?.towers.Values ?? Enumerable.Empty<DBData_InvasionTower>()];

    public DBData_InvasionEnemy? GetEnemy(string a_EnemyID) => Content?.enemies.GetValueOrDefault(a_EnemyID);

    public DBData_InvasionEnemy[] GetAllEnemies() => [.. Content?.enemies.Values ?? Enumerable.Empty<DBData_InvasionEnemy>()];

    public DBData_InvasionEnemy[] GetAllEnemiesOfGroup(string a_GroupID) =>
        [.. GetAllEnemies().Where(a_Enemy => a_Enemy.groupID == a_GroupID)];

    public DBData_InvasionEnemyGroup? GetEnemyGroup(string a_GroupID) => Content?.enemyGroups.GetValueOrDefault(a_GroupID);

    public DBData_InvasionEnemyGroup[] GetAllEnemyGroups() =>
        [.. Content?.enemyGroups.Values ?? Enumerable.Empty<DBData_InvasionEnemyGroup>()];

    protected override Dictionary<string, InvasionDatabaseData> DeserialiseRows(IEnumerable<TableRow> a_Rows)
    {
        // The rows are: version, column headings, constants, column headings, then all other records.
        TableRow[] rows = [.. a_Rows];
        CheckVersion(rows.ElementAtOrDefault(0));
        // A table with fewer than three rows yields null here and ends in the same exception as a
        // wrong kind or too few cells.
        if (rows.ElementAtOrDefault(2) is not { Kind: "INVASION_CONSTANTS" } constants || !CheckCellCount(constants, 7))
        {
            throw new InvalidDataException("Invasion Database is invalid. Missing 'INVASION_CONSTANTS' row at the top of file");
        }
        InvasionDatabaseData data = new(new DBData_InvasionConstants(constants));
        // Rows 0 to 3 have had their turn, so records start at index 4. A table that stops earlier
        // loads with constants only.
        foreach (TableRow row in rows.Skip(4))
            Add(data, row);
        return new Dictionary<string, InvasionDatabaseData> { [DATA_KEY] = data };
    }

    static void CheckVersion(TableRow? a_Row)
    {
        if (a_Row == null || a_Row.Kind == "" || a_Row.ID == "")
        {
            throw new InvalidDataException("INVASION DATABASE: Cannot read database version header");
        }
        int version = a_Row.Integer(1);
        if (version != VERSION)
        {
            throw new InvalidDataException($"INVASION DATABASE: Invalid version detected [ {version} ]");
        }
    }

    static void Add(InvasionDatabaseData a_Data, TableRow a_Row)
    {
        // A row that is too short is logged by the check in its guard, then matches no other case
        // and is dropped. An unknown kind is dropped without a message.
        switch (a_Row.Kind)
        {
            case "INVASION_TOWER" when CheckCellCount(a_Row, 7):
                Add(a_Data.towers, a_Row, new DBData_InvasionTower(a_Row));
                break;
            case "INVASION_ENEMY" when CheckCellCount(a_Row, 8):
                Add(a_Data.enemies, a_Row, new DBData_InvasionEnemy(a_Row));
                break;
            case "INVASION_ENEMY_GROUP" when CheckCellCount(a_Row, 4):
                Add(a_Data.enemyGroups, a_Row, new DBData_InvasionEnemyGroup(a_Row));
                break;
            // Only towers added so far are found, so an attribute row must come below its tower.
            // Attributes are appended and GetAttribute returns the first match, so a row named
            // "damage" does not override the tower's own value.
            case "INVASION_TOWER_ATTRIBUTE" when CheckCellCount(a_Row, 6):
                if (a_Data.towers.TryGetValue(a_Row.ID, out DBData_InvasionTower? tower))
                    tower.AddAttribute(new DBData_InvasionTowerAttribute(a_Row));
                else
                    a_Row.LogError(1, $"There is no tower [{a_Row.ID}] above; the row is left out.");
                break;
        }
    }

    static void Add<T>(Dictionary<string, T> a_Records, TableRow a_Row, T a_Record)
    {
        // The first row with an id wins; a duplicate does not replace it.
        if (!a_Records.TryAdd(a_Row.ID, a_Record))
            a_Row.LogError(1, $"[{a_Row.ID}] is there already; the row is left out.");
    }

    // Cells in this table have no defaults: an enemy that cost 0 points would be spawned endlessly.
    static bool CheckCellCount(TableRow a_Row, int a_Cells)
    {
        // Extra cells are accepted. The error points at the first missing cell: a row with 5 cells
        // has indices 0 to 4, so it is reported at 5.
        if (a_Row.CellCount < a_Cells)
            a_Row.LogError(a_Row.CellCount, $"{a_Row.Kind} needs {a_Cells} cells.");
        return a_Row.CellCount >= a_Cells;
    }
}
