using System.Numerics;

namespace Pobbles.Game;

/// <summary>The Great Wall, which always stands at its own place beside the grid.</summary>
public sealed class GameEntity_GreatWall : GameEntity_Building
{
    protected override void AddDragBehaviour() => Owner.Add<DragBehaviour_GreatWall>();

    public override bool AttachAt(Coordinate_Int a_Cell)
    {
        Owner.Position = GreatWallHelper.Position;
        return true;
    }
}

public static class GreatWallHelper
{
    /// <summary>Where the wall stands. Only the island of the Dynasty Age has such a place.</summary>
    public static Vector3 Position => Ground.Current!.Mark("GreatWall").Position;
}
