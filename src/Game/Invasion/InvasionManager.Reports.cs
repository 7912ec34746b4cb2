using System.Collections;

namespace Pobbles.Game;

// A scheduled invasion is pending in the save from the start of its battle until the server has confirmed a report.
public sealed partial class InvasionManager
{
    public const float REPORT_RETRY_SECONDS = 30;

    /// <summary>Reports a battle and calls back with whether the server confirmed it. If so, it is no longer pending.</summary>
    public static void ReportBattle(InvasionResults a_Results, Action<bool>? a_OnAnswer)
    {
        ServerSaveDataManager save = LocalSave;
        ScolaUser user = ScolaServerManager.GetCurrentUser()!;
        new HTTPRequest_SendInvasionResults(user.id, user.userName, a_Results).Send(OnAnswer);

        void OnAnswer(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
        {
            // The player may have logged out meanwhile.
            if (!save.IsAlive())
                return;
            if (a_Response is HTTPResponse_SendInvasionResults confirmed)
            {
                InvasionScheduler.RemoveInvasion(confirmed.invasionCode);
                ChangeRecord(a_Record => a_Record.RemovePendingInvasion(confirmed.invasionCode));
            }
            a_OnAnswer?.Invoke(!a_Response.Failed);
        }
    }

    /// <summary>A skip is reported once. The invasion leaves the schedule even if that fails.</summary>
    public static void SkipInvasion(string a_Code, bool a_AfterTutorial)
    {
        Log.Info($"Skipping invasion: {a_Code}");
        ReportBattle(InvasionResults.SkippedInvasion(a_Code, a_AfterTutorial), null);
        InvasionScheduler.RemoveInvasion(a_Code);
    }

    void CheckForAbandonedInvasions()
    {
        foreach (string code in LocalSave.InvasionData.GetAbandonedInvasions())
        {
            Log.Info($"InvasionManager: Found an abandoned invasion [ {code} ]! Going to send abandon results to server...");
            // The server lists it until a report arrives, but it must not be fought and paid again.
            InvasionScheduler.RemoveInvasion(code);
            StartRoutine(MarkInvasionAsAbandoned(code));
        }
    }

    /// <summary>Repeats the report until it is confirmed or the scene ends.</summary>
    static IEnumerator MarkInvasionAsAbandoned(string a_Code)
    {
        InvasionResults results = new() { invasionCode = a_Code, result = InvasionResults.ResultType.Failure_Abandon };
        while (true)
        {
            bool? isConfirmed = null;
            ReportBattle(results, a_IsConfirmed => isConfirmed = a_IsConfirmed);
            yield return Wait.Until(() => isConfirmed != null);
            if (isConfirmed == true)
                yield break;
            yield return Wait.Seconds(REPORT_RETRY_SECONDS);
        }
    }
}
