/*
 * Builds a page of offers from the credit and ticket rates and carries a trade through to its
 * receipt. A click on a card leads to Propose, which checks the balance and asks for confirmation,
 * then to Pay and Deliver. Ticket trades finish locally at once, while credit trades wait for the
 * learning server's answer. The server's replies also end in ShowBalances, which updates the
 * counters and cards.
 */
namespace Pobbles.Game;

/// <summary>The screen on which the player trades credits or tickets for the era's currency or for energy.</summary>
public sealed partial class UIPopup_KQCreditsShop : UIPopup<UIPopup_KQCreditsShop>
{
    const string CREDITS = Constants.CURRENCY_TYPE_KQ_CREDIT,
        TICKETS = Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET,
        ENERGY = Constants.CURRENCY_TYPE_ENERGY;

    Text m_Title;
    Row m_Content;
    Counter m_CreditBalance,
        m_TicketBalance;

    /// <summary>
    /// For steps that need a local player. Code that may run after a scene change tests the
    /// instance for null instead.
    /// </summary>
    static CurrencyManager Currencies => CurrencyManager.LocalPlayerInstance!;

    /// <summary>Does nothing: the screen is opened at one of its two pages.</summary>
    public override void Open() { }

    public override void Close() => m_UIGroup.Close();

    public void openAtBuyCurrency()
    {
        string currency = CurrencyTypeDataManager.GetCurrencyTypeForAge();
        OpenPage($"Trade for {currency}s", currency, "currency", CurrencyManager.getKQCreditToTypeExchange("currency") ?? []);
    }

    public void openAtBuyEnergy()
    {
        // Copied into a new list, because a further rate may be added below and the exchange table
        // must keep its own.
        List<ExchangeRate> rates = [.. CurrencyManager.getKQCreditToTypeExchange("energy") ?? []];
        if (rates is [{ Amount: > 0 } first, ..])
        {
            // Rounds down, so the bundle fits under the cap. With a cap of 100, a balance of 35
            // and a first rate of 10, 65 / 10 gives 6: one more offer of 60 energy at six times
            // the cost. At or above the cap the result is not positive and nothing is added.
            int times = (Currencies.GetCurrencyCap(ENERGY) - Currencies.GetCurrency(ENERGY)) / first.Amount;
            // The first rate itself is on offer already.
            if (times > 1)
                rates.Add(new(times * first.Cost, times * first.Amount, first.Label));
        }
        OpenPage("Trade for Energy", ENERGY, "energy", rates);
    }

    /// <summary>
    /// The bought id says which balance grows, while the table key only selects the ticket rates.
    /// Either source may be missing, which leaves its offers out.
    /// </summary>
    void OpenPage(string a_Title, string a_Bought, string a_TableKey, IEnumerable<ExchangeRate> a_CreditRates)
    {
        m_Title.Value = a_Title;
        refreshKQCredits();
        m_UIGroup.Open();
        IEnumerable<ExchangeRate> ticketRates = CurrencyManager.getPobbleTicketToTypeExchange(a_TableKey) ?? [];
        ExchangeOffer[] offers =
        [
            .. a_CreditRates.Select(a_Rate => new ExchangeOffer(a_Rate, a_Bought, CREDITS)),
            .. ticketRates.Select(a_Rate => new ExchangeOffer(a_Rate, a_Bought, TICKETS)),
        ];
        m_Content.Fill<ExchangeOffer, KQCreditExchangeEntry>(offers, (a_Entry, a_Offer) => a_Entry.init(a_Offer, Propose));
        // Must follow the filling, since each card's Refresh reads the offer that init has given
        // it.
        ShowBalances();
    }

    void ShowBalances()
    {
        // Server replies and changes of IsSpending also call this, perhaps while the screen is
        // closed or no local player exists.
        if (!Active || CurrencyManager.LocalPlayerInstance is not { } currencies)
            return;
        m_CreditBalance.Show(getCreditBalance());
        m_TicketBalance.Show(currencies.GetCurrency(TICKETS));
        foreach (KQCreditExchangeEntry entry in m_Content.Rows<KQCreditExchangeEntry>())
            entry.Refresh(currencies, IsSpending);
    }

    void Propose(ExchangeOffer a_Offer)
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        int balance = Currencies.GetCurrency(a_Offer.Paid);
        if (balance >= a_Offer.Rate.Cost)
        {
            string paid = CurrencyTypeDataManager.Describe(a_Offer.Rate.Cost, a_Offer.Paid);
            string question = $"Will you pay {paid} for {CurrencyTypeDataManager.Describe(a_Offer.Rate.Amount, a_Offer.Bought)}?";
            // Zero for tickets. For credits, an amount of 100 with room for 30 loses 70, and the
            // question says so before the player agrees.
            int lost = a_Offer.Rate.Amount - a_Offer.AmountReceived(Currencies);
            if (lost > 0)
                question += $"\n\n{CurrencyTypeDataManager.Describe(lost, a_Offer.Bought)} will be lost if you trade now.";
            popup.Show2ButtonPopup("Exchange for Currency", question, "Okay", "Cancel", () => Pay(a_Offer));
        }
        else if (a_Offer.IsPaidInCredits)
        {
            popup.OpenPopup("Oops!", "You do not have enough DE Radevus.");
        }
        else
        {
            popup.Show1ButtonPopup(
                "Oops!",
                $"You do not have enough {CurrencyTypeDataManager.NameOf(a_Offer.Paid)}.\n\nYou only have {balance}.",
                "Okay"
            );
        }
    }

    /// <summary>
    /// Credits are spent on the server, so delivery runs only in its success callback. Tickets are
    /// in the local purse and are deducted right before delivery.
    /// </summary>
    void Pay(ExchangeOffer a_Offer)
    {
        ExchangeRate rate = a_Offer.Rate;
        if (a_Offer.IsPaidInCredits)
        {
            ConsumeKQCredits(
                rate.Cost,
                $"+{rate.Amount}{CurrencyTypeDataManager.NameOf(a_Offer.Bought)}",
                rate.Label,
                () => Deliver(a_Offer)
            );
            return;
        }
        Currencies.AddCurrency(a_Offer.Paid, -rate.Cost);
        Deliver(a_Offer);
    }

    void Deliver(ExchangeOffer a_Offer)
    {
        // The scene may have changed while the server was asked.
        if (CurrencyManager.LocalPlayerInstance is not { } currencies)
            return;
        // Worked out before the purse is filled; afterwards the room would have shrunk and the
        // receipt would name too small an amount.
        int received = a_Offer.AmountReceived(currencies);
        currencies.AddCurrency(a_Offer.Bought, a_Offer.Rate.Amount, !a_Offer.IsPaidInCredits);
        // By now the purchase is in the purse; only the display and the receipt need the screen.
        if (!this.IsAlive())
            return;
        ShowBalances();
        string receipt = $"You got {CurrencyTypeDataManager.Describe(received, a_Offer.Bought)}!";
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Success!", receipt, "Okay", Close);
    }
}
