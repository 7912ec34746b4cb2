/*
 * Draws one bar of a chart and animates it. Show writes the texts, sets which parts are visible,
 * stores the final ends and restarts the age. OnFrame then advances the age, and PlaceBars turns
 * it into anchors until the bar has its full length.
 */
namespace Pobbles.Game;

/// <summary>A bar with its name and figures. It grows to its length when it is filled.</summary>
public sealed class ReportBarRow : Component
{
    const float GROW_SECONDS = .35f;

    Text m_NameText;
    Text m_Detail;
    UIStarRating m_Rating;
    Image m_Bar;
    Rect m_WrongBar;
    SceneObject m_CorrectIcon;
    Text m_Value;
    SceneObject m_WrongIcon;
    Text m_WrongValue;
    Button m_Action;

    /// <summary>Where the bar and the wrong answers after it end, from 0 to 1.</summary>
    float m_End,
        m_WrongEnd;
    float m_Age;

    public void Show(ReportBar a_Bar, ChartScale a_Scale)
    {
        m_NameText.Value = a_Bar.Name;
        m_Detail.Value = a_Bar.Detail;
        // The parent is switched, so whatever surrounds the detail text goes with it; the text
        // must therefore have a parent.
        m_Detail.Owner.Parent!.SetActive(a_Bar.Detail != "");
        m_Rating.Owner.SetActive(a_Bar.Rating != null);
        m_Rating.SetRating(a_Bar.Rating ?? 0);
        m_Value.Value = a_Bar.ValueText;
        m_CorrectIcon.SetActive(a_Bar.Wrong != null);
        m_WrongValue.Value = a_Bar.Wrong?.Text ?? "";
        m_WrongIcon.SetActive(m_WrongValue.Value != "");
        m_Action.Offer(a_Bar.Action?.OnClick);
        m_Action.Text = a_Bar.Action?.Label ?? "";
        m_Bar.Colour = a_Bar.Wrong == null ? "Blue" : "Green";
        m_End = a_Scale.ShareOf(a_Bar.Value);
        // The wrong part starts where the bar ends: on a scale to 100, a value of 60 with 20 wrong
        // ends at 0.6 and 0.8.
        m_WrongEnd = a_Scale.ShareOf(a_Bar.Value + (a_Bar.Wrong?.Value ?? 0));
        m_Age = 0;
        // Placed at once at age 0, so a refilled row does not keep its old length until the next
        // frame.
        PlaceBars();
    }

    protected override void OnFrame()
    {
        if (m_Age >= GROW_SECONDS)
            return;
        m_Age += Clock.UnscaledDelta;
        PlaceBars();
    }

    void PlaceBars()
    {
        // The last frame can overshoot, and without the limit at 0 the square would shrink the bar
        // again. Growth slows towards the end: halfway through the time it is 1 - 0.5 * 0.5 =
        // 0.75.
        float remaining = Math.Max(0, 1 - m_Age / GROW_SECONDS);
        float growth = 1 - remaining * remaining;
        m_Bar.Owner.Rect!.AnchorMax = new(m_End * growth, 1);
        m_WrongBar.AnchorMin = new(m_End * growth, 0);
        m_WrongBar.AnchorMax = new(m_WrongEnd * growth, 1);
    }
}
