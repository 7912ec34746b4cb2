using System.Collections;

namespace Pobbles.Game;

/// <summary>What follows a reply: the answer to the caller, or another exchange.</summary>
interface IReplyOutcome;

/// <summary>One form for the learning server, or one file from it, and how the reply is read.</summary>
/// <param name="Fields">Names and values in turn; without any, the address is fetched.</param>
sealed record Exchange(string Address, string?[] Fields, Func<Reply, IReplyOutcome> Read) : IReplyOutcome
{
    public bool ExpectsJson { get; init; } = true;

    /// <summary>The answer to a refusal that the caller has to tell from a failure, by its code.</summary>
    public Func<int, string, ScolaServerResponse?>? OnRefused { get; init; }

    /// <summary>For a reply of which nothing is read: that the server was content is all that counts.</summary>
    public static Exchange Then(string a_Address, string?[] a_Fields, IReplyOutcome a_Next) =>
        new(a_Address, a_Fields, _ => a_Next);
}

/// <summary>A request that is told by its exchanges.</summary>
sealed class ExchangeRequest(string a_Name, Exchange a_First) : ScolaServerRequest
{
    protected override string Name => $"ScolaServerRequest_{a_Name}";

    protected override IEnumerator SendRoutine()
    {
        IReplyOutcome outcome = a_First;
        while (outcome is Exchange exchange)
        {
            Log($"Sending request to url: {exchange.Address}. Params = [ {LogText.Fields(exchange.Fields)} ]");
            WebRequest request = ScolaServerManager.Start(exchange.Address, exchange.Fields, LONGEST_WAIT);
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
            // Its text was good JSON without a word about a failure.
            return ScolaServerResponse.FromError(a_Request.Error);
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
