/*
 * Runs a small fruit table through the database framework, from CSV text to finished records. Each
 * test writes the shipped file, loads a scene holding the table and its managers, and steps frames
 * until the managers report completion or the time is up. The cases cover a good table, tables
 * without usable records, and a copy fetched from a content host.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class DesignTableTests : GameTest
{
    sealed class Fruit(TableRow a_Row) : BaseDatabaseData(a_Row.ID)
    {
        /// <summary>
        /// Columns count from 0, so 2 is the taste. Tables with only kind and id are loaded too, so
        /// a missing column must be tolerated here.
        /// </summary>
        public readonly string m_Taste = a_Row.Text(2);
    }

    sealed class FruitsDatabase : CSVLoader<FruitsDatabase, Fruit>
    {
        public override string DatabaseName => "Fruits";

        /// <summary>
        /// ToDictionary throws when an id occurs twice, which is how the table with two apples ends
        /// in the \"Unable to read CSV!\" log line.
        /// </summary>
        protected override Dictionary<string, Fruit> DeserialiseRows(IEnumerable<TableRow> a_Rows) =>
            a_Rows.ToDictionary(a_Row => a_Row.ID, a_Row => new Fruit(a_Row));
    }

    /// <summary>
    /// The loader and both managers are built together, each on an object of its own.
    /// </summary>
    static readonly Type[] s_Scene = [typeof(DatabaseManager), typeof(FruitsDatabase), typeof(InitialisationManager)];

    public DesignTableTests()
    {
        SceneComponents["scStart"] = s_Scene;
        Directory.CreateDirectory(Folders.Shipped + "/Databases");
    }

    static void Ship(string a_Text) => File.WriteAllText(Folders.Shipped + "/Databases/Fruits.csv", a_Text);

    [Fact]
    public void ATableIsReadAndOpensTheBarriersAlsoAfterARestart()
    {
        // The quoted field holds a comma and doubled quotes and must read as sweet, "green". The
        // empty line ends the table, so Late is never loaded.
        Ship("kind,id,taste\nFRUIT,Apple,\"sweet, \"\"green\"\"\"\nFRUIT,Lime,sour,\n\nFRUIT,Late,none\n");
        for (int run = 0; run < 2; run++)
        {
            Load("scStart");
            bool isReady = false;
            InitialisationManager.Instance!.FireNowOrWhenComplete(() => isReady = true);
            Assert.True(FrameLoop.RunUntil(() => isReady, 1));
            Assert.Equal(["Apple", "Lime"], FruitsDatabase.Instance!.Data.Keys);
            Assert.Equal("sweet, \"green\"", FruitsDatabase.Instance.GetData("Apple")!.m_Taste);
            Assert.Null(FruitsDatabase.Instance.GetData("Late"));
            // Clearing the scenes stands for a restart; the second pass must build and complete
            // everything anew.
            Scenes.Clear();
        }
    }

    /// <summary>
    /// Null means that no file is written at all.
    /// </summary>
    [Theory]
    [InlineData(null, "No TextFile resource at directory [Databases/Fruits]!")]
    [InlineData("", "CSV file appears to be empty!")]
    [InlineData("kind,id,taste\n", "No data loaded!")]
    [InlineData("kind,id\nFRUIT,Apple\nFRUIT,Apple\n", "Unable to read CSV! Error:")]
    [InlineData("kind\n\"\"\"\n\0\n", "No data loaded!")]
    public void ATableWithoutRecordsKeepsTheManagerWaitingUntilItIsImported(string? a_Text, string a_Log)
    {
        if (a_Text != null)
            Ship(a_Text);
        Load("scStart");
        FrameLoop.Run(1);
        Assert.False(DatabaseManager.Instance!.InitialisationComplete);
        Assert.Null(FruitsDatabase.Instance!.GetData("Apple"));
        Assert.Contains(Lines, a_Line => a_Line.Contains(a_Log));

        Ship("kind,id\nFRUIT,Apple\n");
        // The import works at once: the record is there without another frame.
        DatabaseManager.Instance.ImportFromLocalResource();
        Assert.NotNull(FruitsDatabase.Instance.GetData("Apple"));
    }

    /// <summary>
    /// An empty answer or an error status falls back to the shipped table with Apple; only a usable
    /// answer replaces it with Pear.
    /// </summary>
    [Theory]
    [InlineData(200, "kind,id\nFRUIT,Pear\n", "Pear")]
    [InlineData(200, "", "Apple")]
    [InlineData(404, "gone", "Apple")]
    public void TheContentHostsCopyIsUsedWhereItIsWantedAndThere(int a_Status, string a_Answer, string a_Expected)
    {
        using LocalHost host = new(_ => (a_Status, a_Answer));
        Deployment.ContentHost = host.Address;
        Constants.USE_LOCAL_DB = false;
        try
        {
            Ship("kind,id\nFRUIT,Apple\n");
            Load("scStart");
            FrameLoop.Step();
            Assert.True(FrameLoop.RunUntil(() => DatabaseManager.Instance!.InitialisationComplete));
            Assert.Equal([a_Expected], FruitsDatabase.Instance!.Data.Keys);
        }
        finally
        {
            // This switch is static and would otherwise send later tests to the content host.
            Constants.USE_LOCAL_DB = true;
        }
    }
}
