namespace Pobbles.Game;

/// <summary>A loading indicator: its children hop one after the other.</summary>
public sealed class WaitingDots : Component
{
    const float HOP_HEIGHT = 22;
    const float RADIANS_PER_SECOND = 6;

    protected override void OnFrame()
    {
        for (int i = 0; i < Owner.Children.Count; i++)
        {
            float wave = (float)Math.Sin(Clock.Real * RADIANS_PER_SECOND - i * .8);
            Owner.Children[i].LocalPosition = new(0, HOP_HEIGHT * Math.Max(0, wave), 0);
        }
    }
}
