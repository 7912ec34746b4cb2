/*
 * Runs a request as a routine and makes sure that a failure inside it still produces a response.
 * Send starts SendAndAnswer, which steps through the subclass's SendRoutine. That routine is
 * expected to judge its replies with CheckWWWResponseForErrors and to finish through
 * FireResponseCallback. If it throws or ends without answering, SendAndAnswer answers with an
 * error instead, using m_HasAnswered to tell the cases apart.
 */
using System.Collections;
using System.Globalization;

namespace Pobbles.Game;

public delegate void ScolaServerCallback(ScolaServerRequest a_Request, ScolaServerResponse a_Response);

/// <summary>
/// A request that can be sent once. Its callback is called exactly once, in a later frame, even after an error.
/// </summary>
public abstract class ScolaServerRequest
{
    protected const float TIMEOUT_SECONDS = 100;

    ScolaServerCallback? m_Callback;
    bool m_HasSent;
    bool m_HasAnswered;

    /// <summary>Sends the request, reads the reply and calls <see cref="FireResponseCallback"/>.</summary>
    protected abstract IEnumerator SendRoutine();

    protected virtual string Name => GetType().Name;

    public void Send(ScolaServerCallback? a_Callback)
    {
        // A second call is only logged. Its callback is dropped, and the first one stays in place.
        if (m_HasSent)
        {
            LogError("Trying to send request but it has already been sent before!");
            return;
        }
        m_HasSent = true;
        m_Callback = a_Callback;
        ScolaServerManager.Instance?.StartRoutine(SendAndAnswer());
    }

    IEnumerator SendAndAnswer()
    {
        IEnumerator? steps = null;
        // Used when SendRoutine runs to its end without firing a response. An exception replaces
        // it with its own message.
        string error = "The request ended without an answer.";
        while (true)
        {
            // C# does not allow a yield return inside a try block that has a catch. The steps are
            // therefore advanced by hand here, and their value is yielded after the block.
            try
            {
                // Created inside the try so that a SendRoutine that throws before returning its
                // enumerator is also caught.
                steps ??= SendRoutine();
                if (!steps.MoveNext())
                    break;
            }
            catch (Exception e)
            {
                Engine.Log.Error(e, Name);
                error = e.Message;
                break;
            }
            // Hands on whatever SendRoutine yielded, so the outer routine waits for the same
            // thing.
            yield return steps.Current;
        }
        if (m_HasAnswered)
            yield break;
        // Waits a step so that a failure in the very first step does not reach the callback before
        // Send has returned the request to its caller.
        yield return null;
        FireResponseCallback(ScolaServerResponse.FromError(error));
    }

    protected void FireResponseCallback(ScolaServerResponse a_Response)
    {
        // Set before the callback runs. If the callback throws inside SendRoutine, SendAndAnswer
        // logs the exception but does not answer a second time.
        m_HasAnswered = true;
        m_Callback?.Invoke(this, a_Response);
    }

    protected void Log(string a_Text) => Engine.Log.Info($"[{Name}] {a_Text}");

    protected void LogError(string a_Text) => Engine.Log.Error($"[{Name}] {a_Text}");

    protected bool CheckWWWResponseForErrors(WebRequest? a_Request, bool a_CheckForJsonResponse, out string a_Error) =>
        CheckWWWResponseForErrors(a_Request, a_CheckForJsonResponse, out a_Error, out _);

    /// <summary>Returns true if the request failed. The server's own error message takes priority over the transport's.</summary>
    protected bool CheckWWWResponseForErrors(
        WebRequest? a_Request,
        bool a_CheckForJsonResponse,
        out string a_Error,
        out int a_ErrorCode
    )
    {
        a_ErrorCode = 0;
        if (a_Request == null)
        {
            a_Error = "Server request is null";
            Log("WWW request is null!");
            return true;
        }

        // Left empty when no JSON is expected, so a binary reply skips the JSON check and is
        // judged by Error alone.
        string text = a_CheckForJsonResponse ? a_Request.Text : "";
        Log(
            a_CheckForJsonResponse
                ? $"WWW response text = {LogText.Reply(text)}"
                : $"WWW response of {a_Request.Bytes.Length} bytes"
        );
        // The body is examined before Error, because a refusal can arrive together with a
        // transport error. With the body {"error":{"description":"Bad name","code":"7"}} the
        // caller gets "Bad name" and 7 instead of REQUEST_FAILED.
        if (text != "")
            return CheckJson(MiniJSON.jsonDecode(text), out a_Error, out a_ErrorCode);
        if (a_Request.Error != null)
        {
            a_Error = ScolaServerManager.REQUEST_FAILED;
            LogError($"WWW error [ {a_Request.Error} ]");
            return true;
        }
        // No text and no transport error: this is a failure if JSON was expected and a success
        // otherwise.
        a_Error = a_CheckForJsonResponse ? "Server response is empty." : "";
        if (a_CheckForJsonResponse)
            LogError("WWW response text is null or empty!");
        return a_CheckForJsonResponse;
    }

    /// <summary>
    /// Looks for "error" before "errors", and the presence of the key alone marks a failure. Other
    /// JSON that decodes to a value counts as success.
    /// </summary>
    bool CheckJson(object? a_Reply, out string a_Error, out int a_ErrorCode)
    {
        a_ErrorCode = 0;
        switch (a_Reply)
        {
            case null:
                a_Error = "Error parsing server response.";
                LogError("WWW response text is not in a valid json format!");
                return true;
            case ReplyObject reply when reply.TryGetValue("error", out object? error):
                // The error may be an object with a description or a plain value, which is then
                // used as the text and leaves the code at 0.
                a_Error = error is ReplyObject refusal ? refusal.Text("description") : ReplyReading.TextOf(error);
                a_ErrorCode = CodeOf(error);
                LogError($"Error response from server. [ {a_Error} ]");
                return true;
            case ReplyObject reply when reply.TryGetValue("errors", out object? errors):
                // Only the first entry supplies the message and code; the log adds how many there
                // were. An empty list or another shape falls through to the general text below.
                if (errors is List<object?> list && list is [ReplyObject first, ..] && first.ContainsKey("message"))
                {
                    a_Error = first.Text("message");
                    a_ErrorCode = CodeOf(first);
                    LogError($"Error(s) response from server. Num Errors: {list.Count}. [ {a_Error} ]");
                    return true;
                }
                a_Error = "Errors returned from request.";
                LogError(
                    $"Error(s) response from server. Exception parsing error collection [ {LogText.Reply(ReplyReading.TextOf(errors))} ]"
                );
                return true;
            default:
                a_Error = "";
                return false;
        }
    }

    /// <summary>
    /// Gives 0 when the error is not an object or its code is not a whole number within the range
    /// of int.
    /// </summary>
    static int CodeOf(object? a_Error) =>
        int.TryParse((a_Error as ReplyObject)?.Text("code"), NumberStyles.Integer, CultureInfo.InvariantCulture, out int code)
            ? code
            : 0;
}
