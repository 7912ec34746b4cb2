/*
 * Fills a quiz screen and an island screen with fixed values, so that their layout can be seen
 * without a game. The quiz creates its step dots and answer buttons once, then counts down in
 * OnFrame. Clicking an answer only marks that button; it doesn't move the quiz on.
 */
namespace Pobbles.Gallery;

sealed class SampleAnswer : Button
{
    Text m_Letter;
    Image m_Mark;

    public void Show(char a_Letter, string a_Answer)
    {
        m_Letter.Value = a_Letter.ToString();
        Text = a_Answer;
    }

    public void Judge(bool a_Right)
    {
        Colour = a_Right ? "Green" : "Red";
        // The mark is switched on only here, once an answer has been judged.
        m_Mark.Owner.SetActive(true);
        m_Mark.Sprite = a_Right ? "Icons/tick" : "Icons/cross";
    }
}

sealed class StepDot : Component
{
    Text m_Number;
    Image m_Tick;

    public void Show(int a_Step, int a_Now)
    {
        // With step 3 as the current one, 1 and 2 are green with a tick instead of a number, 3 is
        // sunny, and 4 and 5 are sand with soft numbers.
        Get<Image>()!.Colour =
            a_Step < a_Now ? "Green"
            : a_Step == a_Now ? "Sunny"
            : "Sand";
        m_Tick.Owner.SetActive(a_Step < a_Now);
        m_Number.Value = a_Step < a_Now ? "" : a_Step.ToString();
        m_Number.Colour = a_Step > a_Now ? "SoftInk" : "Ink";
    }
}

sealed class UIScreen_Quiz : Component
{
    Row m_Steps;
    Gauge m_Time;
    Text m_Story,
        m_Question,
        m_Praise,
        m_Reward;
    Grid m_Answers;
    /// <summary>
    /// Just under 23, so the clock begins at "0:22" and keeps that for almost a full second.
    /// </summary>
    float m_Left = 22.99f;

    protected override void OnCreated()
    {
        m_Steps.Fill<int, StepDot>([1, 2, 3, 4, 5], (a_Dot, a_Step) => a_Dot.Show(a_Step, 3));
        m_Story.Value = "Zippy fills 3 baskets with 4 shells each.";
        m_Question.Value = "How many shells are there altogether?";
        m_Praise.Value = "Yes! Well done!";
        m_Reward.Value = "+25";
        char letter = 'A';
        m_Answers.Fill<string, SampleAnswer>(
            ["7", "12", "9", "16"],
            (a_Key, a_Answer) =>
            {
                // The letter advances with each tile, which labels the four answers A to D.
                a_Key.Show(letter++, a_Answer);
                a_Key.Clicked.Replace(() => a_Key.Judge(a_Answer == "12"));
            }
        );
    }

    protected override void OnFrame()
    {
        int before = (int)m_Left;
        // Stops at zero, so neither the gauge nor the text turns negative.
        m_Left = MathF.Max(0, m_Left - Clock.Delta);
        m_Time.Value = m_Left / 40;
        // Writes the text only when the whole second changes; the check for an empty text covers
        // the first frame, when it may not have changed yet.
        if ((int)m_Left != before || m_Time.Text == "")
            m_Time.Text = $"{(int)m_Left / 60}:{(int)m_Left % 60:00}";
    }

    void Next() { }

    void Close() => Owner.Destroy();
}

sealed class UIScreen_Island : Component
{
    Counter m_Pebbles,
        m_Wisdom,
        m_Energy,
        m_Credits;

    protected override void OnCreated()
    {
        m_Pebbles.Show(1240, 2000);
        m_Wisdom.Show(86, 300);
        m_Energy.Show(24, 30);
        m_Credits.Show(35);
    }

    void OpenFriends() { }

    void Build() { }
}
