/*
 * Checks how taps, holds and drags find their target among entities, hint pointers and icon
 * bubbles, and how icons follow the camera and their origin. The constructor builds one scene with
 * camera, island and icon manager, and AddEntity places entities on the ray through the centre of
 * the screen so that they overlap there. Their callbacks write into m_Seen, whose order shows what
 * was reached. Taps go either straight to the PickManager through SelectAtPosition or through
 * simulated Input, which needs frames to run before it takes effect.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class PickingTests : EngineTest
{
    /// <summary>
    /// The middle of a screen of 1280 by 720 pixels, on which the edge positions in the tests below
    /// rest.
    /// </summary>
    static readonly Vector2 s_Centre = new(640, 360);

    readonly List<string> m_Seen = [];
    readonly SceneObject m_Scene;
    readonly PickManager m_Picker;

    public PickingTests()
    {
        Templates.Define(
            "PickingScene",
            """
            <Object at="0 0 0">
              <ScreenBasics/>
              <IslandWorld island="StoneAge"/>
              <UIIconManager/>
            </Object>
            """
        );
        m_Scene = Templates.Make("PickingScene");
        m_Picker = m_Scene.Below<PickManager>()!;
        FrameLoop.Run(.1f);
    }

    /// <summary>Puts a draggable entity under the centre of the screen, at a distance from the camera.</summary>
    GameEntity AddEntity(string a_Name, float a_Distance = 20, int a_Priority = 1)
    {
        // Lying on the ray keeps the entity under the same pixel at any distance, so a_Distance
        // alone decides which of two entities is nearer.
        SceneObject owner = new(a_Name) { Position = Camera.Main!.ScreenToRay(s_Centre).At(a_Distance) };
        owner.Add<SphereCollider>();
        owner.Add<PickVolume>();
        PickableEntity pickable = owner.Add<PickableEntity>();
        pickable.PickPriority = a_Priority;
        // Records the start and the end of a drag but not its movement. The end counts as put back
        // when the picker has no ground position at that moment, and as dropped otherwise.
        pickable.SetDragHandlers(
            _ => m_Seen.Add("lifted"),
            _ => { },
            _ => m_Seen.Add(m_Picker.GroundPosition == null ? "put back" : "dropped")
        );
        GameEntity entity = owner.Add<GameEntity>();
        entity.RegisterOnClickCallback(_ => m_Seen.Add(a_Name));
        return entity;
    }

    /// <summary>Returns where the pointer is drawn.</summary>
    static Vector2 PointAt(GameEntity a_Entity)
    {
        // The pointer is created by ActivatePointer and needs some frames to be placed, so its
        // position is read only after they have run.
        HintTarget target = a_Entity.Owner.Add<HintTarget>();
        target.ActivatePointer();
        FrameLoop.Run(.1f);
        return target.HintPointer!.Owner.Rect!.ScreenCentre;
    }

    /// <summary>
    /// Goes past Input and the interface, so no bubble or button can take this tap. The result
    /// tells whether anything was picked.
    /// </summary>
    bool TapCentre() => m_Picker.SelectAtPosition(new(s_Centre, 0));

    /// <summary>
    /// Leaves the button pressed, so a caller has to release it. The frame between moving and
    /// pressing lets the interface see the pointer at its new place first.
    /// </summary>
    static void Hold(Vector2 a_Pixel, float a_Seconds)
    {
        Input.MoveTo(a_Pixel);
        FrameLoop.Step();
        Input.Press();
        FrameLoop.Run(a_Seconds);
    }

    static void Release()
    {
        Input.Release();
        FrameLoop.Run(.1f);
    }

    [Theory]
    [InlineData(1, 1, "near")]
    [InlineData(2, 1, "far")]
    public void TheLowestPriorityWinsAndThenTheNearest(int a_NearPriority, int a_FarPriority, string a_Picked)
    {
        AddEntity("far", 20, a_FarPriority);
        // Distance decides only between equal priorities: at 1 and 1 the entity at 10 wins, while
        // at 2 and 1 the one at 20 does.
        AddEntity("near", 10, a_NearPriority);
        Assert.True(TapCentre());
        Assert.Equal([a_Picked], m_Seen);
    }

    [Fact]
    public void AModelUnderThePointerBeatsANearerColliderThatIsEmptyThere()
    {
        new SceneObject("Model", AddEntity("far", 20).Owner).Add<Model>().Name = "Hut";
        // The model stands 6 units aside while the collider of its entity stays on the ray. The
        // tap therefore hits the nearer collider but only the farther model.
        SceneObject beside = new("Model", AddEntity("near", 10).Owner) { LocalPosition = new(6, 0, 0) };
        beside.Add<Model>().Name = "Hut";
        Assert.True(TapCentre());
        Assert.Equal(["far"], m_Seen);
    }

    [Fact]
    public void ATapOnAPointerReachesWhatItShowsAndNotWhatLiesBehindIt()
    {
        Vector2 pointer = PointAt(AddEntity("shown"));
        // At distance 30 on the ray through the pointer's pixel, this entity is the one a tap
        // there would find if no pointer were drawn.
        AddEntity("behind").Owner.Position = Camera.Main!.ScreenToRay(pointer).At(30);
        // The first tap takes the pointer away.
        for (int tap = 0; tap < 2; tap++)
            Assert.True(m_Picker.SelectAtPosition(new(pointer, 0)));
        Assert.Equal(["shown", "behind"], m_Seen);
    }

    [Theory]
    [InlineData("creature", 0, "shown")]
    [InlineData("tome", 0, "tome")]
    [InlineData("building", 1, "building")]
    public void ATapOnWhatAPointerShowsDoesNotReachACreatureInFrontOfIt(string a_Front, int a_Priority, string a_FirstPicked)
    {
        GameEntity shown = AddEntity("shown");
        GameEntity front = AddEntity(a_Front, 10, a_Priority);
        // The agent is the only thing that sets the creature apart from the tome, which has the
        // same distance and priority. The pointer's target wins over the first and loses to the
        // second.
        if (a_Front == "creature")
            front.Owner.Add<NavigationAgent>();
        // Both get the same model, so the preference for a model under the pixel favours neither.
        foreach (GameEntity entity in (GameEntity[])[shown, front])
            new SceneObject("Model", entity.Owner).Add<Model>().Name = "Hut";
        PointAt(shown);
        Assert.True(TapCentre());
        // Now the pointer is gone.
        HintTarget.ClearActivePointer();
        Assert.True(TapCentre());
        Assert.Equal([a_FirstPicked, a_Front], m_Seen);
    }

    [Fact]
    public void ATapOnAPointerDoesNotReachABubbleBehindIt()
    {
        Vector2 pointer = PointAt(AddEntity("shown"));
        // The origin is 50 pixels away from the pointer so that the button of the bubble, which is
        // drawn off its origin, covers the pointer's pixel. The assertion on ControlAt proves the
        // overlap, without which the test would show nothing.
        UIIconBubble bubble = UIIconManager.Instance!.SpawnBubble(
            UIIconType.eQuestionMark,
            new("behind") { Position = Camera.Main!.ScreenToRay(pointer - new Vector2(0, 50)).At(30) },
            default,
            a_OnClick: () => m_Seen.Add("bubble")
        )!;
        FrameLoop.Run(.5f);
        Assert.Equal(bubble.Button, Interface.ControlAt(pointer));
        for (int tap = 0; tap < 2; tap++)
        {
            // Uses Input and not SelectAtPosition because a bubble is a control of the interface.
            Hold(pointer, .1f);
            Release();
            // The second half of a double click would reach neither.
            FrameLoop.Run(Interface.DOUBLE_CLICK_SECONDS);
        }
        Assert.Equal(["shown", "bubble"], m_Seen);
    }

    [Fact]
    public void TheWhitelistAndTheVolumeBothMustAllowAPick()
    {
        AddEntity("near", 10);
        GameEntity far = AddEntity("far");
        // An enabled whitelist with no entries blocks every pick. Once the far entity is listed,
        // it is picked through the nearer one that is not.
        m_Picker.EnableSelectionWhitelist();
        Assert.False(TapCentre());
        m_Picker.AddToSelectionWhitelist(far);
        Assert.True(TapCentre());
        far.Get<PickVolume>()!.Interactable = false;
        Assert.False(TapCentre());
        Assert.Equal(["far"], m_Seen);
    }

    [Theory]
    [InlineData("release", "dropped")]
    [InlineData("picker off", "put back")]
    [InlineData("scene input off", "put back")]
    [InlineData("touch cancelled", "put back")]
    [InlineData("entity destroyed", null)]
    public void HoweverADragEndsTheIconsReturnAndTheNextDragWorks(string a_How, string? a_Outcome)
    {
        GameEntity entity = AddEntity("hut");
        Canvas icons = UIIconManager.Instance!.IconCanvas;
        // Holding for .7 seconds lifts the entity, and the icons are hidden for as long as the
        // drag lasts.
        Hold(s_Centre, .7f);
        Assert.False(icons.Enabled);

        m_Picker.DisableInput = a_How == "picker off";
        SceneInputManager.Instance!.DisableInput = a_How == "scene input off";
        if (a_How == "touch cancelled")
            Input.Cancel();
        if (a_How == "entity destroyed")
            entity.Owner.Destroy();
        // Lets the interruption end the drag before the button goes up, so the release that
        // follows must not report a second outcome. In the plain release case nothing has happened
        // yet, and Release itself drops the entity.
        FrameLoop.Run(.1f);
        Release();
        Assert.Equal(a_Outcome == null ? ["lifted"] : ["lifted", a_Outcome], m_Seen);
        Assert.True(icons.Enabled);

        m_Picker.DisableInput = false;
        SceneInputManager.Instance.DisableInput = false;
        // Stands nearer than the first entity, which may still be there, and proves that no state
        // of the broken drag blocks a new one.
        AddEntity("next", 10);
        Hold(s_Centre, .7f);
        Release();
        Assert.Equal(["lifted", "dropped"], m_Seen.TakeLast(2));
    }

    [Fact]
    public void RestingAtAnEdgeScrollsThatWayAfterASecond()
    {
        AddEntity("hut");
        CameraController camera = m_Scene.Below<CameraController>()!;
        Vector3 start = camera.PivotCurrentPosition;
        Hold(s_Centre, .7f);
        // This is 10 pixels from the right edge. After .8 seconds the camera must still rest, and
        // after 1.2 it must have moved.
        Input.MoveTo(new(1270, 360));
        FrameLoop.Run(.8f);
        Assert.Equal(start, camera.PivotCurrentPosition);
        FrameLoop.Run(.4f);
        Vector3 right = Vector3.Transform(Vector3.UnitX, camera.MainCamera.Owner.Rotation);
        // The dot product of two unit vectors is 1 only when they point the same way, so this
        // checks the direction and leaves the distance open.
        Assert.Equal(1, Vector3.Dot(right, Vector3.Normalize(camera.PivotCurrentPosition - start)), .01f);
        Release();
    }

    [Fact]
    public void AClickOverrideRunsOnceAndMayRegisterTheNext()
    {
        GameEntity entity = AddEntity("hut");
        // The first call runs the outer handler, which registers the inner one. Clearing the
        // handlers after the call instead of before it would lose that registration, and the
        // second call would add nothing.
        entity.m_OnClick_OverrideE += () => entity.m_OnClick_OverrideE += () => m_Seen.Add("second");
        entity.OnClickOverrideE();
        Assert.Empty(m_Seen);
        entity.OnClickOverrideE();
        entity.OnClickOverrideE();
        Assert.Equal(["second"], m_Seen);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("Icons/pebble")]
    public void ADoubleClickOnABubbleCollectsOnceAndDoesNotReachTheWorld(string? a_Particle)
    {
        GameEntity entity = AddEntity("hut");
        UIIconBubble bubble = UIIconManager.Instance!.SpawnBubble(
            UIIconType.eGold,
            entity.Owner,
            default,
            -1,
            Collect,
            a_ParticleSprite: a_Particle
        )!;
        entity.AlertBubble = bubble;
        FrameLoop.Run(.5f);
        Vector2 pixel = bubble.Button.Owner.Rect!.ScreenCentre;
        Assert.Equal(s_Centre.X, pixel.X, 1f);
        // Two short clicks with a single frame between them, so the second comes while the bubble
        // is on its way out. It must neither collect again nor fall through to the entity, which
        // would add "hut".
        for (int click = 0; click < 2; click++)
        {
            Hold(pixel, .02f);
            Input.Release();
            FrameLoop.Step();
        }
        FrameLoop.Run(1);
        Assert.Equal(["collected"], m_Seen);
        Assert.False(bubble.IsAlive());

        void Collect()
        {
            m_Seen.Add("collected");
            entity.AlertBubble = null;
        }
    }

    [Fact]
    public void IconsGoWithTheirOriginAndABarWithoutATimerGoesAtOnce()
    {
        SceneObject origin = new("Origin");
        UIIconManager icons = UIIconManager.Instance!;
        UIIconBubble bubble = icons.SpawnBubble(UIIconType.eFood, origin, default)!;
        UIProgressBar bar = icons.SpawnProgressBar(origin, "unknown", default)!;
        FrameLoop.Run(.1f);
        Assert.True(bubble.IsAlive());
        // The bar has no WaitTimer and is gone after the first frames, while its origin still
        // lives.
        Assert.False(bar.IsAlive());
        origin.Destroy();
        FrameLoop.Run(.1f);
        Assert.False(bubble.IsAlive());
    }

    [Theory]
    [InlineData(124, .5f)]
    [InlineData(62, 1)]
    [InlineData(24, 1)]
    public void AProgressBarGrowsWithTheZoomUpToItsFullSize(float a_Distance, float a_Scale)
    {
        // The three cases fit 62 divided by the distance, with 1 as the upper limit: 62 / 124 is
        // .5, and 62 / 24 would be above 1.
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        CameraControllerStateObject view = camera.GetCurrentState();
        camera.SetCurrentState(new(view.PivotPosition, view.Rotation, view.Tilt, a_Distance));
        UIProgressBar bar = UIIconManager.Instance!.SpawnProgressBar(new("Origin"), "clearing", default)!;
        DateTime now = ServerManager.GetEstimatedServerTimeNow();
        // Without a timer the bar would remove itself before its scale could be read.
        bar.WaitTimer = new("clearing", now, now.AddHours(1));
        FrameLoop.Step();
        Assert.Equal(a_Scale, bar.Root.LocalScale.X, .001f);
    }

    [Fact]
    public void ABoundFollowerStopsAtTheBorderAndNamesTheEdge()
    {
        Templates.Define(
            "Follower",
            """<Object size="10 10" with="FollowTransformWithProjectionOffset" snapToEdge="true" boundWithinScreen="true" boundBorder="20 20"/>"""
        );
        SceneObject element = Templates.Make("Follower", UIIconManager.Instance!.PointerCanvas.Owner);
        FollowTransformWithProjectionOffset follower = element.Get<FollowTransformWithProjectionOffset>()!;
        follower.SetTargetPosition(Camera.Main!.ScreenToRay(new(3000, 300)).At(30));
        FrameLoop.Run(.1f);
        // The target lies far beyond the right side. The centre stops at 1280 - 20 = 1260, while
        // the height of 300 is within the border and stays.
        Assert.Equal(0, Vector2.Distance(new(1260, 300), element.Rect!.ScreenCentre), .5f);
        Assert.Equal(FollowTransformWithProjectionOffset.EdgeOfScreen.RIGHT, follower.Edge);
    }
}
