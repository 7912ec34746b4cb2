namespace Pobbles.Game;

/// <summary>A creature's agent: idles, then wanders or takes up an activity.</summary>
public class AIManager_Flimbo : AIManager_MovingAgent
{
    const int WANDER_PERCENT = 30;

    /// <summary>A creature with this many others within this distance walks off, so that greetings do not end in one heap.</summary>
    const int CROWD_SIZE = 2;
    const float CROWD_DISTANCE = 4;

    bool IsInCrowd =>
        All.Count(a_Other => a_Other != this && a_Other.Owner.Position.FlatDistanceTo(Owner.Position) < CROWD_DISTANCE)
        >= CROWD_SIZE;

    protected override void ActionQueue_Populate()
    {
        ActionStack_PushBack(IdleWait());
        if (Chance.Closed(0, 100) < WANDER_PERCENT || IsInCrowd)
            ActionStack_PushBack(Wander());
        else
            AIActivityManager.Instance?.AssignActivityToAIManager(this);
    }
}

/// <summary>A boost creature's agent. It behaves like any creature.</summary>
public sealed class AIManager_Ravad : AIManager_Flimbo
{
    // TODO(UIPopup_SelectFurries): in OnFirstFrame, register a click callback on GameEntity that calls OpenFurryInfo for it
}

/// <summary>An agent that only idles and wanders.</summary>
public sealed class AIManager_LuckBox : AIManager_MovingAgent
{
    protected override void ActionQueue_Populate()
    {
        ActionStack_PushBack(IdleWait());
        ActionStack_PushBack(Wander());
    }
}

/// <summary>A building's agent. It never acts on its own.</summary>
public sealed class AIManager_Building : AIManager
{
    protected override void ActionQueue_Populate() { }
}
