/*
 * Plays an era's dialogues in story order and acts as the player in them. Run chooses the list by
 * era, and Play handles one dialogue: it raises the building it needs, clears popups, starts it,
 * then repeats wait, picture and Answer until no dialogue is active. Raise and the steps between
 * the calls to Play prepare the island for what the next dialogue touches, so their order matters.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The dialogues of an era that do more than talk, from arrival to finale. Choose the era with --era.</summary>
sealed class EraStory : GameExhibit
{
    /// <summary>
    /// Runs on through all dialogues, so the pictures sort in story order: 01, 02 and so on.
    /// </summary>
    int m_Count;

    protected override Era StartEra => Era.BronzeAge;
    static DialogueManager Dialogues => DialogueManager.Instance!;
    static SayBox Box => Dialogues.SayBox;
    static bool IsAnnouncing => UIPopup_GenericPopup.Instance!.Active;
    /// <summary>
    /// Shares its name with the enum. C# reads Era.BronzeAge as the enum's member and Era alone as
    /// this property, the era being played.
    /// </summary>
    static Era Era => SceneEraHelper.CurrentEra;

    protected override void Run()
    {
        if (Era == Era.StoneAge)
        {
            PlayStoneAge();
            return;
        }
        Play("Intro");
        switch (Era)
        {
            case Era.BronzeAge:
                Play("OnConstructionCompleted_Shipyard", "Shipyard");
                // The event is recorded and the obstacle removed before CheckForActivate, so that
                // the check finds both already done.
                GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_UNLOCKED_SPHYNX, true);
                ObstaclesManager.Instance!.GetActiveObstacleEntity("BronzeAge.Obstacle.16")!.Owner.Destroy();
                Scenes.Find<GameEntity_Sphynx>(true)!.CheckForActivate();
                Play("OnConstructionCompleted_Pyramid", "Pyramid");
                break;
            case Era.DynastyAge:
                Play("BuiltBarracks", "BarracksSky");
                Play("BuiltShipyard", "Shipyard");
                Play("GuanYuQuiz");
                Play("BuiltGreatWall", "GreatWall");
                break;
            // Takes any era without a case of its own; the Stone Age has already returned above.
            default:
                Play("BuiltWorkshop", "InventorsWorkshop");
                Play("ObstacleClearing");
                Play("BuiltStatue", "DavidStatue");
                Play("BuiltColumn", "Column");
                Play("BuiltMonaLisa", "Painting");
                Play("BuiltAllMasterpieces");
                Play("DiscoveredTomeOfColumn");
                PlayerProgressManager.LocalPlayerInstance!.UnlockAge(Era.DynastyAge);
                Play("BuiltPolazzo", "Conservatory");
                break;
        }
        Play("TransitionToNextAge");
    }

    void PlayStoneAge()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(3);
        ProgressionPointManager.Instance!.CompleteProgressionPoint(EProgressionPoint.StoneAge_BuildWorkshop, true);
        Play("ClearObstacles", "Workshop");
        Play("BuiltVillageEldersHut", "VillageEldersHut");
        Play("OnConstructionCompleted_YetiCave", "YetiCave");
        Play("PreDiscoverProfessorZuvDialogue");
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV, true);
        // The same preparation as for the Sphynx: event, obstacle, then the check, all before the
        // dialogue that needs the professor.
        ObstaclesManager.Instance!.GetActiveObstacleEntity("StoneAge.Obstacle.17")!.Owner.Destroy();
        Scenes.Find<GameEntity_ProfessorZuv>(true)!.CheckForActivate();
        Play("DiscoverProfessorZuv");
        Play("BuiltStoneHenge", "Stonehenge");
        Play("TransitionToBronzeAge");
    }

    /// <summary>Takes a picture of each message and pointer, of the first of each run of lines, and of what is left open.</summary>
    void Play(string a_Dialogue, string? a_Building = null)
    {
        // Raised before the popups are closed, so that any the building brings up are gone when
        // the dialogue starts. In the Bronze Age, "Shipyard" becomes
        // "Building.BronzeAge.Shipyard".
        if (a_Building != null)
            Raise($"Building.{Era}.{a_Building}");
        ClosePopups();
        Dialogues.PlayDialogue($"Dialogue_{Era}_{a_Dialogue}", null);
        while (true)
        {
            // Waits for the end of the dialogue or for something to answer: lines, an announcement
            // or a pointer. The fixed wait after it lets the screen settle.
            Until(() => !Dialogues.IsAnyDialogueActive || Box.IsShowing || IsAnnouncing || HintTarget.ActiveHintTarget != null);
            Wait(2.5f);
            Picture($"{++m_Count:00}");
            // Checked after the picture, so the last one shows what the dialogue leaves behind.
            if (!Dialogues.IsAnyDialogueActive)
                break;
            Answer();
        }
    }

    /// <summary>
    /// Builds a finished building without the player's steps. The type must be in the database and
    /// have data for level 1.
    /// </summary>
    static void Raise(string a_TypeID)
    {
        Give(3000);
        SingleUpgrade first = BuildingsDatabase.Instance!.GetData(a_TypeID)!.GetUpgradeData(1)!;
        // Marks the events that the first level requires as having happened, before the building
        // is spawned and upgraded.
        foreach (WorldEventRequirement requirement in first.WorldEventRequirements)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(requirement.m_WorldEventID, true);
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(a_TypeID);
        GameEntity_Building building = BuildingManager.SpawnBuilding(a_TypeID)!;
        // The Great Wall has a fixed place of its own. Other buildings go to a free node found
        // from the ground's "Start" mark, whose X and Z give the position on the flat grid.
        if (building.Get<DragBehaviour_GreatWall>() != null)
        {
            building.Owner.Position = GreatWallHelper.Position;
        }
        else
        {
            BuildingGrid grid = BuildingGrid.Instance!;
            BuildingFootprint footprint = building.Get<BuildingFootprint>()!;
            Vector3 start = Ground.Current!.Mark("Start").Position;
            grid.PositionFootprint(footprint, grid.FindFreeNode(footprint, new(start.X, start.Z)), true);
        }
        building.FirstBuildInitialise();
        building.UpgradeComponent.ConfirmUpgrade();
        Wait(2);
    }

    static void ClosePopups()
    {
        // Presses Escape until no popup is left, nine times at most, which is about 19 seconds.
        // The key is held for a moment so that the game can see it down before it goes up.
        for (int tries = 0; tries < 9 && UIManager.Instance!.StackOccupied; tries++)
        {
            Input.KeyDown(Key.Escape);
            Wait(.1f);
            Input.KeyUp(Key.Escape);
            Wait(2);
        }
    }

    /// <summary>
    /// Gives one reply to whatever is on the screen, then returns to Play for the next picture.
    /// Choices are tested before plain lines because the say box is showing in both cases, and the
    /// loop over lines does nothing while choices are open.
    /// </summary>
    void Answer()
    {
        if (IsAnnouncing)
        {
            Click(UIPopup_GenericPopup.Instance!.Owner.Below<UIContent_GenericButton>()!.Owner.Rect!.ScreenCentre);
            // Without this, the next round of Play could find the same announcement still open.
            Until(() => !IsAnnouncing);
        }
        else if (Box.Choices.Any())
        {
            Click(Box.Choices.Last().Owner.Rect!.ScreenCentre);
        }
        else if (Box.IsShowing)
        {
            // Stops at a menu as well as at the end of the lines, so that Play photographs the
            // choices before one is clicked.
            while (Box.IsShowing && !Box.Choices.Any())
                Click("Advance");
            // Shows what the lines have set off, such as fireworks.
            if (!Box.IsShowing && Dialogues.CurrentDialogue is WonderDialogue)
            {
                Wait(2.5f);
                Picture($"{++m_Count:00}");
            }
        }
        else
        {
            Click(HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel);
        }
    }
}
