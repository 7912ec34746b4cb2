using System.Numerics;

namespace Pobbles.Game;

/// <summary>A building on the island. <see cref="DBData_Building.GetInstance"/> creates it.</summary>
public partial class GameEntity_Building : GameEntity
{
    WaitTimeManager? m_LocalTimers;

    /// <summary>Raised when something that the save or a screen shows has changed.</summary>
    public event Action? OnBuildingDataChangedE;

    /// <summary>It can be set only once, and gives the building its size, model and levels.</summary>
    public string EntityTypeID
    {
        get;
        set
        {
            if (field != "")
                return;
            field = value;
            UpgradeComponent.UpgradableID = value;
            BuildingFootprint.Dimensions = Data.m_GridDimensions;
        }
    } = "";

    /// <summary>The number within the type; -1 until the building is first placed. It can be set only once.</summary>
    public int UniqueID
    {
        get;
        set
        {
            if (field >= 0 || value < 0)
                return;
            field = value;
            EntityUniqueID = $"{EntityTypeID}:{value}";
            UpgradeComponent.UniqueUpgradableTag = EntityUniqueID + ":Upgrade";
            UpdateHintTargetID();
        }
    } = -1;

    /// <summary>Such as "Building.StoneAge.Workshop:3"; empty until the building is first placed.</summary>
    public string EntityUniqueID { get; private set; } = "";

    public BuildingFootprint BuildingFootprint { get; private set; } = null!;
    public UpgradableBuilding UpgradeComponent { get; private set; } = null!;
    public DBData_Building Data => UpgradeComponent.DBData!;
    public BuildingCategory BuildingCategory => Data.m_Category;
    public BuildingType BuildingType => Data.m_Type;

    /// <summary>The low and high corner of the ground that it stands on.</summary>
    public (Vector2 Low, Vector2 High) GroundCovered
    {
        get
        {
            Vector2 middle = new(Owner.Position.X, Owner.Position.Z);
            return (middle - BuildingFootprint.Size / 2, middle + BuildingFootprint.Size / 2);
        }
    }

    AIActivityTarget DefaultActivityTarget => field ??= Templates.Make("ExamineActivity", Owner).Get<AIActivityTarget>()!;
    AIActivityTarget ConstructionActivityTarget =>
        field ??= Templates.Make("ConstructionActivity", Owner).Get<AIActivityTarget>()!;

    int Level => UpgradeComponent.CurrentLevel;
    SingleBuildingCollaborationData? Collaboration => Registry.GetCollaborationData(EntityUniqueID);

    static BuildingManager Registry => BuildingManager.Instance!;
    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static string EraCurrencyID => SceneEraHelper.CurrentEra.Currency();
    protected static bool IsOnOwnIsland => ServerSaveDataManager.IsInLocalPlayerInstance;

    protected override void OnCreated()
    {
        base.OnCreated();
        BuildingFootprint = Owner.Add<BuildingFootprint>();
        UpgradeComponent = Owner.Add<UpgradableBuilding>();
        UpgradeComponent.OnUpgradeBeganEvent += OnEvent_StartUpgrade;
        UpgradeComponent.OnUpgradeCompleteEvent += OnEvent_UpgradeCompleted;
        UpgradeComponent.OnUpgradeConfirmedEvent += OnEvent_UpgradeConfirmed;
        UpgradeComponent.OnUpgradeCancelledEvent += RestoreState;
        Owner.Add<HintTarget>();
        Owner.Add<BoxCollider>();
        Owner.Add<PickVolume>();
        Owner.Add<PickableEntity>();
        AddDragBehaviour();
        RegisterOnClickCallback(OnTapped);
        m_LocalTimers = WaitTimeManager.LocalPlayerInstance;
        m_LocalTimers?.OnWaitTimerFinishedE += OnWaitTimerFinished;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_LocalTimers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;
    }

    protected virtual void AddDragBehaviour() => Owner.Add<DragBehaviour_Building>();

    public override void UpdateHintTargetID() => SetHintTargetID(EntityUniqueID);

    public void OnEvent_BuildingDataChanged() => OnBuildingDataChangedE.Raise();

    /// <summary>Puts the building on the grid with its main node at a cell. Returns false if it does not fit there.</summary>
    public virtual bool AttachAt(Coordinate_Int a_Cell) =>
        BuildingGrid.Instance!.PositionFootprint(BuildingFootprint, a_Cell.x, a_Cell.y, true);

    /// <summary>Restores everything but the place, which <see cref="AttachAt"/> has set.</summary>
    public void InitializeFromSerializedBuildingData(SingleBuildingData a_Record)
    {
        UniqueID = a_Record.UniqueID;
        m_IsDestroyed = a_Record.Destroyed;
        if (m_IsDestroyed)
            RemoveTimer(GetRepairTimerTag());
        PayoutWaitTimer = WaitTimeManager.CurrentPlayerInstance!.GetWaitTimer(PayoutTimerTag);
        RepairWaitTimer = WaitTimeManager.CurrentPlayerInstance.GetWaitTimer(GetRepairTimerTag());
        UpgradeComponent.InitializeFromSerializedBuildingData(a_Record);
        RestoreState();
    }

    /// <summary>Brings the model, the payout and the bubble in line with the level, the timers and the damage.</summary>
    void RestoreState()
    {
        if (m_IsDestroyed)
        {
            InstantiateRubble();
        }
        else if (IsRepairing() || UpgradeComponent.IsUpgrading || Level == 0)
        {
            InstantiateModel(s_ConstructionModel, false);
        }
        else
        {
            InstantiateModel(GetModelForLevel(Level), false);
            Resume();
            if (PayoutWaitTimer == null)
                ResetPayoutTimer();
        }
        CheckForDisplayBubbleIcons();
        UpdateActivityTarget();
    }

    /// <summary>Creatures watch a building while it is being built, and admire it otherwise.</summary>
    void UpdateActivityTarget()
    {
        bool isBuilding = UpgradeComponent.WaitTimer is { HasTimeRemaining: true };
        ConstructionActivityTarget.SetOffered(isBuilding);
        DefaultActivityTarget.SetOffered(!isBuilding);
    }

    /// <summary>Half of what the levels have cost in the era's currency, rounded up. A running upgrade counts.</summary>
    public int CalculateRepurchasePrice()
    {
        int paidLevels = Level + (UpgradeComponent.IsUpgrading ? 1 : 0);
        int total = Data.Upgrades.Where(a_Row => a_Row.m_Level <= paidLevels).Sum(a_Row => a_Row.GetUpgradeCost(EraCurrencyID));
        return (total + 1) / 2;
    }

    /// <summary>Returns false if the building is unique or has already been sold.</summary>
    public bool SellBuilding()
    {
        if (Data.m_IsUnique || Registry.GetBuilding(EntityUniqueID) != this)
            return false;
        // The child has agreed to this price, so it is paid even above the currency's cap.
        Purse.AddCurrency(EraCurrencyID, CalculateRepurchasePrice(), a_AllowOvercap: true);
        Particles.Once("SmokeRingPuffs", Owner.Position);
        Particles.Once("CollectGold", Owner.Position);
        RemoveFromIsland();
        Registry.AnyBuildingConditionChanged();
        return true;
    }

    /// <summary>Destroys the building and removes all that is saved about it.</summary>
    internal void RemoveFromIsland()
    {
        Registry.UnregisterBuilding(this);
        BuildingFootprint.DetachFromGrid();
        RemoveTimer(PayoutTimerTag);
        RemoveTimer(GetRepairTimerTag());
        UpgradeComponent.DestroyAllWaitTimers();
        UpgradesManager.CurrentPlayerInstance!.RemoveUpgradable(UpgradeComponent.UpgradingTag);
        Owner.Destroy();
    }

    static void RemoveTimer(string a_Name)
    {
        WaitTimeManager timers = WaitTimeManager.CurrentPlayerInstance!;
        if (timers.GetWaitTimer(a_Name) != null)
            timers.RemoveWaitTimer(a_Name, false);
    }

    void OnWaitTimerFinished(WaitTimer a_Timer)
    {
        if (a_Timer == PayoutWaitTimer && UpgradeComponent.IsUpgrading)
            ClearPayoutTimer();
        else if (a_Timer == PayoutWaitTimer || a_Timer == RepairWaitTimer)
            CheckForDisplayBubbleIcons();
        OnEvent_BuildingDataChanged();
    }
}
