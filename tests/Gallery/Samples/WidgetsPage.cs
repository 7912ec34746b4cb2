/*
 * Shows tabs, a message, a toggle and content groups, all filled when the page is created. The
 * three tabs act as one set: a click on any of them switches it on, the others off, and rewrites
 * the message.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

enum Pace
{
    Slow,
    Fast,
}

sealed class PaceToggle : UISelectorToggleBase<Pace>;

/// <summary>The game's small interface widgets.</summary>
sealed class WidgetsPage : Component
{
    UIPopupTab m_Friends,
        m_Requests,
        m_Find;
    UIMessage m_Message;
    UIContentGroup[] m_Groups;

    protected override void OnCreated()
    {
        UIPopupTab[] tabs = [m_Friends, m_Requests, m_Find];
        foreach (UIPopupTab tab in tabs)
        {
            tab.Clicked.Add(() =>
            {
                foreach (UIPopupTab other in tabs)
                    other.SetTabActiveState(other == tab);
                m_Message.SetText(tab.Text, $"You chose {tab.Text}. The others are off.");
            });
        }

        // Must come after the handlers are added, since this click is what sets the first tab and
        // the first message.
        tabs[0].Click();
        Owner.Below<PaceToggle>()!.Select();
        foreach (UIContentGroup group in m_Groups)
        {
            // The text on the right matches the loop below; change both together.
            group.RightText = "5 rows";
            for (int i = 1; i <= 5; i++)
            {
                UIContent_Text row = Templates.Make<UIContent_Text>();
                row.ContentText = $"{group.LeftText}, part {i}";
                group.AddChild(row);
            }
        }
    }
}
