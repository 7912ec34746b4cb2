/*
 * Lays an era's buildings out in a grid of six by three and takes one picture per page. Open reads
 * the era and an optional list of models from the exhibit's name, EntriesOf lists the levels and
 * building sites, Show places each on its tiles, and Describe prints its measurements. Only one
 * page exists at a time.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>
/// Contact sheets of an era's buildings: every level on its footprint, a page to a picture. Prints each model's size and
/// triangle count. SheetStoneAge:Hut,Well shows only those models.
/// </summary>
sealed class BuildingSheet : Exhibit
{
    const string PREFIX = "Sheet";
    const int COLUMNS = 6;
    const int ROWS = 3;
    const float COLUMN_WIDTH = 8.6f;
    const float ROW_DEPTH = 19;

    /// <summary>The island's camera starts at about this angle to the buildings.</summary>
    const float TURN_DEGREES = -20;

    /// <summary>So narrow that the back row is as large as the front row.</summary>
    const float FIELD_OF_VIEW = 3;

    static readonly string[] s_Sites = ["Scaffold", "Rubble"];

    readonly record struct Entry(string Model, int Level, Coordinate_Int Footprint);

    public override IEnumerable<string> Names => EraCurrency.Eras.Select(a_Era => PREFIX + a_Era);

    public override void Open(string a_Name)
    {
        // The first word is the era and must be a key of ValidEras; the others are model names,
        // which must match exactly, including case.
        string[] words = a_Name[PREFIX.Length..].Split(':', ',');
        Model.CommonPalette = words[0];
        WorldExhibits.Look(new(0, 3.3f, 0), (COLUMNS + .2f) * COLUMN_WIDTH, FIELD_OF_VIEW);
        IEnumerable<Entry> entries = EntriesOf(EnumValidationHelper.ValidEras[words[0]]);
        if (words.Length > 1)
            entries = entries.Where(a_Entry => words.Contains(a_Entry.Model));

        SceneObject? page = null;
        foreach ((int number, Entry[] chunk) in entries.Chunk(COLUMNS * ROWS).Index())
        {
            // The old page has to go before the new one is filled, or both would stand in the same
            // places in the picture.
            page?.DestroyNow();
            page = new("Page");
            Model[] models = [.. chunk.Select((a_Entry, a_Index) => Show(a_Entry, a_Index, page))];
            foreach ((Entry entry, Model model) in chunk.Zip(models))
                Describe(entry, model);
            Viewer.Current.TakePicture($"{number + 1}");
        }
    }

    /// <summary>
    /// Runs lazily: the database is created and filled when the first entry is asked for. Open
    /// enumerates the entries once, so this happens once.
    /// </summary>
    static IEnumerable<Entry> EntriesOf(Era a_Era)
    {
        BuildingsDatabase table = new SceneObject("Buildings").Add<BuildingsDatabase>();
        table.ImportCSVFromLocalResource();
        foreach (DBData_Building building in FullVillage.BuildingsOf(a_Era))
        {
            for (int level = 1; level <= building.GetMaxLevel(); level++)
                yield return new(building.m_Prefab, level, building.m_GridDimensions);
        }
        // The sites have no level of their own, so they are shown on three footprints to check how
        // they stretch.
        foreach (string site in s_Sites)
        {
            yield return new(site, 1, new(2, 2));
            yield return new(site, 1, new(4, 4));
            yield return new(site, 1, new(7, 4));
        }
    }

    static Model Show(Entry a_Entry, int a_Index, SceneObject a_Page)
    {
        // Centres the columns on zero: column 0 lies at -2.5 * 8.6 = -21.5 and column 5 at 21.5.
        float x = (a_Index % COLUMNS - (COLUMNS - 1) / 2f) * COLUMN_WIDTH;
        // Whole division gives the row: index 7 is in row 1, at depth 0, while rows 0 and 2 lie at
        // 19 and -19.
        float z = ((ROWS - 1) / 2f - a_Index / COLUMNS) * ROW_DEPTH;
        SceneObject shown = new(a_Entry.Model, a_Page) { Position = new(x, 0, z) };
        WorldExhibits.Turn(shown, TURN_DEGREES);
        Vector2 size = new Vector2(a_Entry.Footprint.x, a_Entry.Footprint.y) * IslandGrid.NODE;
        shown.Add<Tiles>().Set(0, Vector3.Zero, size, new(255, 255, 255, 70));
        Model model = new SceneObject("Model", shown).Add<Model>();
        // A site's model is scaled to its footprint, as on the island; buildings keep their own
        // size.
        if (s_Sites.Contains(a_Entry.Model))
            model.Owner.LocalScale = GameEntity_Building.SiteScale(size);
        model.Level = a_Entry.Level;
        model.Name = a_Entry.Model;
        return model;
    }

    static void Describe(Entry a_Entry, Model a_Model)
    {
        if (a_Model.Shape is not { } shape)
            return;
        // Measures from the model's origin to its farther side and doubles that. A model from -1
        // to 3 counts as 6 wide, not 4, because that is the room it needs when centred on its
        // footprint.
        Vector3 reach = Vector3.Max(-shape.Low, shape.High);
        // Three indices make a triangle.
        int triangles = shape.Parts.Sum(a_Part => a_Part.Mesh.Triangles.Length) / 3;
        Console.WriteLine(
            $"{a_Entry.Model}:{a_Entry.Level} is {2 * reach.X:F1}x{2 * reach.Z:F1} on {a_Entry.Footprint.x}x{a_Entry.Footprint.y}, "
                + $"{shape.High.Y:F1} high, {triangles} triangles"
        );
    }
}
