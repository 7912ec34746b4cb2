namespace Pobbles.Game;

/// <summary>A point whose dialogue plays only while a building stands on the island.</summary>
public abstract class BuildingGate(Func<DialogueManager, Action<Action?>> a_EntryPoint) : DialogueGate(a_EntryPoint)
{
    /// <summary>The type's id, so that a building that was sold and built again counts too.</summary>
    [Authored]
    string m_BuildingID = "";

    public override bool CanStartProgressionPoint() =>
        base.CanStartProgressionPoint() && BuildingManager.Instance!.GetBuildingTypeCount(m_BuildingID) > 0;
}
