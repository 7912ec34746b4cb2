using System.Numerics;

namespace Pobbles.Game;

/// <summary>A creature of the roster on the island. A tap opens its popup, and a bubble shows what it needs.</summary>
public partial class GameEntity_Flimbo : GameEntity_FlimboBase
{
    /// <summary>The happiness from which a creature looks happy, and up to which it looks sad.</summary>
    public const float HAPPY = .7f,
        SAD = .2f;
    const float MOOD_BUBBLE_SECONDS = 10;

    FlimboModel? m_ModelAnimatorPrefabOverride;

    public FlimboUpgradable FlimboUpgradable => Get<FlimboUpgradable>()!;

    /// <summary>The model that the creature has now: the override, or its own at its level.</summary>
    public FlimboModel? CurrentModel => m_ModelAnimatorPrefabOverride ?? GetModelPrefabForLevel(FlimboUpgradable.CurrentLevel);

    /// <summary>True from the departure until the reward has been collected.</summary>
    public bool IsExploring => ExplorationManager.Instance?.FlimboInExploration(FlimboUpgradable.EntityUniqueID) == true;

    /// <summary>From the creature's feet to the tip of its bubble.</summary>
    protected static Vector3 BubbleOffset => new(0, 2.6f, 0);

    protected override void OnCreated()
    {
        base.OnCreated();
        FlimboUpgradable.m_OnExpGainedEvent += OnEvent_ExpGained;
        FlimboUpgradable.m_OnUpgradeBeganEvent += OnEvent_StartLevelUp;
        FlimboUpgradable.m_OnUpgradeAppliedEvent += OnEvent_ApplyLevelUp;
        FlimboUpgradable.m_OnUpgradeCompleteEvent += OnEvent_CompleteLevelUp;
    }

    protected override void OnDestroyed()
    {
        m_EvolveSequenceCoroutine?.Stop();
        base.OnDestroyed();
    }

    public void InitializeFromSerializedFlimboData(SingleFlimboData a_Record)
    {
        FlimboUpgradable.InitializeFromSerializedFlimboData(a_Record);
        UpdateHintTargetID();
        ShowModel(true);
        CheckForDisplayBubbleIcons();
    }

    public override void UpdateHintTargetID() => SetHintTargetID("Flimbo." + FlimboUpgradable.EntityUniqueID);

    public FlimboModel? GetModelPrefabForLevel(int a_Level) =>
        FlimboModel.Of($"{FlimboUpgradable.FlimboTypeID}:{FlimboUpgradable.UniqueID}", a_Level);

    /// <summary>Takes effect with the next <see cref="ShowModel"/>. Null removes the override.</summary>
    public void SetModelAnimatorPrefabOverride(FlimboModel? a_Model) => m_ModelAnimatorPrefabOverride = a_Model;

    /// <param name="a_Force">Whether a model that is already shown is replaced even without an override.</param>
    public void ShowModel(bool a_Force)
    {
        if (a_Force || ModelAnimator == null || m_ModelAnimatorPrefabOverride != null)
            InstantiateModel(CurrentModel);
    }

    public void InstantiateModel(FlimboModel? a_Model)
    {
        if (a_Model != null)
            ModelAnimator = a_Model.Instantiate(Owner);
    }

    public void OnEvent_TrainFlimbo() => GameManager.Instance!.TrainFlimbo(this);

    protected override void OnClicked(Component? a_Source)
    {
        Log.Info($"[{Owner.Name}] Flimbo on-click event");
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
        {
            // A friend's creature cannot be trained or fed, so it only says hello.
            AIManager.InterruptCurrentAction(new AgentAction_Idle(AIManager, 2.5f, EAnimTrigger.Wave), false);
            return;
        }
        if (HasOnClickOverride)
        {
            OnClickOverrideE();
        }
        else if (IsExploring)
        {
            ExplorationManager.Instance!.CompleteExploreEvent(this);
        }
        else
        {
            UIPopup_FlimboInfo.Instance!.Open(this);
            return;
        }
        CheckForDisplayBubbleIcons();
    }

    public void OverrideAlertBubble(UIBubble? a_Bubble) => AlertBubble = a_Bubble;

    public override void CheckForDisplayBubbleIcons()
    {
        if (IsExploring)
            ShowVoyageBubble();
        else if (!ServerSaveDataManager.IsInLocalPlayerInstance || FlimboUpgradable.IsLevellingUp)
            AlertBubble = null;
        else if (FlimboUpgradable.HasExpRequiredToLevel())
            ShowBubble(UIIconType.eMinionLevelUp);
        else if (MoodIcon(FlimboUpgradable.skillValue, FlimboUpgradable.hungerValue, FlimboUpgradable.affectionvalue) is { } mood)
            ShowBubble(mood, MOOD_BUBBLE_SECONDS);
        else
            AlertBubble = null;
    }

    /// <summary>Keeps a bubble with other news.</summary>
    public void HideMood()
    {
        if (AlertBubble is UIIconBubble { IconType: >= UIIconType.eFood and <= UIIconType.eSad })
            AlertBubble = null;
    }

    void ShowVoyageBubble()
    {
        if (ExplorationManager.Instance!.CanCollect)
            ShowBubble(UIIconType.eExclamationMark_Yellow);
        else
            AlertBubble = null;
    }

    /// <summary>Happy, sad, or else the lowest meter. Null if two meters tie for lowest.</summary>
    internal static UIIconType? MoodIcon(float a_Skill, float a_Hunger, float a_Affection) =>
        ((a_Skill + a_Hunger + a_Affection) / 3) switch
        {
            >= HAPPY => UIIconType.eHappy,
            <= SAD => UIIconType.eSad,
            _ when a_Skill < MathF.Min(a_Hunger, a_Affection) => UIIconType.eLearn,
            _ when a_Hunger < MathF.Min(a_Skill, a_Affection) => UIIconType.eFood,
            _ when a_Affection < MathF.Min(a_Skill, a_Hunger) => UIIconType.eLove,
            _ => null,
        };

    /// <summary>A tap on the bubble counts as a tap on the creature.</summary>
    /// <param name="a_Lifetime">In seconds; negative means unlimited.</param>
    protected void ShowBubble(UIIconType a_Icon, float a_Lifetime = -1) =>
        AlertBubble = UIIconManager.Instance!.SpawnBubble(
            a_Icon,
            Owner,
            BubbleOffset,
            a_Lifetime,
            () => OnEvent_Click(null),
            1,
            true
        );
}
