/*
 * Reports learning activity by turning it into a JSON statement and posting that to lrsUrl. The
 * public senders differ only in how they compose the text. Each passes it to SendToLRS, which
 * starts _SendDataToLRS as a routine on the singleton. The user id comes from currentUser, not
 * GetCurrentUser, so a stored user that has not been loaded yet is not picked up and the id is
 * then empty.
 */
using System.Collections;
using System.Text;

namespace Pobbles.Game;

// Learning statements are sent once, without retries. A failure does not interrupt the game.
public sealed partial class ScolaServerManager
{
    public static string LRS_HOME_PAGE => Deployment.StatementPage;
    public static string LRS_VALO_HOME_PAGE => Deployment.AssessmentStatementPage;

    public static void SendQuizDataToLRS(
        ScolaQuiz a_Quiz,
        Action<string>? a_OnComplete = null,
        Action<string>? a_OnError = null
    ) => SendToLRS(a_Quiz.CreateTinCanJsonString(currentUser?.id ?? ""), a_OnComplete, a_OnError);

    /// <summary>Reports one answered question of an assessment.</summary>
    public static void SendValoQnDataToLRS(
        ScolaQuiz a_Quiz,
        ScolaQuestion a_Question,
        Action<string>? a_OnComplete = null,
        Action<string>? a_OnError = null
    ) => SendToLRS(a_Quiz.CreateTinCanVALOQuestionJsonString(currentUser?.id ?? "", a_Question), a_OnComplete, a_OnError);

    /// <param name="a_ContentID">ID of a lesson or video, including its surrounding braces.</param>
    /// <param name="a_Seconds">How long the content was shown.</param>
    public static void SendSeenInterventionContent(
        string a_ContentID,
        float a_Seconds,
        Action<string>? a_OnComplete = null,
        Action<string>? a_OnError = null
    ) =>
        SendToLRS(
            LearningStatement.Compose(
                LRS_HOME_PAGE,
                currentUser?.id ?? "",
                a_ContentID,
                0,
                0,
                $"{{ 'seconds':'{LearningStatement.NumberOf(a_Seconds)}', 'complete':'true'}}",
                a_Seconds
            ),
            a_OnComplete,
            a_OnError
        );

    /// <summary>
    /// Without an Instance nothing is sent and neither callback runs, so a caller must not depend
    /// on hearing back.
    /// </summary>
    static void SendToLRS(string a_Statement, Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        Instance?.StartRoutine(_SendDataToLRS(a_Statement, a_OnComplete, a_OnError));

    /// <summary>
    /// Posts raw JSON with its own headers, so it does not go through postTo, which sends form
    /// fields.
    /// </summary>
    static IEnumerator _SendDataToLRS(string a_Statement, Action<string>? a_OnComplete, Action<string>? a_OnError)
    {
        Log.Info($"SendingToLRS => {a_Statement}");
        // HTTP Basic authentication needs the Base64 form of "client:key". For example, "a:b"
        // becomes "YTpi".
        string client = Convert.ToBase64String(Encoding.UTF8.GetBytes($"{Deployment.StatementClient}:{Deployment.StatementKey}"));
        WebRequest request = WebRequest.Post(
            lrsUrl,
            Encoding.UTF8.GetBytes(a_Statement),
            "application/json",
            FORM_TIMEOUT_SECONDS,
            new Dictionary<string, string> { ["X-Experience-API-Version"] = "1.0.1", ["Authorization"] = $"Basic {client}" }
        );
        // Error and Text are read only after this yield, once the request has finished.
        yield return request;
        if (request.Error == null)
        {
            Log.Info($"2) SentToLRS success:{lrsUrl} -> {LogText.Reply(request.Text)}");
            a_OnComplete?.Invoke(request.Text);
        }
        else
        {
            // The transport's reason stays in the log, and the caller receives only the general
            // REQUEST_FAILED text.
            Log.Error($"SentToLRS ERROR!:{lrsUrl} -> {request.Error}");
            a_OnError?.Invoke(REQUEST_FAILED);
        }
    }
}
