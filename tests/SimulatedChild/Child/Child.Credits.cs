namespace Pobbles.SimulatedChild;

// Spending the credits that quizzes and voyages bring.
sealed partial class Child
{
    /// <summary>A shorter wait is not worth a credit.</summary>
    const int SHORT_WAIT_MINUTES = 2;
    const int TRADE_PRICE = 10;
    const int TRADE_COINS = 100;

    static int Credits => UIPopup_KQCreditsShop.Instance!.getCreditBalance();

    IEnumerable<Plan> Hurries() =>
        from building in Eyes.Buildings
        let minutes = building.UpgradeComponent.WaitTimer?.TimeRemaining.TotalMinutes
        where minutes > SHORT_WAIT_MINUTES && minutes < Credits
        orderby minutes
        select new Plan("hurry", building.EntityUniqueID, () => PressInPopupOf(building, "FinishNow"));

    /// <summary>Buys coins if they are just enough for something.</summary>
    IEnumerable<Plan> Trades()
    {
        if (Credits >= TRADE_PRICE && Offers().Any(a_Offer => a_Offer.Price - Eyes.Coins is > 0 and <= TRADE_COINS))
            yield return new("trade", "", Trade, false);
    }

    bool Trade()
    {
        Control? plus = Hands.Reachable(a_Control =>
            a_Control.Owner.Name == "CurrencyPlusButton"
            && a_Control.Owner.Above<UICurrencyDisplayObject>()?.CurrencyType == Eyes.Era.Currency()
        );
        return plus != null && m_Hands.Press(plus) && m_Hands.Press("Exchange");
    }
}
