/*
 * Lets the player pick a creature and pay energy to send it on a voyage. ChooseRandomCandidate
 * fills the list and makes the first pick when the popup opens, and IterateMinionList moves the
 * pick. BeginExploreEvent only asks for confirmation; its green button leads to
 * OnUserSelectedPayExploreFee, which starts the voyage and takes the fee. The list and the
 * selection are cleared when the popup closes.
 */
namespace Pobbles.Game;

// The page on which the child chooses an explorer and pays the fee.
public sealed partial class UIPopup_Explore
{
    const int FEE = Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT;

    static readonly EAnimTrigger[] s_Gestures =
    [
        EAnimTrigger.StartThinking,
        EAnimTrigger.Admire,
        EAnimTrigger.Startle,
        EAnimTrigger.Wave,
    ];

    readonly List<GameEntity_Flimbo> m_AvailableFlimbos = [];
    GameEntity_Flimbo? m_SelectedFlimbo;
    Text m_FlimboName,
        m_FlimboLevel,
        m_Duration,
        m_Fee;
    SceneObject m_Arrows,
        m_BoostIcon;

    static bool CanAffordFee => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_ENERGY) >= FEE;

    public void IterateMinionList(int a_Direction)
    {
        if (a_Direction == 0 || m_SelectedFlimbo == null)
            return;
        int count = m_AvailableFlimbos.Count;
        int index = m_AvailableFlimbos.IndexOf(m_SelectedFlimbo) + Math.Sign(a_Direction);
        // Adding count keeps the index from going negative, so the list wraps both ways. With 3
        // creatures, a step back from 0 gives (-1 + 3) % 3 = 2, and a step forward from 2 gives (3
        // + 3) % 3 = 0.
        m_SelectedFlimbo = m_AvailableFlimbos[(index + count) % count];
        Refresh();
    }

    /// <summary>
    /// Needs a selected creature; OnEvent_Click checks that before it calls this.
    /// </summary>
    public void BeginExploreEvent()
    {
        string cost = $"Sending {m_SelectedFlimbo!.FlimboUpgradable.FlimboName} to explore will cost {FEE} energy";
        UIPopup_GenericPopup message = UIPopup_GenericPopup.Instance!;
        if (!CanAffordFee)
        {
            message.OpenPopup("Cannot Afford Fee", $"{cost}, but you don't have enough energy!");
            message.AddButton("Okay", null, ButtonColor.Blue);
            return;
        }
        message.OpenPopup("Confirm Pay Fee", $"{cost}.\n\nDo you wish to proceed?");
        message.AddButton("Pay Fee", OnUserSelectedPayExploreFee, ButtonColor.Green);
        message.AddButton("Cancel", null, ButtonColor.Blue);
    }

    public void OnUserSelectedPayExploreFee()
    {
        // The energy is checked again because it may have changed while the question was open. The
        // fee is taken only after the manager has accepted the voyage, so a refusal costs nothing.
        if (!CanAffordFee || !Voyages.BeginExploreEvent(m_SelectedFlimbo))
            return;
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, -FEE);
        SceneInputManager.Instance!.LeaveTimeToWatch();
        m_UIGroup.CloseNow();
        Close();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Voyage_Depart"));
        if (SceneEraHelper.CurrentEra == Era.StoneAge && !ExplorationManager.HasCompletedAnyVoyage)
            DialogueManager.Instance!.PlayDialogue_StoneAge_StartFirstExploreEvent(null);
    }

    /// <summary>Special characters never sail, and a level-up must not be cut short.</summary>
    void ChooseRandomCandidate()
    {
        m_AvailableFlimbos.Clear();
        m_AvailableFlimbos.AddRange(
            from flimbo in FlimboManager.Instance!.ActiveFlimbos
            let state = flimbo.FlimboUpgradable
            where state.FlimboTypeID.Contains("vodorav", StringComparison.OrdinalIgnoreCase) && !state.IsLevellingUp
            select flimbo
        );
        // With no candidate the selection is null, and the page then offers only to close.
        m_SelectedFlimbo = m_AvailableFlimbos.Count > 0 ? Chance.Of(m_AvailableFlimbos) : null;
    }

    void ViewFlimboSelectWindow()
    {
        FlimboUpgradable? state = m_SelectedFlimbo?.FlimboUpgradable;
        string duration = ExplorationManager.IsBoosted ? $"{ExplorationManager.BOOSTED_DURATION_IN_MINUTES} mins" : "1 hour";
        ShowPage(m_SendPage, state == null ? "Close" : "Let's explore!");
        m_FlimboName.Value = state?.FlimboName ?? "No Pobble selected";
        m_FlimboLevel.Value = state == null ? "" : $"Level {state.CurrentLevel}";
        m_Duration.Value = state == null ? "-" : duration;
        m_Fee.Value = $"{FEE} energy";
        // With a single candidate, a step would wrap round to the same creature.
        m_Arrows.SetActive(m_AvailableFlimbos.Count > 1);
        ShowPortrait(m_SelectedFlimbo, Chance.Of(s_Gestures));
    }
}
