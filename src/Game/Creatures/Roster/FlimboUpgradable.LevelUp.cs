using System.Collections;

namespace Pobbles.Game;

// The staged level-up: intro, new level, outro. The player's input is off meanwhile.
public sealed partial class FlimboUpgradable
{
    const float LEVEL_UP_ZOOM = 30;

    /// <summary>In seconds.</summary>
    [Authored]
    float m_LevelUpIntroDuration = 1,
        m_LevelUpOutroDuration = 1;

    Routine? m_LevelUpCoroutine;
    InputLock InputLock => field ??= new(this);

    public event Action? m_OnUpgradeBeganEvent,
        m_OnUpgradeAppliedEvent,
        m_OnUpgradeCompleteEvent;

    public float LevelUpIntroDuration => m_LevelUpIntroDuration;
    public float LevelUpOutroDuration => m_LevelUpOutroDuration;
    public bool IsLevellingUp => m_LevelUpCoroutine is { Running: true };

    /// <summary>Does nothing during a level-up, or without enough experience and wisdom.</summary>
    public void StartUpgrade()
    {
        if (IsLevellingUp || !HasExpRequiredToLevel() || !HasCurrencyRequiredToLevel())
            return;
        m_OnUpgradeBeganEvent.Raise();
        // Runs on the event hub, so that input returns even if the creature is hidden meanwhile.
        m_LevelUpCoroutine = StaticBehaviourEvents.Instance?.StartRoutine(LevelUpSequence());
    }

    public void ReenableInputIfThisObjectDisabledInput() => InputLock.Release();

    protected override void OnDestroyed()
    {
        m_LevelUpCoroutine?.Stop();
        ReenableInputIfThisObjectDisabledInput();
    }

    IEnumerator LevelUpSequence()
    {
        CameraController? camera = SceneInputManager.Instance?.CameraController;
        CameraControllerStateObject? view = null;
        try
        {
            InputLock.Block(InputAreas.Screens | InputAreas.Picking);
            view = MoveCloser(camera);
            yield return Wait.Seconds(m_LevelUpIntroDuration);
            ApplyUpgrade();
            yield return Wait.Seconds(m_LevelUpOutroDuration);
        }
        finally
        {
            // An exception must not leave the child without input.
            ReenableInputIfThisObjectDisabledInput();
            // The HUD has looked as usual. A story step that was waiting may begin in the next frame, and comes first.
            Delay.Frames(2, Interface.ClickMissed, this);
            camera?.StartCinematicPanEvent(view, a_ClampToRest: true);
            m_LevelUpCoroutine = null;
            m_OnUpgradeCompleteEvent.Raise();
        }
    }

    /// <summary>Shows the creature, and returns the view to go back to; null if a story or another film has the camera.</summary>
    CameraControllerStateObject? MoveCloser(CameraController? a_Camera)
    {
        GameEntity creature = Get<GameEntity>()!;
        // A story has moved the camera to the creature, which may have walked behind something since.
        bool isShownByStory =
            ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == true && !PickManager.Instance!.IsCovered(creature);
        if (a_Camera is not ({ IsInCinematicPanEvent: false } or { IsFollowing: true }) || isShownByStory)
            return null;
        CameraControllerStateObject view = a_Camera.GetCurrentState();
        CameraControllerStateObject rest = a_Camera.ClampToRest(view);
        CameraControllerStateObject close = new(Owner.Position, rest.Rotation, rest.Tilt, LEVEL_UP_ZOOM);
        close = a_Camera.FindClearView(creature, close, a_PrefersWhole: true);
        a_Camera.StartCinematicPanEvent(Owner, false, close.Rotation, close.Tilt, close.Zoom);
        return view;
    }

    /// <summary>Pays and raises the level in one step, so that closing the game cannot separate the two.</summary>
    void ApplyUpgrade()
    {
        if (GetNextUpgrade() is not { } next || !HasCurrencyRequiredToLevel())
            return;
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, -next.m_WisdomCost);
        CurrentLevel = next.m_Level;
        AnalyticsManager.Pobble_Upgrade(next.m_Level, next.m_WisdomCost, Wisdom);
        AnalyticsManager.PobbleLevelUp(EntityUniqueID, next.m_Level);
        m_OnUpgradeAppliedEvent.Raise();
    }
}
