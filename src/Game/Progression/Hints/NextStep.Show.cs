using System.Numerics;

namespace Pobbles.Game;

public readonly partial record struct NextStep
{
    /// <summary>A pointer in another screen outlasts the present screen closing and that screen opening.</summary>
    const int STACK_CHANGES_TO_OTHER_SCREEN = 2;
    const float ZOOM = 30;

    /// <summary>Keeps a large building in view, even while only its scaffolding stands.</summary>
    const float ZOOM_PER_WIDTH = 6;
    const float MIN_TURN_DEGREES = 5;
    const float MAX_TURN_DEGREES = 15;

    /// <summary>
    /// Where on the screen the text appears, as shares of its size: clear of the build menu, and below a target on the island,
    /// whose pointer hangs above it.
    /// </summary>
    static readonly Vector2 s_TextPlace = new(.5f, .78f);
    static readonly Vector2 s_TextPlaceOnIsland = new(.5f, .2f);

    /// <summary>
    /// Opens the screen with the target, or turns the camera to it, and points at it once the present screen has closed. Returns
    /// false if there is no target.
    /// </summary>
    /// <param name="a_AutoDisable">Hides the pointer after five seconds.</param>
    /// <param name="a_Pointer">The pointer's template. Null for the target's own.</param>
    public bool Show(bool a_AutoDisable = false, string? a_Pointer = null)
    {
        if (Target is not { } target)
            return false;
        target.IsUntilScreenOpens = IsOnScreen;
        if (target.Get<UIBuildingTab>() is { } card)
        {
            UIBuildMenu menu = card.Owner.Above<UIBuildMenu>()!;
            menu.OpenMenuAtTab(card.BuildingTypeID, true, a_AutoDisable, STACK_CHANGES_TO_OTHER_SCREEN);
        }
        else if (target.Owner.Above<UIPopup_TomeInfo>() is { } collection)
        {
            collection.Open();
            target.ActivateOnUIStackChangeEvent(a_AutoDisable, null, null, a_Pointer, STACK_CHANGES_TO_OTHER_SCREEN);
        }
        else
        {
            if (target.Owner.Rect == null)
                TurnCameraTo(target);
            if (UIManager.Instance!.StackOccupied)
                target.ActivateOnUIStackChangeEvent(a_AutoDisable, null, null, a_Pointer);
            else
                target.ActivatePointer(1, a_Pointer);
        }
        if (Text != "")
            Interface.ShowTip(Text, Camera.Screen * (target.Owner.Rect == null ? s_TextPlaceOnIsland : s_TextPlace));
        return true;
    }

    static void TurnCameraTo(HintTarget a_Target)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // The camera may still look from above or from the side at an earlier quest's target.
        CameraControllerStateObject start = camera.ClampToRest(camera.GetCurrentState());
        float turn = Chance.Between(MIN_TURN_DEGREES, MAX_TURN_DEGREES);
        float rotation = camera.DefaultView.Rotation + (Chance.Share() < .5f ? -turn : turn);
        float width = a_Target.Owner.Above<GameEntity_Building>()?.BuildingFootprint.Size.X ?? 0;
        float zoom = MathF.Max(ZOOM, ZOOM_PER_WIDTH * width);
        CameraControllerStateObject view = new(a_Target.TargetWorldTransform.Position, rotation, start.Tilt, zoom);
        if (a_Target.Owner.Above<GameEntity>() is { } entity)
            view = camera.FindClearView(entity, view);
        // It might walk behind a house before the child taps it. From the steepest view it may still be hidden: let it walk out.
        if (view.Tilt < CameraView.OVERHEAD_TILT)
            a_Target.Owner.Above<GameEntity_FlimboBase>()?.AIManager.WaitForPlayer(HintTarget.FOLLOW_SECONDS);
        SceneObject shown = a_Target.TargetWorldTransform;
        camera.StartCinematicPanEvent(shown, true, view);
        // A creature that walks on must not take the view along once the child is busy with something else.
        a_Target.m_OnDeactivatedE += () => camera.StopFollowing(shown);
    }
}
