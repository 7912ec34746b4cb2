using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>
/// Models side by side in an era's colours. LineupBronzeAge shows that island's obstacles, and LineupBronzeAge:Yeti,Zippy/3
/// the models named, with a level after the slash. Prints each model's size and triangle count.
/// </summary>
sealed class Lineup : Exhibit
{
    const string PREFIX = "Lineup";

    /// <summary>So narrow that the back row is as large as the front row.</summary>
    const float FIELD_OF_VIEW = 3;

    public override IEnumerable<string> Names => EraCurrency.Eras.Select(a_Era => PREFIX + a_Era);

    public override void Open(string a_Name)
    {
        string[] words = a_Name[PREFIX.Length..].Split(':', ',');
        Model.CommonPalette = words[0];
        IEnumerable<string> obstacles = Island.All[words[0]].Obstacles.Select(a_Site => a_Site.Model).Distinct().Order();
        Model[] models = [.. (words.Length > 1 ? words[1..] : obstacles).Select(Show)];

        float width = 1.1f * models.Max(a_Model => a_Model.Shape!.High.X - a_Model.Shape.Low.X);
        float height = models.Max(a_Model => a_Model.Shape!.High.Y);
        // From 30 degrees above, the ground appears half as deep as it is.
        float depth = 2 * MathF.Max(height, width * .7f);
        int columns = (int)MathF.Ceiling(MathF.Sqrt(models.Length * depth / width));
        int rows = (models.Length + columns - 1) / columns;
        foreach ((int index, Model model) in models.Index())
        {
            float x = (index % columns - (columns - 1) / 2f) * width;
            float z = ((rows - 1) / 2f - index / columns) * depth;
            model.Owner.Position = new(x, 0, z);
        }
        WorldExhibits.Look(new(0, height * .4f, 0), MathF.Max(columns * width, rows * depth), FIELD_OF_VIEW);
    }

    static Model Show(string a_Entry)
    {
        string[] words = a_Entry.Split('/');
        Model model = new SceneObject(a_Entry).Add<Model>();
        model.Level = words.Length > 1 ? int.Parse(words[1]) : 1;
        model.Name = words[0];
        Shape shape = model.Shape!;
        WorldExhibits.Turn(model.Owner, shape.Walks ? 165 : -20);
        int triangles = shape.Parts.Sum(a_Part => a_Part.Mesh.Triangles.Length) / 3;
        Console.WriteLine(
            $"{a_Entry} covers {2 * shape.Foot.X:F1}x{2 * shape.Foot.Y:F1}, {shape.High.Y:F1} high, {triangles} triangles"
        );
        return model;
    }
}
