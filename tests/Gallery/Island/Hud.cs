/*
 * Fills the space above the island with icons and a progress bar, then goes through the popups one
 * at a time by means of Show. Show takes the code that opens a popup, pictures the result and
 * closes it, so each popup starts from a clear screen. The level-up picture comes last and leaves
 * its display open.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The HUD with every kind of icon above the island, then the popups that the HUD opens.</summary>
sealed class Hud : GameExhibit
{
    protected override void Run()
    {
        Give(100);
        Give(4, Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET);
        SpawnIcons();
        Wait(2);
        Picture("island");
        Show("menu", () => Click("Menu"));
        Show("hint", () => UIPlayerProgressHUD.ShowCurrencyHint(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET));
        Show("currency", () => Click("CurrencyPlusButton"));
        Show(
            "exchange",
            () =>
            {
                Click("CurrencyPlusButton");
                Wait(1);
                Click("Exchange");
            }
        );
        // The exchange was opened from the currency panel, so Show has closed just one of two
        // panels.
        Click("PanelClose");
        Wait();
        Give(-12, Constants.CURRENCY_TYPE_ENERGY);
        Show("energy", UIPopup_KQCreditsShop.Instance!.openAtBuyEnergy);
        Show("preview", () => Click("Player"));
        PlayerProgressManager.LocalPlayerInstance!.AddPlayerExpInAge(SceneEraHelper.CurrentEra, 100);
        Wait(2.6f);
        Picture("level-up");
    }

    static void Show(string a_Label, Action a_Open)
    {
        a_Open();
        Wait(1);
        Picture(a_Label);
        Click("PanelClose");
        Wait();
    }

    static void SpawnIcons()
    {
        SceneObject origin = new("Origin");
        // Skips the first enum value. The rest form rows of nine by number: type 10 gets x = 1 *
        // 3.4 - 16 = -12.6 and z = 1 * 6 - 14 = -8, as the row comes from an integer division.
        foreach (UIIconType type in Enum.GetValues<UIIconType>().Skip(1))
            UIIconManager.Instance!.SpawnBubble(type, origin, new Vector3((int)type % 9 * 3.4f - 16, 1, (int)type / 9 * 6 - 14));
        // The progress bar below refers to this timer by its name, so the two strings must match.
        WaitTimeManager.LocalPlayerInstance!.AddNewWaitTimer(
            "Sample",
            ServerManager.GetEstimatedServerTimeNow().AddSeconds(70),
            false
        );
        UIIconManager.Instance!.SpawnProgressBar(origin, "Sample", new Vector3(0, 1, -6));
    }
}
