/*
 * Shows the chosen entry of a list in a field and, on a click, opens a separate menu to pick
 * another. DropDown owns the choices and the index; DropMenu holds no selection and works on the
 * DropDown passed to Open. A click on a row goes through Take, which destroys the menu and then
 * sets Chosen, and that raises Changed. Every index change passes through SetSilently, which keeps
 * index and text in step.
 */
namespace Pobbles.Engine;

/// <summary>A field that opens a list of choices.</summary>
public sealed class DropDown : Control
{
    Text m_Value;
    Image? m_Box,
        m_Ring;

    [Authored]
    string[] m_Choices = [];

    [Authored]
    int m_Chosen;

    [Authored]
    EngineEvent<int> m_Change = new();
    DropMenu? m_Menu;

    public EngineEvent<int> Changed => m_Change;

    public IReadOnlyList<string> Choices
    {
        get => m_Choices;
        set
        {
            m_Choices = [.. value];
            // Clamps the old index to the new list and refreshes the text. Changed is not raised,
            // even if the index moves.
            SetSilently(m_Chosen);
        }
    }

    /// <summary>The selected index. Changing it raises <see cref="Changed"/>; <see cref="SetSilently"/> does not.</summary>
    public int Chosen
    {
        get => m_Chosen;
        set
        {
            int before = m_Chosen;
            SetSilently(value);
            if (m_Chosen != before)
                m_Change.Raise(m_Chosen);
        }
    }

    public string ChosenText => m_Chosen < m_Choices.Length ? m_Choices[m_Chosen] : "";
    public bool IsOpen => m_Menu.IsAlive();

    public void SetSilently(int a_Chosen)
    {
        // The inner Max keeps the upper bound at 0 for an empty list, where Clamp would otherwise
        // throw; ChosenText then gives an empty string.
        m_Chosen = Math.Clamp(a_Chosen, 0, Math.Max(0, m_Choices.Length - 1));
        m_Value.Value = ChosenText;
    }

    public override void Click()
    {
        base.Click();
        if (!m_Interactable || IsOpen || m_Choices.Length == 0)
            return;
        m_Menu = Templates.Make<DropMenu>(Interface.Above);
        m_Menu.Open(this);
    }

    /// <summary>Closes the open list.</summary>
    public void Close() => m_Menu.OrNone()?.Owner.Destroy();

    protected internal override void OnEnabled() => SetSilently(m_Chosen);

    /// <summary>
    /// The list is made under Interface.Above, not under this field, so it is closed explicitly.
    /// </summary>
    protected internal override void OnDisabled() => Close();

    protected internal override void OnFrame()
    {
        base.OnFrame();
        m_Ring?.Owner.SetActive(IsOpen || State is ControlState.Highlighted or ControlState.Pressed);
        if (m_Box != null)
            m_Box.Colour = State == ControlState.Disabled ? "Disabled" : "";
        m_Value.Colour = State == ControlState.Disabled ? "SoftInk" : "";
    }
}

/// <summary>The open list of a drop-down. A click outside the list closes it.</summary>
public sealed class DropMenu : Control
{
    const float ROW = 56,
        MARGIN = 8,
        MAX_ROWS = 7;

    Rect m_List;
    Scroll m_Scroll;
    Column m_Rows;

    public override bool Focusable => false;

    public override void Click() => Owner.Destroy();

    internal void Open(DropDown a_From)
    {
        // The field's area is read next, so the layout is brought up to date first.
        Interface.Arrange();
        Area field = a_From.Owner.Rect!.Area;
        // Open below the field, or above it if the list does not fit and there is more room there. Overflow scrolls.
        float height = MathF.Min(a_From.Choices.Count, MAX_ROWS) * ROW + 2 * MARGIN,
            below = Interface.Size.Y - field.Bottom - 2 * MARGIN,
            above = field.Y - 2 * MARGIN;
        // With 10 choices the height is 7 * 56 + 16 = 408. With 300 below and 500 above, the list
        // opens upwards at 408; with 300 below and 200 above, it opens downwards, cut to 300.
        bool down = height <= below || below >= above;
        height = MathF.Min(height, down ? below : above);
        m_List.Put(
            FormattableString.Invariant(
                $"{field.X} {(down ? field.Bottom + MARGIN : field.Y - MARGIN - height)} {field.Width} {height}"
            )
        );
        int at = 0;
        m_Rows.Fill<string, Button>(
            a_From.Choices,
            (a_Row, a_Choice) =>
            {
                // Each row needs its own copy of the index. The handlers run after the fill, when
                // the shared counter already equals the number of choices.
                int own = at++;
                a_Row.Text = a_Choice;
                a_Row.Colour = own == a_From.Chosen ? "Flat" : "Clear";
                a_Row.Clicked.Replace(() => Take(a_From, own));
                if (own == a_From.Chosen)
                    Interface.Focus = a_Row;
            },
            "MenuRow"
        );
        Interface.Arrange();
        if (Interface.Focus is { } chosen)
            m_Scroll.Reveal(chosen.Owner.Rect!);
    }

    /// <summary>
    /// Chosen is set last, so Changed handlers run with the list already told to go and the focus
    /// back on the field. Picking the current row raises nothing.
    /// </summary>
    void Take(DropDown a_From, int a_At)
    {
        Owner.Destroy();
        if (!a_From.IsAlive())
            return;
        Interface.Focus = a_From;
        a_From.Chosen = a_At;
    }
}
