using System.Numerics;

namespace Pobbles.Game;

/// <summary>One of the island's boat routes between the beach and open water. Its points are marks of the island.</summary>
public sealed class ExplorationNode : Component
{
    /// <summary>The number at the end of the route's marks.</summary>
    [Authored]
    int m_Route = 1;

    public SceneObject BoatDockedLocation => Mark("Dock");
    public SceneObject BoatPushToLocation => Mark("Launch");
    public SceneObject BoatIslandArrivalLocation => Mark("Landing");
    public SceneObject FlimboIslandDepartureLocation => Mark("Boarding");
    public SceneObject FlimboIslandArrivalLocation => Mark("Ashore");

    /// <param name="a_MaxDistance">From the landing place; negative means unlimited.</param>
    public Vector3 GetRandomWaterDestinationPosition(float a_MaxDistance = -1)
    {
        Vector3 point = Vector3.Lerp(Mark("SeaLeft").Position, Mark("SeaRight").Position, Chance.Share());
        Vector3 beach = BoatIslandArrivalLocation.Position;
        if (a_MaxDistance < 0 || Vector3.Distance(point, beach) <= a_MaxDistance)
            return point;
        return beach + Vector3.Normalize(point - beach) * a_MaxDistance;
    }

    SceneObject Mark(string a_Name) => Ground.Current!.Mark(a_Name + m_Route);
}
