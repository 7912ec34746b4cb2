/*
 * Tests that a chart's scale ends at the first multiple of the step that covers the largest value,
 * one step at least. Marks are rounded down: 150 in four parts gives 37, 75, 112 and 150.
 */
namespace Pobbles.Game.Tests;

public class ChartScaleTests
{
    [Theory]
    [InlineData(0, 30, 4, new long[] { 0, 7, 15, 22, 30 })]
    [InlineData(30, 30, 4, new long[] { 0, 7, 15, 22, 30 })]
    [InlineData(31, 30, 4, new long[] { 0, 15, 30, 45, 60 })]
    [InlineData(120, 50, 4, new long[] { 0, 37, 75, 112, 150 })]
    [InlineData(73.2, 10, 5, new long[] { 0, 16, 32, 48, 64, 80 })]
    public void AScaleEndsAtTheFirstWholeStepThatCoversTheLargestValue(
        double a_Largest,
        int a_Step,
        int a_Parts,
        long[] a_Marks
    ) => Assert.Equal(a_Marks, ChartScale.Covering(a_Largest, a_Step, a_Parts).Marks);
}
