using System.Numerics;

namespace Pobbles.Playthrough;

public sealed class ShowMeTests : QuestPlayer
{
    static void Clear(string a_ObstacleID) => ClearAtOnce(Obstacles.GetActiveObstacleEntity(a_ObstacleID)!);

    [Fact]
    public void EveryKindOfHintLeavesAPointerInView()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        Pebbles = 100;
        UnlockBuilding("StrawHut");
        string hut = Build("StrawHut").HintTargetID;
        string creature = Roster.ActiveFlimbos[0].HintTargetID;
        TomesManager.Instance!.AddNewTome("StoneAge.Tome.YetiCave");
        (string Hint, string Target)[] cases =
        [
            ("PromptUserToDragRandomBuilding", hut),
            ("ShowBuildMenu,UIBuildingTab.Building.StoneAge.StrawHut", "UIBuildingTab.Building.StoneAge.StrawHut"),
            ("ShowTabInBuildMenu,UIBuildingTab.Building.StoneAge.Granary", "UIBuildingTab.Building.StoneAge.Granary"),
            ("PointAtRandomFlimbo,StoneAge.Flimbo", creature),
            ("PromptUserToDragRandomFlimbo,StoneAge.Flimbo", creature),
            ("PointAtRandomFlimboBetweenLevels,StoneAge.Flimbo,1:1", creature),
            ($"PointAtBuilding,{hut}", hut),
            ("PointAtRandomBuilding,,Building.StoneAge.StrawHut", hut),
            ("PointAtImprovableBuilding", hut),
            ("CollectGoldFromRandomBuilding", hut),
            ("PointAtObstacle,StoneAge.Obstacle.3", "StoneAge.Obstacle.3"),
            ("GenericShowHintTarget,UIElement.BuildMenuButton", "UIElement.BuildMenuButton"),
            ("PointAtTomesMenuButton,UIElement.StoneAge.Tome.YetiCave", "UIElement.StoneAge.Tome.YetiCave"),
        ];
        foreach ((string hint, string target) in cases)
        {
            StartRewritten(
                "Quest.StoneAge.Stonehenge",
                "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never",
                "HINT_TARGET,PointAtRandomFlimboBetweenLevels,StoneAge.Flimbo,4:5",
                "HINT_TARGET," + hint
            );
            Assert.Equal((hint, target), (hint, ShowMe("Quest.StoneAge.Stonehenge")));
        }
    }

    [Fact]
    public void APointerComesAfterTheAnnouncementsThatWereWaiting()
    {
        StartOnIsland();
        UnlockClearing();
        Quests.StartQuest("Quest.StoneAge.TidyIsland", false);
        OpenQuests();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.UnlockBuilding.Granary", true);
        PressInOpenList("Quest.StoneAge.TidyIsland");
        WaitFor(() => UIPopup_BuildingUnlocked.Instance!.Active);
        FrameLoop.Run(1);
        Assert.Null(HintTarget.ActiveHintTarget);
        Press(UIPopup_BuildingUnlocked.Instance!.Owner.Find("PanelClose")!.Get<Button>()!);
        FrameLoop.Run(3);
        Assert.StartsWith("StoneAge.Obstacle.", HintTarget.ActiveHintTarget?.HintTargetID);
    }

    [Fact]
    public void ABuildingBehindATreeIsShownFromAboveAndTheNextTargetIsNot()
    {
        const string QUEST = "Quest.StoneAge.Stonehenge";
        StartOnIsland();
        UnlockBuilding("StrawHut");
        GameEntity_Building hut = Build("StrawHut");
        SolidScenery tree = Ground.Current!.Solids.First(a_Solid => a_Solid.Name == "Tree");
        Vector3 away = Vector3.Normalize(Camera.Main!.Forward with { Y = 0 });
        hut.Owner.Position = hut.Owner.Position with { X = tree.Place.X, Z = tree.Place.Y } + 3 * away;
        Assert.Equal(CameraView.OVERHEAD_TILT, TiltAt($"PointAtBuilding,{hut.HintTargetID}"));
        Assert.NotEqual(CameraView.OVERHEAD_TILT, TiltAt("PointAtObstacle,StoneAge.Obstacle.3"));

        float TiltAt(string a_Hint)
        {
            StartRewritten(QUEST, "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never", "HINT_TARGET," + a_Hint);
            ShowMe(QUEST);
            return SceneInputManager.Instance!.CameraController!.CurrentTilt;
        }
    }

    [Fact]
    public void TheWayToABuildingLeadsPastTheBlockerAndThroughItsTome()
    {
        const string QUEST = "Quest.BronzeAge.Apothecary";
        const string TOME = "BronzeAge.Tome.Apothecary";
        StartOnIsland();
        GoToEra(Era.BronzeAge);
        UnlockClearing();
        Assert.Equal("BronzeAge.Obstacle.4", ShowMe(QUEST));
        Clear("BronzeAge.Obstacle.4");
        Assert.Equal("BronzeAge.Obstacle.6", ShowMe(QUEST));
        Clear("BronzeAge.Obstacle.6");
        Assert.Equal(TOME, ShowMe(QUEST));
        TapWorld(HintTarget.ActiveHintTarget!.TargetWorldTransform.Position);
        WaitFor(() => TomesManager.Instance!.IsTomeFound(TOME));
        FrameLoop.Run(3);
        Assert.Equal("UIElement." + TOME, ShowMe(QUEST));
        TomesManager.Instance!.OnEvent_TomeDeciphered(TOME);
        Assert.Equal("UIBuildingTab.Building.BronzeAge.Apothecary", ShowMe(QUEST));
    }

    [Fact]
    public void AnObstacleThatCanBeClearedIsShownUntilTheCountIsReached()
    {
        const string QUEST = "Quest.StoneAge.TidyIsland";
        StartOnIsland();
        UnlockClearing();
        while (!Quests.IsQuestCompleted(QUEST))
        {
            GameEntity_Obstacle shown = Obstacles.GetActiveObstacleEntity(ShowMe(QUEST))!;
            Assert.False(shown.IsBlockedByOtherObstacles());
            ClearAtOnce(shown);
            FrameLoop.Run(.2f);
        }
    }

    [Fact]
    public void ATowerQuestLeadsToWhatIsMissingAndEveryTomeOfTheLargestShelfIsInView()
    {
        const string QUEST = "Quest.DynastyAge.FourTowers";
        StartOnIsland();
        GoToEra(Era.DynastyAge);
        Quests.StartQuest(QUEST, false);
        PressInRowOf(QUEST);
        WaitFor(() => Said.Contains("Not just yet!"));
        Press("Okay");

        GameEventManager.LocalPlayerInstance!.SetGameEventValue(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, 1);
        Restart();
        for (string shown = ShowMe(QUEST); !shown.StartsWith("DynastyAge.General."); shown = ShowMe(QUEST))
        {
            // The tower itself is shown until the general sets out.
            if (shown.StartsWith("DynastyAge.Tower."))
                FrameLoop.Run(3);
            else
                Clear(shown);
        }

        foreach (string tome in TomesDatabase.Instance!.AllTomes[Era.DynastyAge])
        {
            TomesManager.Instance!.AddNewTome(tome);
            StartRewritten(
                "Quest.DynastyAge.GreatWall",
                "QUEST_TASK,TrackSingleWorldEventID,1,,EventID.Never",
                "HINT_TARGET,PointAtTomesMenuButton,UIElement." + tome
            );
            ShowMe("Quest.DynastyAge.GreatWall");
        }
    }
}
