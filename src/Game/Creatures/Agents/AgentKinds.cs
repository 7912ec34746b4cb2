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

/// <summary>The agent of a boost creature or a Dudevo. It behaves like any creature, and waves when it is tapped.</summary>
public sealed class AIManager_Ravad : AIManager_Flimbo
{
    const float WAVE_SECONDS = 2;

    protected override void OnFirstFrame() => GameEntity!.RegisterOnClickCallback(OnClicked);

    void OnClicked(Component? a_Source)
    {
        InterruptCurrentAction(new AgentAction_Idle(this, WAVE_SECONDS, EAnimTrigger.Wave), false);
        AudioManager.Instance?.PlayWorldSound(ESFX.Ravad_Zuzavi_Wave, true, "");
        if (Enum.TryParse(Owner.Name, out Furry boost))
            UIPopup_SelectFurries.Instance!.OpenFurryInfo(boost);
    }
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
