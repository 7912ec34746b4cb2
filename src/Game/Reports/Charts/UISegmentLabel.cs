namespace Pobbles.Game;

/// <summary>A label of a donut's segment, which lies on the ring or at the end of a line.</summary>
public abstract class UISegmentLabel : Component
{
    /// <summary>The side of the chart on which a label at the end of a line lies.</summary>
    public enum Orientation
    {
        Left,
        Right,
    }

    public virtual void SetLineColor(Colour a_Colour) { }

    public virtual void SetOrientation(Orientation a_Orientation) { }
}

/// <summary>A segment's number in the key table, ringed in the segment's colour.</summary>
public sealed class UISegmentLabel_Number : UISegmentLabel
{
    Image m_Rim;
    Text m_NumberText;

    public void Initialise(int a_Number) => m_NumberText.Value = $"{a_Number}";

    public override void SetLineColor(Colour a_Colour) => m_Rim.Tint = a_Colour;
}

public sealed class UISegmentLabel_QuestionsAttemptedBySubjectSegmentLabel : UISegmentLabel
{
    Text m_FiguresText;

    public void Initialise(string a_Total, string a_PercentageOfTotal) =>
        m_FiguresText.Value = $"{a_Total}\n{a_PercentageOfTotal}";
}

/// <summary>A card with a topic's figures, for a donut without a key table. It extends away from the ring.</summary>
public abstract class UISegmentLineLabel : UISegmentLabel
{
    Button m_Card;
    Image m_Key;
    Text m_TopicNameText,
        m_FiguresText;

    public override void SetLineColor(Colour a_Colour) => m_Key.Tint = a_Colour;

    public override void SetOrientation(Orientation a_Orientation) =>
        Owner.Rect!.Pivot = new(a_Orientation == Orientation.Left ? 1 : 0, .5f);

    protected void Show(string a_Topic, string a_Figures, Action a_OnClick)
    {
        m_TopicNameText.Value = a_Topic;
        m_FiguresText.Value = a_Figures;
        m_Card.Clicked.Replace(a_OnClick);
    }
}

public sealed class UISegmentLabel_QuestionsAttemptedBySubjectLineLabel : UISegmentLineLabel
{
    public void Initialise(QuestionCount a_Topic, Action a_OnClick)
    {
        string right = $"{a_Topic.Correct} right ({ReportText.Percent(a_Topic.CorrectPercentage)})";
        string wrong = $"{a_Topic.Wrong} wrong ({ReportText.Percent(100 - a_Topic.CorrectPercentage)})";
        Show(a_Topic.Name, $"{right}\n{wrong}", a_OnClick);
    }
}

public sealed class UISegmentLabel_TimeSpentBySubjectLineLabel : UISegmentLineLabel
{
    public void Initialise(string a_Topic, long a_Seconds, double a_Percentage, Action a_OnClick) =>
        Show(a_Topic, $"{ReportText.Duration(a_Seconds)} ({ReportText.Percent(a_Percentage)})", a_OnClick);
}
