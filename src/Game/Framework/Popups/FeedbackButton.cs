/*
 * Leads the player through a chain of dialogs on the one shared generic popup. A click asks for
 * consent, agreeing opens a text input, and sending passes the text to analytics and shows thanks.
 * Blank text leads back to the first question with different wording.
 */
namespace Pobbles.Game;

/// <summary>A button that lets the player send feedback to the developers. Hidden if nobody would receive it.</summary>
public sealed class FeedbackButton : Component
{
    protected override void OnCreated() => Owner.SetActive(Deployment.TakesFeedback);

    void OnClicked() =>
        Ask("Spotted something that you would like to bring to our attention? If so, click 'Okay' to leave feedback!");

    static void Ask(string a_Text) =>
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup("Leave Feedback?", a_Text, "Okay", "Cancel", LeaveFeedback);

    static void LeaveFeedback()
    {
        if (UIPopup_GenericPopup.Instance is { } popup)
        {
            popup.Show1ButtonPopup("Enter Your Feedback", "", "Send", Send);
            popup.showInputText();
        }
    }

    static void Send()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        // Read the input before showing the next dialog, because that dialog reuses the same
        // popup.
        string text = popup.getInputText();
        if (string.IsNullOrWhiteSpace(text))
        {
            Ask("Please enter some feedback before sending");
            return;
        }
        AnalyticsManager.Leave_Feedback(text);
        popup.Show1ButtonPopup("Feedback Sent!", "Thank you for leaving us feedback!", "Okay");
    }
}
