/*
 * Keeps a row of buttons in step with a list of names and one selected index. Any change of names
 * or index calls Show, which refills the whole row; a click on a button assigns Chosen, which
 * redraws before it raises Changed.
 */
namespace Pobbles.Engine;

/// <summary>A row of buttons of which one is selected.</summary>
public sealed class Tabs : Component
{
    Row m_Buttons;

    [Authored]
    string[] m_Names = [];

    [Authored]
    int m_Chosen;

    [Authored]
    EngineEvent<int> m_Change = new();

    public EngineEvent<int> Changed => m_Change;

    public IReadOnlyList<string> Names
    {
        get => m_Names;
        set
        {
            m_Names = [.. value];
            Show();
        }
    }

    /// <summary>The selected index. Changing it raises <see cref="Changed"/>; <see cref="SetSilently"/> does not.</summary>
    public int Chosen
    {
        get => m_Chosen;
        set
        {
            if (m_Chosen == value)
                return;
            SetSilently(value);
            m_Change.Raise(value);
        }
    }

    /// <summary>
    /// The index is not clamped. One outside the names leaves no button marked as chosen.
    /// </summary>
    public void SetSilently(int a_Chosen)
    {
        m_Chosen = a_Chosen;
        Show();
    }

    public IEnumerable<Button> Buttons => m_Buttons.Rows<Button>();

    protected internal override void OnCreated() => Show();

    void Show()
    {
        int at = 0;
        m_Buttons.Fill<string, Button>(
            m_Names,
            (a_Button, a_Name) =>
            {
                // The handler needs this copy, as the shared counter has moved on by the time of a
                // click.
                int own = at++;
                a_Button.Text = a_Name;
                a_Button.Colour = own == m_Chosen ? "White" : "Flat";
                a_Button.Chosen = own == m_Chosen;
                a_Button.Clicked.Replace(() => Chosen = own);
            },
            "Tab"
        );
    }
}
