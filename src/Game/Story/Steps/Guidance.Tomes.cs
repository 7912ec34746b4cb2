namespace Pobbles.Game;

public sealed partial class Guidance
{
    /// <summary>Adds a tome unless the player has it already, announces it, and calls back when the message has closed.</summary>
    public void GiveTome(string a_TomeID, string a_Title, string a_Text, string a_Button, Action a_Then)
    {
        TomesManager.Instance!.AddNewTome(a_TomeID);
        Announce(a_Title, a_Text, a_Button, a_Then);
    }

    /// <summary>
    /// Provides the costs and leads the child through the tome popup to unlock a tome that takes no time to decipher. The popup
    /// is closing when the callback runs. Calls back at once if the tome is deciphered already.
    /// </summary>
    public void UnlockTome(string a_TomeID, Action a_Then)
    {
        if (TomesManager.Instance!.IsTomeDeciphered(a_TomeID))
        {
            CompleteStep(a_Then);
            return;
        }
        foreach (DecipherCost cost in TomesDatabase.Instance!.GetData(a_TomeID)!.DecipherCosts)
            TopUp(cost.m_CurrencyType, cost.m_CurrencyAmount);
        PressButtons(["UIElement.TomesMenuButton", "UIElement." + a_TomeID, "UIElement.TomesUI.UnlockButton"], PressShowMe);

        // Muted, because its own action would open the build menu under the next lines.
        void PressShowMe() => PressButton("UIElement.TomesUI.ShowMeBuildingButton", ClosePopup, a_Muted: true);

        void ClosePopup()
        {
            UIPopup_TomeInfo.Instance!.Close();
            a_Then();
        }
    }
}
