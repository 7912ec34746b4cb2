namespace Pobbles.Game;

/// <summary>An enemy tower of the Dynasty island. Its state is derived from the event log of the island's owner.</summary>
public sealed class GameEntity_DynastyIslandTower : GameEntity
{
    public enum TowerState
    {
        Blocked,
        Exposed,
        BeingCaptured,
        Captured,
    }

    Model m_Model;

    /// <summary>Counted from 1.</summary>
    public int TowerID { get; private set; }

    public GameEntity_FlimboDynastyGeneral? Capturer
    {
        get => field.OrNone();
        private set;
    }

    /// <summary>The obstacle that blocks the way. Null once it is cleared, and for the first tower, which the story opens.</summary>
    public GameEntity_Obstacle? Barrier =>
        ObstaclesManager.Instance!.GetAllObstacles().Find(a_Obstacle => a_Obstacle.DBData.m_WorldEventID == ExposedEventID);

    public string ExposedEventID => Constants.EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX + TowerID;
    public string CapturedEventID => Constants.EVENT_STR_DYNASTY_TOWER_CAPTURED_PREFIX + TowerID;

    public TowerState State
    {
        get
        {
            GameEventManager events = GameEventManager.CurrentPlayerInstance!;
            if (events.IsEventRecorded(CapturedEventID))
                return TowerState.Captured;
            if (!events.IsEventRecorded(ExposedEventID))
                return TowerState.Blocked;
            return Capturer != null ? TowerState.BeingCaptured : TowerState.Exposed;
        }
    }

    protected override void OnCreated() => RegisterOnClickCallback(OnClicked);

    public void Init(int a_TowerID)
    {
        TowerID = a_TowerID;
        SetHintTargetID($"DynastyAge.Tower.{a_TowerID}");
        CheckState();
    }

    /// <summary>The model's second level flies the player's flag.</summary>
    public void CheckState() => m_Model.Level = State == TowerState.Captured ? 2 : 1;

    public void StartBeingCaptured(GameEntity_FlimboDynastyGeneral a_General) => Capturer = a_General;

    public void CaptureTower()
    {
        Capturer = null;
        Log.Info($"Dynasty Island Tower {TowerID} captured!");
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        events.RecordGameEvent(CapturedEventID, true);
        events.RecordGameEvent(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED, true);
        CheckState();
        ParticleFactory.SpawnParticleSystem("Confetti", Owner).Play();
    }

    void OnClicked(Component? a_Source)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        if (Capturer is { IsReadyToCapture: true } general)
            general.ConfirmCapture();
        else
            UIPopup_DynastyTowerInfo.Instance!.Open(this);
    }
}
