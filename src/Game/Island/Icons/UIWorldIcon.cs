using System.Numerics;

namespace Pobbles.Game;

/// <summary>A canvas element whose centre stays on a point above a world object. It is destroyed with that object.</summary>
public abstract class UIWorldIcon : UIBubble
{
    public Vector3 WorldOffset { get; set; }

    protected override void OnFrame()
    {
        if (Origin.IsAlive())
            base.OnFrame();
        else
            Owner.Destroy();
    }

    protected override void OnLateFrame() => FollowOrigin();

    internal void FollowOrigin()
    {
        if (Origin.IsAlive() && WorldCamera.IsAlive())
            RectTransform.CentreOnPixel(WorldCamera.WorldToScreen(Origin.Position + WorldOffset).AsVector2());
    }
}
