/*
 * Draws the text field: its text or dots, hint, caret and horizontal scroll. Show refreshes the
 * content after an edit, while OnFrame updates colours, blinking and scrolling from the caret
 * index and selection flag that the editing code sets.
 */
using System.Numerics;

namespace Pobbles.Engine;

public partial class TextField
{
    const float CARET = 4,
        CARET_WIDTH = 3;
    float m_Blink,
        m_Slide;

    void Show()
    {
        // One dot per char keeps caret indices valid for the masked text too.
        m_Value.Value = m_Mask ? new string('•', m_Text.Length) : m_Text;
        m_Hint?.Owner.SetActive(m_Text == "");
        m_Blink = 0;
    }

    protected internal override void OnEnabled()
    {
        m_CaretIndex = m_Text.Length;
        m_Value.Plain = true;
        Show();
    }

    protected override void OnPress(in Contact a_Contact)
    {
        float x = m_Value.Owner.Rect!.FromScreen(a_Contact.Position).X;
        m_CaretIndex = Math.Min(m_Text.Length, m_Value.Typeset().IndexAt(x, m_Text.Length));
        m_IsAllSelected = false;
        m_Blink = 0;
    }

    protected internal override void OnFrame()
    {
        base.OnFrame();
        m_Blink += Clock.UnscaledDelta;
        bool focused = Interface.Focus == this && m_Interactable;
        m_Ring?.Owner.SetActive(State is ControlState.Highlighted or ControlState.Pressed);
        // The caret shows for the first 0.6 of each second. Resetting m_Blink to 0 therefore makes
        // it visible at once.
        m_Caret?.Owner.SetActive(focused && (m_IsAllSelected || m_Blink % 1 < .6f));
        if (m_Box != null)
        {
            m_Box.Colour =
                State == ControlState.Disabled ? "Disabled"
                : Wrong ? "Wrong"
                : "";
        }

        m_Value.Colour = State == ControlState.Disabled ? "SoftInk" : "";
        TextBlock block = m_Value.Typeset();
        // Scroll the text horizontally to keep the caret visible.
        float caret = block.EdgeAt(m_CaretIndex),
            room = (m_Window ?? Owner.Rect!).Area.Width - CARET;
        // With a room of 200, a caret at 260 gives a slide of 60. If the text then shrinks to 220,
        // the last branch limits the slide to 20, so no gap stays open at the right.
        if (caret - m_Slide > room)
            m_Slide = caret - room;
        else if (caret < m_Slide)
            m_Slide = caret;
        else
            m_Slide = MathF.Min(m_Slide, MathF.Max(0, block.Size.X - room));
        m_Value.Owner.Rect!.Nudge = new Vector2(-m_Slide, 0);
        if (m_Caret != null)
        {
            // The caret covers selected text.
            Rect shape = m_Caret.Owner.Rect!;
            shape.Size = shape.Size with { X = m_IsAllSelected ? block.Size.X : CARET_WIDTH };
            shape.Nudge = new((m_IsAllSelected ? 0 : caret) - m_Slide, 0);
            m_Caret.Alpha = m_IsAllSelected ? .3f : 1;
        }
    }
}
