/*
 * Stages a creature and a machine on an overlay and runs the purchase of one box from choice to
 * last card. Open builds the stage and resets the state, ItemBtnClicked follows the machine's
 * selection, and confirmBuyClicked checks the balance and starts the animation. When that ends,
 * HandOutPrize draws and pays the prize and queues one card for each kind of content;
 * closeItemAcquiredPopup then shows them one by one. m_EnableSelection locks slots and lever from
 * the purchase until the last card is gone. Machine and Building are null while the popup is
 * closed, so handlers that can run then have to test for that.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Lets the player buy a surprise box for tickets, or sell the machine.</summary>
public sealed class UIPopup_HappinessMachine : UIPopup<UIPopup_HappinessMachine>
{
    /// <summary>
    /// Each price is also the size passed to HappinessPrize.Draw, so changing it changes the
    /// contents too: a price of 2 guarantees at least 20 of the era's currency, a price of 3 at
    /// least 30.
    /// </summary>
    const int HAPPY_BOX_PRICE = 2,
        PREMIUM_BOX_PRICE = 3;
    const string TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET;

    /// <summary>The cards still to be shown. Their contents have been paid already.</summary>
    readonly Queue<(string Name, int Amount, string Sprite)> m_Cards = [];
    EntityOverlayCameraHelper m_HappinessMachineOverlayHelper;
    Text m_CurrentBalance,
        m_PackLabel,
        m_Cost;
    UIPopIn m_PriceTag;
    SceneObject m_PurchaseBtn,
        m_SellMachineBtn;
    Button[] m_SelectionBtns;
    Button m_Lever;
    ReceivedCard m_ItemClaimPopup;

    [Authored]
    Vector3 m_MachineOffset;
    /// <summary>
    /// True only while the popup is open and no purchase or card is in progress. ItemBtnClicked and
    /// confirmBuyClicked ignore clicks while it is false.
    /// </summary>
    bool m_EnableSelection;
    float m_SecondsOpen;

    /// <summary>The machine on the stage; null while the popup is closed.</summary>
    public GameEntity_HappinessMachine? Machine { get; private set; }

    GameEntity_Building? Building { get; set; }
    Animator_Flimbo? Spectator { get; set; }

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    /// <summary>
    /// Dereferences Machine, so it may be read only while the popup is open.
    /// </summary>
    int SelectedPrice => Machine!.premiumPackSelected() ? PREMIUM_BOX_PRICE : HAPPY_BOX_PRICE;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The stage goes when the closing sequence ends, not when Close is called, so it stays in
        // view while the popup closes.
        m_UIGroup.m_OnEndCloseSequenceE += m_HappinessMachineOverlayHelper.DestroyTarget;
    }

    /// <summary>Does nothing: the popup needs a building.</summary>
    public override void Open() { }

    /// <summary>Does nothing on an island without creatures.</summary>
    public void Open(GameEntity_Building a_Building)
    {
        Log.Info("Open()");
        IReadOnlyList<GameEntity_Flimbo> creatures = FlimboManager.Instance!.ActiveFlimbos;
        // Tested before anything opens, so an island without creatures, or a picked creature
        // without a model, leaves the popup as it was.
        if (creatures.Count == 0 || Chance.Of(creatures).CurrentModel is not { } model)
            return;
        // A close still in progress has to end before the new stage is built, because the end of
        // closing destroys the overlay's target.
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        m_UIGroup.Open();
        Building = a_Building;
        Spectator = m_HappinessMachineOverlayHelper.Initialise(model.Name, model.Stage).Owner.Add<Animator_Flimbo>();
        Spectator.PlayAnimationTrigger(EAnimTrigger.QuizEnter);
        Machine = m_HappinessMachineOverlayHelper.AddObject<GameEntity_HappinessMachine>();
        Machine.Owner.LocalRotation = Quaternion.Identity;
        Machine.FillSlots();
        m_SecondsOpen = 0;
        // Closing between two cards leaves the rest in the queue. They can be dropped, since only
        // their display is lost.
        m_Cards.Clear();
        m_ItemClaimPopup.Hide();
        // Has to come before the call below, which returns at once while selection is disabled.
        // That call hides the purchase button and price tag and offers the sale.
        m_EnableSelection = true;
        ItemBtnClicked(GameEntity_HappinessMachine.NO_SLOT);
    }

    public override void Close()
    {
        Log.Info("Close");
        // A purchase whose animation is still running is cancelled. Nothing has been charged for it.
        Machine?.StopRoutines();
        // Stops OnFrame from updating the stage, and keeps closeItemAcquiredPopup from enabling
        // selection on a closed popup.
        Machine = null;
        Building = null;
        m_EnableSelection = false;
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    public void ItemBtnClicked(int a_Slot)
    {
        if (!m_EnableSelection)
            return;
        Log.Info($"btn {a_Slot} pressed");
        bool hadSelection = Machine!.selectedIdx != GameEntity_HappinessMachine.NO_SLOT;
        Machine.onItemSelected(a_Slot);
        // The machine decides what a click does to the selection, so the result is read back from
        // it instead of being taken from a_Slot.
        bool hasSelection = Machine.selectedIdx != GameEntity_HappinessMachine.NO_SLOT;
        m_PurchaseBtn.SetActive(hasSelection);
        m_PriceTag.Owner.SetActive(hasSelection);
        m_SellMachineBtn.SetActive(!hasSelection);
        if (hasSelection)
        {
            Interface.HideTip();
            m_PackLabel.Value = Machine.premiumPackSelected() ? "Premium Box Selected!" : "Happy Box Selected!";
            m_Cost.Value = $"x {SelectedPrice}";
            // The slot number doubles as an index here, so m_SelectionBtns must be in the order of
            // the machine's slots.
            m_PriceTag.Owner.Rect!.Offset = m_SelectionBtns[a_Slot].Owner.Rect!.Offset;
            m_PriceTag.Play();
            Spectator!.PlayAnimationTrigger(EAnimTrigger.StartThinking);
            return;
        }
        // Thanks the player when this call ended a selection, and prompts when there was none to
        // end.
        m_PackLabel.Value = hadSelection ? "Thank You!" : "Please Select a Box!";
        if (hadSelection)
            Spectator!.PlayAnimationTrigger(EAnimTrigger.AnswerIncorrect);
    }

    public void confirmBuyClicked()
    {
        if (!m_EnableSelection)
            return;
        if (Machine!.selectedIdx == GameEntity_HappinessMachine.NO_SLOT)
        {
            Interface.ShowTip("Choose a box first!", m_Lever.Owner.Rect!);
            return;
        }
        // Fixed before the animation, so the amount checked against the balance below is the
        // amount charged at its end.
        int price = SelectedPrice;
        if (Machine.premiumPackSelected())
            AnalyticsManager.buyPremiumHappyBox();
        else
            AnalyticsManager.buyNormalHappyBox();
        // An exact balance is enough: 3 tickets buy a premium box.
        if (Purse.GetCurrency(TICKETS) < price)
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Oops!", "You do not have enough Pobble Tickets!", "Okay");
            return;
        }
        m_EnableSelection = false;
        m_PurchaseBtn.SetActive(false);
        m_PriceTag.Owner.SetActive(false);
        m_PackLabel.Value = "";
        Machine.doPurchaseAnimation(() => HandOutPrize(price));
    }

    /// <summary>Shows the next card or, after the last, lets the player choose again.</summary>
    public void closeItemAcquiredPopup()
    {
        if (m_Cards.TryDequeue(out (string Name, int Amount, string Sprite) card))
        {
            m_ItemClaimPopup.Show(card.Name, $"+{card.Amount}", card.Sprite);
            return;
        }
        m_ItemClaimPopup.Hide();
        Spectator!.PlayAnimationTrigger(EAnimTrigger.ReturnToDefault);
        // The popup may have been closed while a card was showing. Machine is then null, selection
        // stays off, and the call below returns before it touches the machine.
        m_EnableSelection = Machine != null;
        ItemBtnClicked(GameEntity_HappinessMachine.NO_SLOT);
    }

    public void sellHappinessMachine()
    {
        // The local copy keeps the building for the answer to the question, even if Close clears
        // the property in the meantime.
        if (Building is not { } building)
            return;
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Sell Happiness Machine",
            $"Are you sure you want to sell it for {CurrencyTypeDataManager.Describe(building.CalculateRepurchasePrice(), SceneEraHelper.CurrentEra.Currency())}?",
            "Yeah!",
            "Nah!",
            () =>
            {
                building.SellBuilding();
                Close();
            }
        );
    }

    protected override void OnFrame()
    {
        if (Machine == null)
            return;
        m_CurrentBalance.Value = $"Balance: {Purse.GetCurrency(TICKETS)}";
        m_SecondsOpen += Clock.Delta;
        // Starting at 1 keeps the division below away from zero. The swing then fades with the
        // sixth power of time: about .2 * .30 / 1 = .06 just after opening, but .2 * .83 / 64 =
        // .003 one second later.
        float time = 1 + m_SecondsOpen;
        float wobble = .2f * MathF.Pow(MathF.Sin(10 * time), 2) / MathF.Pow(time, 6);
        Machine.Owner.LocalScale = new(1 + wobble);
        Machine.Owner.LocalPosition = m_MachineOffset + Vector3.UnitY * 5 * wobble;
    }

    /// <summary>
    /// Runs as the callback of the purchase animation. Everything is paid before the first card
    /// appears, and the price decides how much the box holds.
    /// </summary>
    void HandOutPrize(int a_Price)
    {
        Era era = SceneEraHelper.CurrentEra;
        HappinessPrize prize = HappinessPrize.Draw(a_Price, era);
        // The prize may lift the balance above its cap, so a full purse does not cost the player
        // part of it.
        Purse.AddCurrency(era.Currency(), prize.Currency, a_AllowOvercap: true);
        Purse.AddCurrency(TICKETS, -a_Price);
        foreach ((PobbleItemDefn item, int count) in prize.Food)
        {
            Purse.AddItemCount(item.id, count);
            m_Cards.Enqueue((item.name, count, item.Sprite));
        }
        // Queued after the food, so the currency is the last card.
        m_Cards.Enqueue((era.Currency() + "s", prize.Currency, era.CurrencyIcon()));
        Spectator!.PlayAnimationTrigger(EAnimTrigger.StartDancing);
        closeItemAcquiredPopup();
    }
}
