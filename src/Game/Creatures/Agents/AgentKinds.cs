namespace Pobbles.Game;

/// <summary>A creature's agent: idles, then wanders or takes up an activity.</summary>
public class AIManager_Flimbo : AIManager_MovingAgent
{
    const int WANDER_PERCENT = 30;

    /// <summary>A creature in the company of this many others walks off.</summary>
    const int CROWD_SIZE = 2;

    protected override void ActionQueue_Populate()
    {
        ActionStack_PushBack(IdleWait());
        bool wanders = Chance.Closed(0, 100) < WANDER_PERCENT || CompanyAt(Owner.Position) >= CROWD_SIZE;
        if (wanders || AIActivityManager.Instance?.AssignActivityToAIManager(this) != true)
            ActionStack_PushBack(Wander());
    }
}

/// <summary>The agent of a boost creature or a Dudevo. It behaves like any creature, and waves when it is tapped.</summary>
public sealed class AIManager_Ravad : AIManager_Flimbo
{
    const float WAVE_SECONDS = 2;

    ESFX Greeting =>
        Owner.Name switch
        {
            nameof(Furry.Ravad) => ESFX.Ravad_Ravad_Wave,
            nameof(Furry.Vedazo) => ESFX.Ravad_Zezar_Wave,
            _ => ESFX.Ravad_Zuzavi_Wave,
        };

    protected override void OnFirstFrame() => GameEntity!.RegisterOnClickCallback(OnClicked);

    void OnClicked(Component? a_Source)
    {
        InterruptCurrentAction(new AgentAction_Idle(this, WAVE_SECONDS, EAnimTrigger.Wave), false);
        AudioManager.Instance?.PlayWorldSound(Greeting, true);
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
