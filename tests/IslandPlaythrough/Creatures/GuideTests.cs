/*
 * Checks the creatures that carry the story: the sleeping guide, the cave where he is found, the
 * creatures that call for a story step, and the Great Artist with his statues. Most tests bring
 * about a state by completing progression points or recording events, then read the alert bubble,
 * the guide's wakefulness and whether input works. Waking the guide takes input away and falling
 * asleep gives it back, so tests wait for both. Static properties look objects up on each use,
 * which keeps them valid after a restart.
 */
using static Pobbles.Game.EProgressionPoint;

namespace Pobbles.IslandPlaythrough;

public sealed class GuideTests : Computer
{
    /// <summary>
    /// The argument true lets the search find the guide while his object is inactive, which the
    /// first test relies on when it asserts that he is hidden.
    /// </summary>
    static GameEntity_Guide Guide => Scenes.Find<GameEntity_Guide>(true)!;
    static ProgressionPointManager Gates => ProgressionPointManager.Instance!;

    [Theory]
    [InlineData(Era.StoneAge, "StoneAge.Obstacle.17")]
    [InlineData(Era.BronzeAge, "BronzeAge.Obstacle.16")]
    public void AGuideAppearsBehindItsObstacleAndGivesInputBackAfterATap(Era a_Era, string a_Obstacle)
    {
        StartOnIsland();
        GoToEra(a_Era);
        Assert.False(Guide.Owner.Active);
        ClearAtOnce(Obstacles.GetActiveObstacleEntity(a_Obstacle)!);
        Assert.True(Guide.Owner.Active);
        Assert.NotNull(Guide.AlertBubble);

        FrameLoop.Run(5);
        // The camera is brought to the guide first, because a tap on a world point needs that
        // point on the screen. The tap aims one unit above his position, at his body and not at
        // the ground.
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(Guide.Owner.Position, 0, 30, 60));
        FrameLoop.Run(1);
        TapWorld(Guide.Owner.Position + System.Numerics.Vector3.UnitY);
        // Comparing a pair checks both halves at the same moment: he is awake while input is still
        // off.
        Assert.Equal((true, false), (Guide.IsAwake, InputWorks));
        // No story step can start here, so the guide goes back to sleep.
        WaitFor(() => !Guide.IsAwake && InputWorks, 5);
        Assert.NotNull(Guide.AlertBubble);
    }

    [Fact]
    public void ADialogueTakesOverWakingAndIsToldOfSleep()
    {
        StartWithZuv();
        // The handlers write to one list, so the final comparison checks which were called, how
        // often and in what order. With an awake override attached, the plain awake handler must
        // stay silent, whereas falling asleep calls the override and then the plain handler.
        List<string> calls = [];
        Guide.m_OnEnterAwakeStateOverrideE += () => calls.Add("awake override");
        Guide.m_OnEnterAwakeStateE += () => calls.Add("awake");
        Guide.m_OnEnterSleepStateE += () => calls.Add("sleep");
        Guide.m_OnEnterSleepStateOverrideE += () => calls.Add("sleep override");
        Guide.OnEvent_Click(null);
        FrameLoop.Run(4);
        Assert.True(Guide.IsAwake && InputWorks);

        // The dialogue and its progression point both send him to sleep.
        Guide.BeginFallAsleepSequence();
        Gates.CompleteProgressionPoint(StoneAge_CompletedProfessorZuvQuiz, false);
        WaitFor(() => InputWorks, 5);
        // He already sleeps here. A further request must neither take input away nor add another
        // entry to the list.
        Guide.BeginFallAsleepSequence();
        Assert.True(InputWorks);
        Assert.Equal(["awake override", "sleep override", "sleep"], calls);
    }

    [Theory]
    [InlineData(StoneAge_CompletedProfessorZuvQuiz)]
    [InlineData(StoneAge_TransitionToBronzeAge)]
    public void ZuvRepeatsAStepWhoseResultIsMissing(EProgressionPoint a_Point)
    {
        StartWithZuv();
        // The point is marked as completed without the thing it should have led to. A click must
        // notice this and take the completion back, so that the step can be played again.
        Gates.CompleteProgressionPoint(a_Point, true);
        Assert.Null(Guide.AlertBubble);
        Guide.OnEvent_Click(null);
        WaitFor(() => InputWorks, 5);
        Assert.False(Gates.IsProgressionPointCompleted(a_Point));
    }

    [Fact]
    public void TheCaveInvitesATapInEachSceneUntilZuvIsFound()
    {
        // A function and not a variable, because the restart replaces the scene and a cave kept
        // from before would be stale.
        static GameEntity Cave() => Scenes.Find<GameEntity_PointOfInterest_ZuvCave>()!;
        StartOnIsland();
        Assert.NotNull(Cave().AlertBubble);
        Cave().OnEvent_Click(null);
        Assert.Null(Cave().AlertBubble);
        Restart();
        Assert.NotNull(Cave().AlertBubble);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV, true);
        Assert.Null(Cave().AlertBubble);
    }

    [Theory]
    [InlineData(Era.DynastyAge, "GuanYu", DynastyAge_AllTowersCaptured, DynastyAge_Quiz)]
    [InlineData(Era.DynastyAge, "GuanYu", DynastyAge_BuiltGreatWall, DynastyAge_TransitionToNextAge)]
    [InlineData(Era.RenaissanceAge, "GreatArtist", RenaissanceAge_BuiltAllMasterpieces, RenaissanceAge_Quiz)]
    [InlineData(Era.RenaissanceAge, "GreatArtist", RenaissanceAge_BuiltPolazzo, RenaissanceAge_TransitionToNextAge)]
    public void AStoryCreatureCallsForItsStepUntilItIsDone(
        Era a_Era,
        string a_Type,
        EProgressionPoint a_Before,
        EProgressionPoint a_Step
    )
    {
        StartOnIsland();
        GoToEra(a_Era);
        GameEntity_Flimbo creature = FlimboManager.Instance!.SpawnFlimbo($"{a_Era}.Flimbo.{a_Type}", a_Type, true)!;
        // Only the yellow exclamation mark counts as a call. Another kind of bubble, or none,
        // gives false.
        bool IsCalling() => creature.AlertBubble is UIIconBubble { IconType: UIIconType.eExclamationMark_Yellow };
        FrameLoop.Run(1);
        Assert.False(IsCalling());
        // Each case names the point that makes the step due and then the step itself. The call
        // must begin with the first and end with the second, without a frame in between.
        Gates.CompleteProgressionPoint(a_Before, true);
        Assert.True(IsCalling());
        Gates.CompleteProgressionPoint(a_Step, true);
        Assert.False(IsCalling());
        // With no step left to play, a click falls back to the ordinary information popup.
        creature.OnEvent_Click(null);
        Assert.True(UIPopup_FlimboInfo.Instance!.Active);
    }

    [Fact]
    public void TheGreatArtistsLevelDecidesWhoWalksAndWhoseStatueShows()
    {
        StartOnIsland();
        GoToEra(Era.RenaissanceAge);
        FlimboManager.Instance!.SpawnFlimbo("RenaissanceAge.Flimbo.GreatArtist", "Artist", true)!.FlimboUpgradable.CurrentLevel =
            2;
        // The level was set directly, so it is saved by hand before the restart reads it back.
        FlimboManager.Instance.SaveData();

        Restart();
        // The query is lazy and runs inside the assertion below. At level 2 the first two statues
        // are shown normally and the third is still a silhouette.
        IEnumerable<Shade> statues = Scenes
            .FindAll<GreatArtistSilhouette>()
            .Select(a_Statue => a_Statue.Owner.Find("Figure")!.Get<Model>()!.Shade);
        Assert.Equal([Shade.Normal, Shade.Normal, Shade.Silhouette], statues);
        Assert.Single(Scenes.FindAll<GameEntity_GreatArtistDummy>()).OnEvent_Click(null);
        // The dummy is not a creature of its own: clicking it must open the popup for the real
        // Great Artist.
        Assert.Equal(GameEntity_GreatArtistDummy.GreatArtist, UIPopup_FlimboInfo.Instance!.Activator);
    }

    void StartWithZuv()
    {
        StartOnIsland();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV, true);
        // Recording the event is followed by this call so that the guide looks at his conditions
        // again and appears.
        Guide.CheckForActivate();
    }
}
