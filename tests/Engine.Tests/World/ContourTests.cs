using System.Numerics;

namespace Pobbles.Engine.Tests;

public sealed class ContourTests
{
    // A square of 10 by 10 with a notch, 2 wide and 6 deep, in its front edge.
    readonly Contour m_Notched = new([
        new(0, 0),
        new(4, 0),
        new(4, 6),
        new(6, 6),
        new(6, 0),
        new(10, 0),
        new(10, 10),
        new(0, 10),
    ]);

    [Theory]
    [InlineData(2, 3, true, false)]
    [InlineData(5, 3, false, false)] // in the notch
    [InlineData(2, 6, true, false)] // in line with a horizontal segment
    [InlineData(5, 5.6f, false, true)] // the near segment is in the next band
    [InlineData(5, 6.4f, true, true)]
    [InlineData(2, -.4f, false, true)] // outside the bounding box
    [InlineData(5, 10.4f, false, true)]
    [InlineData(5, 40, false, false)]
    public void FindsWhatIsInsideAndWhatIsNearTheEdge(float a_X, float a_Z, bool a_Inside, bool a_Near)
    {
        Vector2 place = new(a_X, a_Z);
        Assert.Equal(a_Inside, m_Notched.Contains(place));
        Assert.Equal(a_Near, m_Notched.PassesNear(place, .5f));
    }
}
