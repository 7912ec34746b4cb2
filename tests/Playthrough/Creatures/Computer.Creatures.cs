using System.Numerics;

namespace Pobbles.Playthrough;

public abstract partial class Computer
{
    protected static FlimboManager Roster => FlimboManager.Instance!;
    protected static UIPopup_FlimboInfo CreaturePopup => UIPopup_FlimboInfo.Instance!;

    /// <summary>Brings a creature into view and lets it stand still there for a moment. Returns the point to touch.</summary>
    protected static Vector3 BringIntoView(GameEntity_Flimbo a_Flimbo)
    {
        a_Flimbo.AtttachToNavmesh(Ground.Current!.Mark("Start").Position);
        a_Flimbo.InterruptAI(new AgentAction_Wait(a_Flimbo.AIManager, 3));
        FrameLoop.Step(FRAME);
        return a_Flimbo.Owner.Position + Vector3.UnitY;
    }

    protected void OpenCreaturePopup(GameEntity_Flimbo a_Flimbo)
    {
        TapWorld(BringIntoView(a_Flimbo));
        WaitFor(() => CreaturePopup.Activator == a_Flimbo);
        FrameLoop.Run(.5f);
    }
}
