/*
 * Decides whether a request to start resumes the quiz, is refused for lack of currency or asks the
 * player to confirm the fee. StartTourneyQuiz passes one status object through the dialog to
 * PayAndStart and StartQuiz, so a refresh while the dialog is open does not change which
 * tournament is paid for. Payment records an event in the save, which HasEntered reads on later
 * attempts.
 */
namespace Pobbles.Game;

// The entry fee and the start of the quiz.
public sealed partial class UIPopupTournament
{
    static string Currency => SceneEraHelper.CurrentEra.Currency();

    /// <summary>
    /// The fee grows with the player's level in the current age: with a cost of 100, level 3 pays
    /// 100 + 30 * 2 = 160. A reply without a cost makes entry free.
    /// </summary>
    static int FeeOf(TournamentStatus a_Status) =>
        a_Status.FeeAtLevel(PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(SceneEraHelper.CurrentEra));

    /// <summary>The payment is recorded in the save, so that a quiz which fails to load is not charged for again.</summary>
    static string PaidEventID(TournamentStatus a_Status) =>
        $"EventID.TournamentFeePaid.{a_Status.Text("id", $"{a_Status.StartDate.Ticks}")}";

    /// <summary>
    /// An answered question also counts as entry, so no fee is asked for when the save lacks the
    /// event.
    /// </summary>
    static bool HasEntered(TournamentStatus a_Status) =>
        a_Status.Count > 0 || GameEventManager.LocalPlayerInstance!.IsEventRecorded(PaidEventID(a_Status));

    public void StartTourneyQuiz()
    {
        if (Status is not { } status || tourneyState() != ZippysChallengeState.Active)
            return;
        int fee = FeeOf(status);
        if (HasEntered(status))
        {
            StartQuiz(status);
        }
        else if (CurrencyManager.LocalPlayerInstance!.GetCurrency(Currency) < fee)
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                $"Not enough {Currency}s!",
                $"You do not have enough {Currency}s to participate.\n\nPlease come back with more {Currency}s!",
                "Okay"
            );
        }
        else
        {
            UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
                "Start Challenge",
                $"Participating in this challenge will cost {CurrencyTypeDataManager.Describe(fee, Currency)}.\nDo you wish to proceed?",
                "Okay",
                "Cancel",
                () => PayAndStart(status, fee)
            );
        }
    }

    void PayAndStart(TournamentStatus a_Status, int a_Fee)
    {
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Currency, -a_Fee);
        // Recorded before the quiz starts, so that a later attempt finds HasEntered true and skips
        // the charge.
        GameEventManager.LocalPlayerInstance!.SetGameEventValue(PaidEventID(a_Status), 1);
        StartQuiz(a_Status);
    }

    void StartQuiz(TournamentStatus a_Status)
    {
        m_UIGroup.Close();
        ScolaContentManager.Instance!.startTourneyContent(
            a_Status.Text("data"),
            a_Status.Text("id"),
            a_Status.Text("title"),
            a_Status.Text("grade"),
            a_Status.Text("tips"),
            a_Status.Text("qti"),
            a_Status.Count
        );
    }
}
