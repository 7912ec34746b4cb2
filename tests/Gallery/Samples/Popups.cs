/*
 * Provides sample popups for messages, friends and settings, without any game behind them.
 * UIPopup_Message.Ask is the shared entry point for questions: FriendRow calls it for a visit, and
 * other samples can too. The friends list makes up its rows from their numbers alone, so it looks
 * the same each time.
 */
namespace Pobbles.Gallery;

sealed class UIPopup_Message : SamplePopup<UIPopup_Message>
{
    Text m_Title,
        m_Message;
    Button m_Yes,
        m_No;

    public static void Ask(string a_Title, string a_Message, string a_Yes = "OK", string? a_No = null)
    {
        // Reuses the popup if there is one, so its texts and buttons are all set again below and
        // nothing remains from the previous question.
        UIPopup_Message popup = Instance ?? Templates.Make<UIPopup_Message>();
        popup.m_Title.Value = a_Title;
        popup.m_Message.Value = a_Message;
        popup.m_Yes.Text = a_Yes;
        // Without a text for "no" the button is hidden, which leaves a message with a single
        // answer.
        popup.m_No.Owner.SetActive(a_No != null);
        popup.m_No.Text = a_No ?? "";
        popup.Open();
    }

    /// <summary>
    /// Closes the popup without passing the answer on, so a question here has no consequences.
    /// </summary>
    void Answer() => Close();
}

sealed class FriendRow : Component
{
    static readonly string[] s_Kids = ["Mila", "Kofi", "Lin", "Sam"];

    Image m_Portrait;
    Text m_FriendName,
        m_Level;
    Gauge m_Friendship;

    public void Show(int a_Number)
    {
        // Names repeat after four rows. Number 5 gives "Kofi 5", level 6 (1 + 35 % 30) and a
        // friendship of .05 (205 % 100 / 100). Numbers must not be negative.
        string kid = s_Kids[a_Number % 4];
        m_Portrait.Sprite = "Kids/" + kid;
        m_FriendName.Value = a_Number < 4 ? kid : $"{kid} {a_Number}";
        m_Level.Value = $"Level {1 + a_Number * 7 % 30}";
        m_Friendship.Value = (a_Number * 37 + 20) % 100 / 100f;
    }

    void Visit() => UIPopup_Message.Ask("Visit", $"Sail to the island of <b>{m_FriendName.Value}</b>?", "Sail", "Stay");
}

sealed class UIPopup_Friends : SamplePopup<UIPopup_Friends>
{
    Column m_Rows;

    protected override void OnCreated() => ShowTab(0);

    /// <summary>
    /// The first tab has 200 rows to show a long list, the second has 3, and any other is empty.
    /// </summary>
    void ShowTab(int a_Tab) =>
        m_Rows.Fill<int, FriendRow>(
            Enumerable.Range(
                0,
                a_Tab switch
                {
                    0 => 200,
                    1 => 3,
                    _ => 0,
                }
            ),
            (a_Row, a_Number) => a_Row.Show(a_Number)
        );
}

sealed class UIPopup_Settings : SamplePopup<UIPopup_Settings>
{
    void Apply(bool a_Motion) => Interface.Motion = a_Motion;
}
