/*
 * Loads short motion texts and checks how kinds build on each other across files and which faults
 * are reported. Load writes the texts to files numbered in the order of its arguments, then reads
 * the whole folder.
 */
namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class MotionFileTests : EngineTest
{
    static Dictionary<string, Motions> Load(params string[] a_Files)
    {
        string folder = Directory.CreateDirectory(Folders.UserData + "/Animations").FullName;
        for (int i = 0; i < a_Files.Length; i++)
            File.WriteAllText($"{folder}/{i}.txt", a_Files[i]);
        return Motions.Load(Folders.UserData);
    }

    [Fact]
    public void AnyFileCanAddMotionsAndBuildOnALaterOne()
    {
        // Cub is read before Bear exists, and Bear is spread over two files. Cub's own motion
        // comes first, then Bear's in file order.
        Dictionary<string, Motions> all = Load("Cub : Bear\n  motion Roll 1", "Bear\n  motion Walk 1", "Bear\n  motion Sleep 1");
        Assert.Equal(["Roll", "Walk", "Sleep"], all["Cub"].All.Select(a_Motion => a_Motion.Name));
    }

    /// <summary>
    /// In the cycle neither kind can be completed first, so the base is reported as missing.
    /// </summary>
    [Theory]
    [InlineData("Bear\n  motion Walk 1", "Bear\n  motion Walk 2", "another motion 'Walk'")]
    [InlineData("Bear : Cub", "Cub : Bear", "no motions 'Bear'")]
    public void DuplicatesAndCyclesAreReported(string a_First, string a_Second, string a_Error) =>
        Assert.Contains(a_Error, Assert.Throws<AssetException>(() => Load(a_First, a_Second)).Message);
}
