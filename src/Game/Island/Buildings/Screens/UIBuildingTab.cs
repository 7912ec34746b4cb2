using System.Numerics;

namespace Pobbles.Game;

/// <summary>One building type's card in a <see cref="UIBuildMenu"/>.</summary>
public sealed class UIBuildingTab : Component
{
    Button m_Button_Build;
    ModelThumbnail m_Picture;
    Text m_BuildingName,
        m_GoldCost,
        m_BuildTime,
        m_LevelNeeded,
        m_Message,
        m_BoostText,
        m_QuotaText;
    Image m_CurrencyIcon,
        m_Backdrop;
    SceneObject m_BuildingInfoNode,
        m_PriceNode,
        m_LevelNode,
        m_MessageNode,
        m_Boost,
        m_Quota;

    /// <summary>Locks the tab whatever its requirements, from the next <see cref="Refresh"/> on. Tutorials set it.</summary>
    public bool m_ForceLocked;

    public string BuildingTypeID { get; private set; } = "";
    public Button Button => m_Button_Build;
    public HintTarget HintTarget => Get<HintTarget>()!;

    DBData_Building Data => BuildingsDatabase.Instance!.GetData(BuildingTypeID)!;
    SingleUpgrade? FirstLevel => Data.GetUpgradeData(1);
    bool IsQuotaFull => BuildingManager.Instance!.isBuildingTypeQuotaFull(BuildingTypeID);

    public bool IsLocked => m_ForceLocked || FirstLevel?.AreWorldEventRequirementsMet() != true;

    /// <summary>Whether claiming a finished quest's reward unlocks the building.</summary>
    public bool IsWaitingToBeClaimed =>
        IsLocked
        && FirstLevel?.WorldEventRequirements.Any(a_Event =>
            QuestManager.LocalPlayerInstance!.IsEventWaitingToBeClaimed(a_Event.m_WorldEventID)
        ) == true;

    /// <summary>In the era's currency.</summary>
    public int Price => FirstLevel?.GetUpgradeCost(SceneEraHelper.CurrentEra.Currency()) ?? 0;

    public bool IsTooExpensive => !IsLocked && !IsQuotaFull && SceneEraHelper.CurrentEra.Shortage(Price) != "";

    /// <summary>Whether only coins are missing. A price that the purse cannot hold yet needs a higher level.</summary>
    public bool LacksOnlyCoins => IsTooExpensive && SceneEraHelper.CurrentEra.LevelToCarry(Price) == 0;

    /// <summary>Why the building cannot be built now, in words for the child. Empty if it can.</summary>
    public string Refusal =>
        IsLocked ? "This one is still locked."
        : IsQuotaFull ? QuotaTip()
        : SceneEraHelper.CurrentEra.Shortage(Price);

    /// <summary>How a locked building is unlocked. The table's text says where its tome lies, which is over once it is found.</summary>
    string UnlockMessage
    {
        get
        {
            TomesManager tomes = TomesManager.Instance!;
            if (TomesDatabase.Instance!.TomeOf(BuildingTypeID) is not { } tome)
                return Data.m_UnlockMessage;
            if (!tomes.IsTomeFound(tome.m_ID))
                return tome.WhereToFind;
            return tomes.IsDecipherInProgress(tome.m_ID) ? "Your Pobbles are reading its tome." : "You found its tome. Read it!";
        }
    }

    /// <summary>Call it once.</summary>
    public void Initialise(UIBuildMenu a_BuildMenu, string a_BuildingTypeID)
    {
        BuildingTypeID = a_BuildingTypeID;
        m_ForceLocked = false;
        HintTarget.SetHintTargetID("UIBuildingTab." + a_BuildingTypeID);
        m_Picture.Show(Data.m_Prefab);
        Button.Pressed.Add(_ => a_BuildMenu.BeginInteractionEvent(this));
        Button.Released.Add(_ => OnReleased(a_BuildMenu));
        Button.Clicked.Add(() => OnClicked(a_BuildMenu));
        Button.Focused += a_Focused =>
        {
            if (a_Focused)
                a_BuildMenu.SlideToTab(this);
        };
    }

    public void Refresh()
    {
        if (FirstLevel is not { } level)
            return;
        Era era = SceneEraHelper.CurrentEra;
        bool isLocked = IsLocked;
        bool isQuotaFull = IsQuotaFull;
        Shade shade = isLocked || isQuotaFull ? Shade.Grey : Shade.Normal;
        m_Picture.Image.Shade = shade;
        m_Backdrop.Colour = shade == Shade.Grey ? "Unknown" : "Breezy";
        m_BuildingInfoNode.SetActive(!isLocked);
        m_PriceNode.SetActive(!isQuotaFull);
        m_LevelNode.SetActive(isQuotaFull && LevelForAnother > 0);
        m_LevelNeeded.Value = $"Level {LevelForAnother}";
        m_MessageNode.SetActive(isLocked);
        m_Message.Value = UnlockMessage;
        m_BuildingName.Value = level.m_BuildingName;

        float bonus = level.GetProductionBonus(era.Currency());
        m_Boost.SetActive(bonus > 0);
        m_BoostText.Value = $"+{bonus * 100:0.##}%";

        int quota = Data.Quota;
        m_Quota.SetActive(!isLocked && quota > 0);
        m_QuotaText.Value = $"{BuildingManager.Instance!.GetBuildingTypeCount(BuildingTypeID)}/{quota}";

        int price = level.GetUpgradeCost(era.Currency());
        m_CurrencyIcon.Sprite = era.CurrencyIcon();
        m_GoldCost.Value = price.ToString();
        m_GoldCost.Colour = CurrencyManager.LocalPlayerInstance!.GetCurrency(era.Currency()) < price ? "Red" : "Ink";
        m_BuildTime.Value = TimeSpan.FromSeconds((int)level.m_BuildTime).ToStringFormat(false, false, false);
    }

    /// <summary>Creates the building and starts its drag. The price is paid when it is dropped.</summary>
    /// <param name="a_OnCompleteEvent">Runs when the drag has ended, or when none could be started.</param>
    public void OnEvent_StartBuilding(Vector3 a_InputPosition, Action? a_OnCompleteEvent)
    {
        if (IsLocked || IsQuotaFull)
        {
            a_OnCompleteEvent.Raise();
            return;
        }
        Log.Info("purchase & build building");
        AudioManager.Instance?.PlayUIDragStartSound();
        if (!FirstLevel!.CanAfford())
        {
            ShowNotEnough(a_OnCompleteEvent);
            return;
        }
        PickableEntity? pickable = Data.GetInstance()?.Get<PickableEntity>();
        SceneInputManager input = SceneInputManager.Instance!;
        if (pickable != null && input.InitiatePickEvent(a_InputPosition, a_InputPosition, pickable, a_OnCompleteEvent))
            return;
        pickable?.Owner.Destroy();
        a_OnCompleteEvent.Raise();
    }

    /// <summary>Shows a tip and returns true if the building cannot be built now.</summary>
    internal bool ExplainRefusal()
    {
        string refusal = Refusal;
        if (refusal == "")
            return false;
        Interface.ShowTip(refusal, Owner.Rect!);
        AudioManager.Instance?.PlayUIButtonUpCancelSound();
        return true;
    }

    /// <summary>The player level that allows one more of this building. Zero if none does.</summary>
    internal int LevelForAnother
    {
        get
        {
            int count = BuildingManager.Instance!.GetBuildingTypeCount(BuildingTypeID);
            return Array.FindIndex(FirstLevel!.CapPerLevel.cap, a_Cap => a_Cap > count) + 1;
        }
    }

    string QuotaTip()
    {
        int count = BuildingManager.Instance!.GetBuildingTypeCount(BuildingTypeID);
        int level = LevelForAnother;
        if (level == 0)
            return count == 1 ? "You already have this one!" : "You already have all of these!";
        return count == 0 ? $"Reach level {level} to build this!" : $"Reach level {level} to build another!";
    }

    void OnReleased(UIBuildMenu a_BuildMenu)
    {
        bool wasTap = a_BuildMenu.SourceComponent == this && !a_BuildMenu.IsDragging;
        a_BuildMenu.EndInteractionEvent(this);
        if (wasTap && !a_BuildMenu.m_AllowClick && !ExplainRefusal())
            Interface.ShowTip("Drag me onto the island!", Owner.Rect!);
    }

    void OnClicked(UIBuildMenu a_BuildMenu)
    {
        if (Interface.UsingKeyboard)
            a_BuildMenu.StartBuilding(this, new(Camera.Screen / 2, 0));
    }

    static void ShowNotEnough(Action? a_OnClosed)
    {
        string currency = SceneEraHelper.CurrentEra.Currency();
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            $"Not Enough {currency}s",
            $"You do not have enough {currency}s to purchase this building!\n"
                + $"Complete quests and collect {currency}s from other buildings to continue.",
            "Oops!",
            a_OnClosed,
            a_OnClosed
        );
    }
}
