/*
 * Checks how creatures behave on the island when left to themselves and when given single actions.
 * The long test steps through an hour of game time and gathers distances and facing as it goes,
 * while the others place creatures at chosen spots, interrupt their current action and wait for it
 * to reach its End state. Positions are set by Warp or AtttachToNavmesh, and obstacles are added
 * as scene objects with a NavigationObstacle. Distances are in world units, and many are taken
 * flat so that height does not matter.
 */
using System.Numerics;
using Xunit.Abstractions;
using Kind = Pobbles.Game.AgentAction.ActionType;

namespace Pobbles.IslandPlaythrough;

public class IslandLifeTests(ITestOutputHelper a_Output) : Computer
{
    /// <summary>
    /// GroundCovered is a flat rectangle, so its Y stands for the world's Z. A creature counts as
    /// inside only when it is more than half a unit past an edge: on a building from X 0 to 4, X =
    /// 0.4 is still outside and X = 0.6 is inside.
    /// </summary>
    static bool IsInside(GameEntity_Building a_Building, Vector3 a_Place)
    {
        (Vector2 low, Vector2 high) = a_Building.GroundCovered;
        const float MARGIN = .5f;
        return a_Place.X > low.X + MARGIN
            && a_Place.X < high.X - MARGIN
            && a_Place.Z > low.Y + MARGIN
            && a_Place.Z < high.Y - MARGIN;
    }

    [Fact]
    public void InAnHourOnACrowdedIslandNobodyIsStuckOrInsideAnything()
    {
        // An hour at ten steps a second is 36,000 steps. Movement is judged every 300 seconds, so
        // twelve times for each creature.
        const int MINUTES = 60,
            STEPS_A_SECOND = 10,
            CHECK_MINUTES = 5;
        StartOnIsland();
        Roster.SpawnStartingFlimbos(24);
        // The buildings come second, so that some are placed on top of creatures.
        Crowd.AddBuildings(40, 30);
        // Creatures that a building was placed on get three seconds to come out before the first
        // check.
        FrameLoop.Run(3);
        GameEntity_Building[] buildings = [.. Scenes.FindAll<GameEntity_Building>()];
        GameEntity_Flimbo[] all = [.. Roster.ActiveFlimbos];
        // Where each creature stood at its last check. Together with the farthest distance since
        // then, it tells whether the creature has moved.
        Vector3[] checkedAt = [.. all.Select(a_Flimbo => a_Flimbo.Owner.Position)];
        float[] farthest = new float[all.Length];
        float closest = float.MaxValue;
        int facing = 0;

        for (int second = 1; second <= MINUTES * 60; second++)
        {
            for (int step = 0; step < STEPS_A_SECOND; step++)
                FrameLoop.Step(1f / STEPS_A_SECOND);
            for (int i = 0; i < all.Length; i++)
            {
                Vector3 place = all[i].Owner.Position;
                Assert.DoesNotContain(buildings, a_Building => IsInside(a_Building, place));
                farthest[i] = MathF.Max(farthest[i], Vector3.Distance(place, checkedAt[i]));
                // Comparing only with the creatures before i visits each pair once, 276 pairs for
                // 24 creatures. The least distance so far is the starting value, so it carries
                // over from second to second, and i = 0 leaves it unchanged.
                closest = all[..i]
                    .Aggregate(
                        closest,
                        (a_Least, a_Other) => MathF.Min(a_Least, Vector3.Distance(place, a_Other.Owner.Position))
                    );
                // A negative dot product means that the creature looks against the camera's
                // direction, so its face is turned to the player.
                facing += Vector3.Dot(all[i].Owner.Forward, Camera.Main!.Forward) < 0 ? 1 : 0;
                if (second % (CHECK_MINUTES * 60) != 0)
                    continue;
                // The farthest distance reached counts, not the distance now. A creature that
                // walked away and came back to the same spot is therefore not reported as stuck.
                Assert.True(
                    farthest[i] > 5,
                    $"{all[i].Owner.Name} has stayed within {farthest[i]} of {place} until second {second}"
                );
                farthest[i] = 0;
                checkedAt[i] = place;
            }
        }
        // There is one sample per creature and second, so the divisor is 3600 times the number of
        // creatures.
        float faceShare = facing / (MINUTES * 60f * all.Length);
        a_Output.WriteLine($"Closest pair: {closest}. Face towards the player: {faceShare:P0}.");
        // Two creatures that just touch are two radii apart. The .02 allows for small errors in
        // steering.
        Assert.True(closest > 2 * all[0].NavMeshAgent.Radius - .02f, $"Two creatures were {closest} apart");
        Assert.True(faceShare > .55f, $"Faces were visible {faceShare:P0} of the time");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AWalkToABuildingEndsCleanlyIfItIsRemovedOrWalledIn(bool a_Removed)
    {
        StartOnIsland();
        Crowd.AddBuildings(1, 20);
        GameEntity_Building building = Scenes.Find<GameEntity_Building>()!;
        AIManager_MovingAgent agent = Roster.SpawnNewFlimbo(Era.StoneAge)!.AIManager;
        // The creature starts 16 units from the building on the side towards X = 0: a building at
        // X = 20 gives 4, and one at X = -20 gives -4.
        agent.NavMeshAgent.Warp(building.Owner.Position + new Vector3(building.Owner.Position.X > 0 ? -16 : 16, 0, 0));
        WaitFor(() => agent.GetTypeOfCurrentActon() == Kind.ApproachEntity, 300);
        // The approaching creature has reserved a place, so exactly one of the building's targets
        // is full. That target is kept to see later that the place is given back.
        AIActivityTarget target = building
            .Owner.AllBelow<AIActivityTarget>()
            .Single(a_Target => a_Target.AssignedFlimboCapacityReached);

        // The action itself is kept, because the agent's current action will have changed by the
        // time the end of this walk is checked.
        AgentAction walk = agent.CurrentAction!;
        // The wall object exists in both cases but blocks nothing until the obstacle is added. Its
        // place is read here, before the building may be destroyed.
        SceneObject wall = new("Wall") { Position = building.Owner.Position };
        if (a_Removed)
            building.Owner.Destroy();
        else
            wall.Add<NavigationObstacle>().Size = new(12);
        WaitFor(() => walk.CurrentState == AgentAction.ActionState.End && agent.GetTypeOfCurrentActon() == Kind.Wait, 30);
        // A lone creature often returns to the only building at once, so the free place may take a while to show.
        WaitFor(() => !target.AssignedFlimboCapacityReached, 600);
    }

    [Fact]
    public void TwoCreaturesGreetEachOtherOnceAndAdmirersComeToALevelUp()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(8);
        AIManager_MovingAgent[] agents = [.. Roster.ActiveFlimbos.Select(a_Flimbo => a_Flimbo.AIManager)];
        // Everyone is made to wait first, so that greetings or walks of their own choice do not
        // spoil the counts below.
        foreach (AIManager_MovingAgent agent in agents)
            agent.InterruptCurrentAction(new AgentAction_Wait(agent), false);
        int waves = 0;
        foreach (AIManager_MovingAgent agent in agents)
            agent.ModelAnimator!.Animator!.Entered += a_Motion => waves += a_Motion == "Wave" ? 1 : 0;

        agents[1].NavMeshAgent.Warp(agents[0].Owner.Position + new Vector3(3, 0, 0));
        agents[0].InterruptCurrentAction(new AgentAction_GreetEntity(agents[0], agents[1].Owner), false);
        FrameLoop.Run(3.9f);
        // One wave comes from the greeter and one from the creature greeted. An answer must not
        // queue a new greeting, or the two would go on greeting each other.
        Assert.Equal(2, waves);
        Assert.DoesNotContain(agents, a_Agent => a_Agent.GetTypeOfFirstQueuedActon() == Kind.GreetEntity);

        agents[0].InterruptCurrentAction(new AgentAction_LevelUpOutro(agents[0], 2, 5, 20), false);
        Assert.Equal(5, agents.Count(a_Agent => a_Agent.GetTypeOfFirstQueuedActon() == Kind.ApproachEntity));
        // The level-up sequence cannot be interrupted: the request is refused, which the false
        // result shows.
        Assert.False(agents[0].InterruptCurrentAction(new AgentAction_Wait(agents[0]), false));
    }

    [Theory]
    [InlineData("tome")]
    [InlineData("creature whose behaviour is off")]
    public void AWalkLeadsRoundWhatStandsInTheWay(string a_What)
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(2);
        Vector3 middle = Ground.Current!.Mark("Start").Position;
        GameEntity_Flimbo walker = Roster.ActiveFlimbos[0];
        GameEntity_Flimbo other = Roster.ActiveFlimbos[1];
        other.AIManager.Enabled = false;
        // In the tome case the second creature is moved 8 units aside. In the other case it stands
        // in the middle and is itself the obstacle, with its behaviour off so that it cannot step
        // away.
        other.AtttachToNavmesh(a_What == "tome" ? middle + new Vector3(0, 0, 8) : middle);
        SceneObject blocker =
            a_What == "tome"
                ? CollectibleManager.Instance!.CreateTomeInstance(StartingTutorial.StrawHutTomeID, middle, false)!.Owner
                : other.Owner;
        Vector3 stood = blocker.Position;
        Vector3 goal = middle + new Vector3(5, 0, 0);
        walker.AtttachToNavmesh(middle - new Vector3(5, 0, 0));
        AgentAction walk = new AgentAction_MoveToTarget(walker.AIManager, goal);
        walker.InterruptAI(walk);

        while (walk.CurrentState != AgentAction.ActionState.End)
        {
            FrameLoop.Step();
            // The walk runs from 5 units on one side of the obstacle to 5 on the other. Staying
            // beyond 1.8 proves that the walker goes round it, and staying within 6 that the
            // detour is short.
            Assert.InRange(walker.Owner.Position.FlatDistanceTo(stood), 1.8f, 6);
        }
        Assert.InRange(walker.Owner.Position.FlatDistanceTo(goal), 0, .5f);
        // The obstacle must not have been pushed along either.
        Assert.InRange(blocker.Position.FlatDistanceTo(stood), 0, .05f);
    }

    [Fact]
    public void ACreatureLooksAtFleesFromAndGreetsAnObjectAndDancesUndisturbed()
    {
        StartOnIsland();
        GameEntity_Flimbo flimbo = Roster.SpawnNewFlimbo(Era.StoneAge)!;
        AIManager_MovingAgent agent = flimbo.AIManager;
        Vector3 start = Ground.Current!.Mark("Start").Position;
        flimbo.AtttachToNavmesh(start);
        SceneObject thing = new("Thing") { Position = start + new Vector3(2, 0, 0) };

        Perform(new AgentAction_LookAtTarget(agent, thing, .5f));
        // The thing lies along X from the creature, so a forward direction with X near 1 means
        // that it looks straight at it.
        Assert.InRange(flimbo.Owner.Forward.X, .99f, 1.01f);
        Perform(new AgentAction_FleeFromTarget(agent, thing, 6));
        Assert.InRange(flimbo.Owner.Position.FlatDistanceTo(thing.Position), 5.9f, 6.5f);
        Perform(new AgentAction_GreetBuilding(agent, thing.Add<AIManager_Building>(), start, 1, .5f));
        Assert.InRange(flimbo.Owner.Position.FlatDistanceTo(start), 0, .5f);

        AgentAction dance = new AgentAction_GainExp(agent, 1);
        flimbo.InterruptAI(dance);
        AgentAction greeting = new AgentAction_GreetEntity(agent, thing);
        // With true as the second argument the greeting does not break off the dance. It waits,
        // and becomes the current action once the dance has ended.
        agent.InterruptCurrentAction(greeting, true);
        Assert.Same(dance, agent.CurrentAction);
        WaitFor(() => agent.CurrentAction == greeting, 2);

        // Starts an action and waits for its end, so that the next one begins from the finished
        // position.
        void Perform(AgentAction a_Action)
        {
            flimbo.InterruptAI(a_Action);
            WaitFor(() => a_Action.CurrentState == AgentAction.ActionState.End, 10);
        }
    }

    [Fact]
    public void ACreatureThatIsWalledInHopsOut()
    {
        StartOnIsland();
        GameEntity_Flimbo flimbo = Roster.SpawnNewFlimbo(Era.StoneAge)!;
        Vector3 middle = Ground.Current!.Mark("Start").Position;
        flimbo.AtttachToNavmesh(middle);
        foreach (Vector3 side in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
        {
            SceneObject wall = new("Wall") { Position = middle + side * 3 };
            // Walls across Z are 7 long in X and the others 7 long in Z, so they overlap at the
            // corners and leave no gap.
            wall.Add<NavigationObstacle>().Size = side.X == 0 ? new(7, 1, 1) : new(1, 1, 7);
        }
        FrameLoop.Run(5);
        Assert.InRange(flimbo.Owner.Position.FlatDistanceTo(middle), 0, 3.5f);
        // The outer corners of the walls are about 4.95 from the middle (3.5 times the root of 2),
        // so a distance above 5 can only be outside.
        WaitFor(() => flimbo.Owner.Position.FlatDistanceTo(middle) > 5, 60);
    }
}
