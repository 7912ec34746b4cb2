/*
 * Shows a snapshot of one creature and routes a tap by the creature's state. Init ties the button
 * to an ID and a callback; after that Show has to be called again whenever the state on screen
 * should change. The creature is looked up by its ID at each use, not kept, so the same button
 * serves before and after it is found.
 */
namespace Pobbles.Game;

/// <summary>One creature in the popup's roster: its head, or a silhouette if it has not been found yet.</summary>
public sealed class FlimboButton : Button
{
    const string UNKNOWN_COLOUR = "Unknown";

    Image m_FlimboImage;
    Text m_FlimboName,
        m_FlimboLevel;
    SceneObject m_LockedParent,
        m_UnlockedParent,
        m_Exploring,
        m_Pointer,
        m_ReadyToLevel;
    Action<FlimboButton>? m_Callback;

    public string FlimboID { get; private set; } = "";

    /// <summary>Null if the creature does not live on the island.</summary>
    public GameEntity_Flimbo? Flimbo => FlimboManager.Instance!.GetFlimbo(FlimboID);

    /// <summary>A returned explorer counts as exploring until the player welcomes it.</summary>
    bool IsWaitingAtTheBoat => Flimbo is { IsExploring: true } && ExplorationManager.Instance!.IsExplorerWaiting;

    public void Init(string a_FlimboID, Action<FlimboButton> a_Callback)
    {
        FlimboID = a_FlimboID;
        m_Callback = a_Callback;
        Owner.Name = a_FlimboID;
        Show(false);
    }

    public void Show(bool a_Selected)
    {
        GameEntity_Flimbo? flimbo = Flimbo;
        // Looked up by ID alone, so a creature that is not on the island still has a head to draw
        // as a silhouette.
        FlimboModel? model = FlimboModel.Of(FlimboID, 1);
        Chosen = a_Selected;
        Colour = flimbo != null && model != null ? model.Name : UNKNOWN_COLOUR;
        m_Pointer.SetActive(a_Selected);
        m_FlimboImage.Sprite = model?.HeadSprite ?? "";
        m_FlimboImage.Shade = flimbo != null ? Shade.Normal : Shade.Silhouette;
        m_LockedParent.SetActive(flimbo == null);
        m_UnlockedParent.SetActive(flimbo != null);
        if (flimbo == null)
            return;
        m_FlimboLevel.Value = $"{flimbo.FlimboUpgradable.CurrentLevel}";
        // The boat has to be tested first: a returned explorer also has IsExploring set, so the
        // other order would never show "Back!".
        m_FlimboName.Value =
            IsWaitingAtTheBoat ? "Back!"
            : flimbo.IsExploring ? "Exploring"
            : flimbo.FlimboUpgradable.FlimboName;
        m_Exploring.SetActive(flimbo.IsExploring);
        m_ReadyToLevel.SetActive(!flimbo.IsExploring && flimbo.FlimboUpgradable.HasExpRequiredToLevel());
    }

    public void OnClicked()
    {
        if (IsWaitingAtTheBoat)
        {
            UIPopup_FlimboInfo.Instance!.Close();
            new NextStep(Flimbo!.HintTarget).Show();
        }
        else if (Flimbo is { IsExploring: true })
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "In Exploration",
                "Please try again after the Pobble comes back!",
                "Okay"
            );
        }
        else
        {
            // Also reached when Flimbo is null, so the callback must be ready for a creature that
            // has not been found.
            m_Callback?.Invoke(this);
        }
    }
}
