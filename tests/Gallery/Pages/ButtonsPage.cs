/*
 * Fills a grid with one sample button for each pair of colour and state, plus a chosen one per
 * colour.
 */
namespace Pobbles.Gallery;

/// <summary>Buttons of all colours, one row each, in all their states.</summary>
sealed class ButtonsPage : Component
{
    static readonly string[] s_Colours = ["Blue", "Green", "Red", "Sunny", "Paper", "White", "Lagoon", "Flat"];

    Grid m_Keys;

    protected override void OnCreated()
    {
        // Null is added after the real states and stands for the chosen button. Colours form the
        // outer sequence, which keeps all the buttons of one colour together.
        IEnumerable<(string Colour, ControlState? State)> all = s_Colours.SelectMany(c =>
            Enum.GetValues<ControlState>().Cast<ControlState?>().Append(null).Select(s => (Colour: c, State: s))
        );
        m_Keys.Fill<(string Colour, ControlState? State), Button>(
            all,
            (a_Key, a_Item) =>
            {
                a_Key.Colour = a_Item.Colour;
                a_Key.Posed = a_Item.State;
                a_Key.Chosen = a_Item.State == null;
                a_Key.Text = a_Item.State?.ToString() ?? "Chosen";
            },
            "SampleButton"
        );
    }
}
