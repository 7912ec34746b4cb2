/*
 * Tests how tutorial and progression data are restored from serialized bit arrays. Reader makes
 * the stored input by serializing the given arrays and reading the bytes back; null stands for an
 * absent array.
 */
using System.Collections;

namespace Pobbles.Game.Tests;

public sealed class StorySectionTests : EngineTest
{
    static EngineSerializer Reader(params BitArray?[] a_Arrays)
    {
        EngineSerializer writer = new();
        Array.ForEach(a_Arrays, writer.Serialize);
        return new(writer.ByteArray);
    }

    [Theory]
    [InlineData(true, 15, 5)]
    [InlineData(true, 16, 0)]
    [InlineData(false, 0, 0)]
    public void OnlyAStoredOldTutorialCountsItsFirstSectionsAsPlayed(bool a_IsStored, int a_Version, int a_Played)
    {
        // Both stored bits are clear, so the five sections counted at version 15 follow from the
        // version alone.
        TutorialData data = new(a_IsStored ? Reader(null, new BitArray(2)) : null, a_Version);
        Assert.Equal(a_Played, Enum.GetValues<ETutorialSection>().SkipLast(1).Count(data.IsTutorialSectionCompleted));
    }

    [Theory]
    [InlineData(64, (int)EProgressionPoint.Last)]
    [InlineData(90, 90)]
    public void StoredPointsKeepTheirBitsAndGrowToTheNumberOfPoints(int a_Stored, int a_Written)
    {
        ProgressionPointData data = new(Reader(new BitArray(a_Stored) { [16] = true }));
        Assert.Equal(
            [EProgressionPoint.BronzeAge_Intro],
            Enum.GetValues<EProgressionPoint>().Where(data.IsProgressionPointCompleted)
        );
        // An array of 64 bits grows to Last, while one of 90 is longer already and must not be
        // cut.
        Assert.Equal(a_Written, new EngineSerializer(data.GetEngineSerializer().ByteArray).DeserializeBitArray()!.Length);
    }
}
