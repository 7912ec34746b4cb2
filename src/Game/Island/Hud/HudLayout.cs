using System.Numerics;

namespace Pobbles.Game;

/// <summary>Knows which parts of the window the HUD covers, so that what belongs to the island can keep clear of them.</summary>
public sealed class HudLayout : BehaviourSingleton<HudLayout>
{
    /// <summary>From top to bottom. What they cover moves down.</summary>
    SceneObject[] m_UpperParts;

    /// <summary>What they cover moves sideways, towards the middle of the window.</summary>
    SceneObject[] m_SideParts;

    /// <summary>Returns the centre that something has to move to, to be clear of the HUD. In canvas units, y up.</summary>
    public Vector2 KeepClear(Vector2 a_Centre, Vector2 a_Size)
    {
        Vector2 corner = a_Centre with { Y = Interface.Size.Y - a_Centre.Y } - a_Size / 2;
        Area area = new(corner.X, corner.Y, a_Size.X, a_Size.Y);
        foreach (SceneObject part in m_UpperParts)
        {
            if (Covers(part, area))
                area = area with { Y = part.Rect!.Area.Bottom };
        }
        foreach (SceneObject part in m_SideParts)
        {
            if (!Covers(part, area))
                continue;
            Area cover = part.Rect!.Area;
            area = area with { X = cover.Centre.X < Interface.Size.X / 2 ? cover.Right : cover.X - area.Width };
        }
        return area.Centre with { Y = Interface.Size.Y - area.Centre.Y };
    }

    static bool Covers(SceneObject a_Part, in Area a_Area) =>
        a_Part.Active && a_Part.Rect!.Area.Cut(a_Area) is { Width: > 0, Height: > 0 };
}
