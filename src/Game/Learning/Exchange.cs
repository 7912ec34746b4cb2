using System.Collections;

namespace Pobbles.Game;

/// <summary>The result of reading a reply: either the final response or the next <see cref="Exchange"/>.</summary>
interface IReplyOutcome;

/// <summary>One HTTP request to the learning server, and the function that reads its reply.</summary>
/// <param name="Fields">Alternating form field names and values. If empty, the request is a GET.</param>
sealed record Exchange(string Address, string?[] Fields, Func<Reply, IReplyOutcome> Read) : IReplyOutcome
{
    public bool ExpectsJson { get; init; } = true;

    /// <summary>Null for the default.</summary>
    public float? TimeoutSeconds { get; init; }

    /// <summary>Maps an error code and message to a specific response. If it returns null, a generic failure is used.</summary>
    public Func<int, string, ScolaServerResponse?>? OnRefused { get; init; }

    /// <summary>
    /// Creates an exchange that ignores the reply's content and continues with <paramref name="a_Next"/> on success.
    /// </summary>
    public static Exchange Then(string a_Address, string?[] a_Fields, IReplyOutcome a_Next) =>
        new(a_Address, a_Fields, _ => a_Next);
}

/// <summary>A request that runs a chain of exchanges until one yields a response.</summary>
sealed class ExchangeRequest(string a_Name, Exchange a_First) : ScolaServerRequest
{
    protected override string Name => $"ScolaServerRequest_{a_Name}";

    protected override IEnumerator SendRoutine()
    {
        IReplyOutcome outcome = a_First;
        while (outcome is Exchange exchange)
        {
            Log($"Sending request to url: {exchange.Address}. Params = [ {LogText.Fields(exchange.Fields)} ]");
            WebRequest request = ScolaServerManager.Start(
                exchange.Address,
                exchange.Fields,
                exchange.TimeoutSeconds ?? TIMEOUT_SECONDS
            );
            yield return request;
            outcome = OutcomeOf(exchange, request);
        }
        FireResponseCallback((ScolaServerResponse)outcome);
    }

    IReplyOutcome OutcomeOf(Exchange a_Exchange, WebRequest a_Request)
    {
        if (CheckWWWResponseForErrors(a_Request, a_Exchange.ExpectsJson, out string error, out int code))
        {
            return a_Exchange.OnRefused?.Invoke(code, error) ?? ScolaServerResponse.FromError(error);
        }
        if (a_Request.Error != null)
        {
            // The request failed although its body was valid JSON without an error.
            LogError($"WWW error [ {a_Request.Error} ]");
            return ScolaServerResponse.FromError(ScolaServerManager.REQUEST_FAILED);
        }
        try
        {
            return a_Exchange.Read(new(a_Exchange.ExpectsJson ? a_Request.Text : "", a_Request.Bytes));
        }
        catch (Exception reason)
        {
            LogError(reason.Message);
            return ScolaServerResponse.FromError(reason.Message);
        }
    }
}
