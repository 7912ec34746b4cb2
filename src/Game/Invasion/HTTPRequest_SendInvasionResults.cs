/*
 * Sends the outcome of one battle to the results endpoint and reports back through the response
 * callback. SendRoutine flattens the results into name and value pairs, starts the web request,
 * yields until it ends, then fires a response that holds either the battle's own code or an error.
 */
using System.Collections;
using static Pobbles.Game.InvasionResults;

namespace Pobbles.Game;

public sealed record HTTPResponse_SendInvasionResults(string invasionCode) : ScolaServerResponse;

/// <summary>Reports the outcome of one invasion to the learning server.</summary>
public sealed class HTTPRequest_SendInvasionResults(string a_UserID, string a_UserName, InvasionResults a_Results)
    : ScolaServerRequest
{
    /// <summary>Short, because the results screen cannot be closed until the server has answered.</summary>
    const float REPORT_TIMEOUT_SECONDS = 20;

    /// <summary>
    /// An abandoned battle falls into the last case and is sent as "loss"; only the
    /// internetDisruption field tells it apart from an ordinary defeat.
    /// </summary>
    string Outcome =>
        a_Results.result switch
        {
            ResultType.Victory => "victory",
            ResultType.Skip => "skip",
            ResultType.IgnoreAfterTutorial => "afterTutorial",
            _ => "loss",
        };

    protected override IEnumerator SendRoutine()
    {
        string address = $"{ScolaServerManager.aleUrl}/multiplayer/results";
        string[] fields =
        [
            .. Field("userName", a_UserID),
            .. Field("name", a_UserName),
            .. Field("score", a_Results.score),
            .. Field("friendsTowers", a_Results.numFriendTowers),
            .. Field("code", a_Results.invasionCode),
            .. Field("results", Outcome),
            .. Field("enemiesKilled", a_Results.numEnemiesKilled),
            .. Field("buildingsDestroyed", a_Results.numBuildingsLost),
            .. Field("internetDisruption", a_Results.result == ResultType.Failure_Abandon ? "true" : "false"),
        ];
        Log($"Sending request to url: {address}. Params = [ {LogText.Fields(fields)} ]");
        WebRequest request = ScolaServerManager.Start(address, fields, REPORT_TIMEOUT_SECONDS);
        yield return request;
        // A refusal found by the check takes precedence over the request's own error. Null from
        // both counts as success.
        string? error = CheckWWWResponseForErrors(request, true, out string refusal) ? refusal : request.Error;
        FireResponseCallback(
            error == null ? new HTTPResponse_SendInvasionResults(a_Results.invasionCode) : ScolaServerResponse.FromError(error)
        );
    }

    /// <summary>
    /// Spreading these pairs puts names at even positions and values at odd ones. A null value
    /// becomes an empty string.
    /// </summary>
    static string[] Field(string a_Name, object a_Value) => [a_Name, $"{a_Value}"];
}
