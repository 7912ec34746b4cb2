/*
 * Copies the identifiers, saved medal and score, and log of the current MultiplatformAPI instance
 * into text elements on each frame while the panel is active, and passes medals and typed scores
 * back to it. Without an instance the texts keep their last values and grants do nothing.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// A debug panel that shows the state and log of <see cref="MultiplatformAPI"/> and grants medals and scores manually.
/// </summary>
public sealed class MultiplatformPanel : UIPopup<MultiplatformPanel>
{
    Text m_Page;
    Text m_Saved;
    Text m_Logs;
    TextField m_Score;

    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    protected override void OnFrame()
    {
        if (!Active || MultiplatformAPI.Instance is not { } bridge)
            return;
        m_Page.Value = $"User ID: {bridge.UserId}\nGame ID: {bridge.GameId}\nAPI URL: {bridge.ApiUrl}";
        m_Saved.Value = $"Medal: {MultiplatformAPI.SavedMedal}\nScore: {MultiplatformAPI.SavedScore}";
        m_Logs.Value = bridge.Logs;
    }

    void GrantMedal(string a_Medal) => MultiplatformAPI.Instance?.TryMedal(a_Medal);

    void SubmitScore()
    {
        // Text that is not a whole number in int range, such as "1.5" or "3000000000", is dropped
        // without a message.
        if (int.TryParse(m_Score.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int score))
        {
            MultiplatformAPI.Instance?.TryScore(score);
        }
    }
}
