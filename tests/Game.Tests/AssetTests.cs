/*
 * Walks through the shipped folder and hands each file to the reader that the first part of its
 * path selects. EveryFileCanBeUsed gathers what the readers return or throw and reports it in one
 * failure, so one bad file does not hide the next. BuildModels and ReadSprite are the longer
 * readers, which build or draw the content instead of only loading it.
 */
using SkiaSharp;

namespace Pobbles.Game.Tests;

/// <summary>
/// Loads every shipped file and fails on any reference to something that does not exist.
/// A new file type adds its reader to the list; the reader returns the faults or throws.
/// </summary>
[Collection("Engine")]
public sealed class AssetTests : EngineTest
{
    /// <summary>
    /// A folder name as key covers everything below that folder, while a file directly in the
    /// shipped folder is found by its full name. A reader that ignores its argument checks the
    /// loaded whole again for each file.
    /// </summary>
    static readonly Dictionary<string, Func<string, IEnumerable<string>>> s_Readers = new()
    {
        ["Templates"] = a_File => Templates.Check(Path.GetFileNameWithoutExtension(a_File)),
        ["Scenes"] = a_File => Templates.Check(Path.GetFileNameWithoutExtension(a_File)),
        ["Sprites"] = ReadSprite,
        ["Fonts"] = a_File => a_File.EndsWith(".ttf") && SKTypeface.FromFile(a_File) == null ? ["no typeface"] : [],
        ["Icon.png"] = a_File => SKBitmap.DecodeBounds(a_File).IsEmpty ? ["no picture"] : [],
        ["Look.xml"] = _ => Look.Families.Where(f => Look.Find(f) == null && Look.Find(f + ".lip") == null),
        ["Models"] = BuildModels,
        ["Effects"] = _ => Effects.All.Count == 0 ? ["none"] : [],
        ["Colours.txt"] = _ => [],
        ["Animations"] = _ => Motions.Load(Folders.Shipped).Count == 0 ? ["none"] : [],
        ["Islands"] = _ => Island.All.Count == 0 ? ["none"] : [],
        ["Sounds"] = _ => AudioClip.All.Count == 0 ? ["none"] : [],
        ["Story"] = a_File => FlowchartReader.Read(a_File, File.ReadAllText(a_File)).Count == 0 ? ["no flowchart"] : [],
        ["Music"] = _ => [],
        ["QuizFiles"] = a_File =>
            ScolaQuiz.CreateFromZip(File.ReadAllBytes(a_File), Path.GetFileNameWithoutExtension(a_File)) == null
                ? ["no quiz"]
                : [],
        ["SaveData"] = a_File =>
            AuthoredIsland.Read(a_File, File.ReadAllText(a_File)).Sections.All(s => s == null) ? ["nothing lies there"] : [],
        // Every table has its own rules and tests.
        ["Databases"] = _ => [],
    };

    /// <summary>Each model of the file, in the era for which it is written.</summary>
    static IEnumerable<string> BuildModels(string a_File)
    {
        // The file name counts as an era only if a palette has that name.
        string era = Path.GetFileNameWithoutExtension(a_File);
        if (!ModelLibrary.Current.Palettes.ContainsKey(era))
            era = "StoneAge";
        foreach (TextEntry entry in TextEntry.Read(a_File, File.ReadAllText(a_File)))
        {
            // "BronzeAge.Hut" is built as Hut in BronzeAge, and a plain "Hut" in the era of the
            // file.
            string[] words = entry.Name.Split('.');
            Shape shape = ModelLibrary.Current.Build(words[^1], words.Length > 1 ? words[0] : era, 3);
            Shape far = ModelLibrary.Current.Build(words[^1], words.Length > 1 ? words[0] : era, 3, ModelLibrary.FAR);
            // Squares cannot cancel out, so one infinite or NaN coordinate in either corner spoils
            // the sum, and a single test covers both shapes.
            if (!float.IsFinite(shape.High.LengthSquared() + far.High.LengthSquared()))
                yield return $"{entry.Name} has points nowhere";
        }
    }

    /// <summary>
    /// Draws the sprite on a 64 by 64 surface and reports it if no byte of the pixels differs from
    /// zero.
    /// </summary>
    static IEnumerable<string> ReadSprite(string a_File)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(64, 64));
        // The sprite name is the path below Sprites with forward slashes and without its last four
        // characters, so "Icons/Star.svg" becomes "Icons/Star". This relies on extensions of three
        // letters.
        Drawing drawing = Sprites.Get(Path.GetRelativePath(Folders.Shipped + "/Sprites", a_File)[..^4].Replace('\\', '/'));
        if (drawing.Stretches)
            drawing.Corners("", drawing.Cut, 1, out _).Draw(surface.Canvas);
        else
            drawing.Whole("", 64, 64, 0, false).Draw(surface.Canvas);
        using SKPixmap picture = surface.PeekPixels();
        return picture.GetPixelSpan().IndexOfAnyExcept((byte)0) < 0 ? ["nothing is to be seen"] : [];
    }

    [Fact]
    public void EveryFileCanBeUsed()
    {
        List<string> faults = [];
        HashSet<string> names = [];
        foreach (string file in Directory.EnumerateFiles(Folders.Shipped, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(Folders.Shipped, file).Replace('\\', '/');
            if (path.EndsWith("/README.md"))
                continue;
            // The folder does not make a name unique: Templates/A.xml and Scenes/A.xml clash, and
            // Templates.Check receives just "A" for both.
            if (path.EndsWith(".xml") && !names.Add(Path.GetFileName(path)))
                faults.Add($"{path}: another file has the same name");
            if (!s_Readers.TryGetValue(path.Split('/')[0], out Func<string, IEnumerable<string>>? read))
            {
                faults.Add($"{path}: no reader for this kind of file");
            }
            else
            {
                try
                {
                    // Some readers return lazy sequences that do their work only while AddRange
                    // walks them, so this call must stay inside the try.
                    faults.AddRange(read(file).Select(f => $"{path}: {f}"));
                }
                catch (Exception e)
                {
                    faults.Add($"{path}: {e.Message}");
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        // A line that does not start with "Info" fails the test even if the readers found no
        // fault.
        Assert.DoesNotContain(Lines, l => !l.StartsWith("Info"));
    }
}
