using System.Collections;
using System.Globalization;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Sends events to the tracking server in batches. Events are queued in the preferences, so they survive a restart, and the batch
/// is sent at the earliest deadline of any event. Nothing is queued if no server is configured.
/// </summary>
public static class TrackingClient
{
    const string DISTINCT_ID = "mixpanel_distinct_id";
    const string EVENT_IDS = "mixpanel_eventIds";
    const string EVENT_VALUES = "mixpanel_eventVals";
    const float SECONDS_UNTIL_RETRY = 60;

    // New events are dropped while the queue is longer than this many characters.
    const int MAX_QUEUE_LENGTH = 200_000;

    static Routine? s_SendRoutine;
    static double s_TimeToSend;

    /// <summary>The user id sent with events. If empty, a random installation id is sent instead.</summary>
    public static string DistinctID { get; set; } = "";

    public static bool EnableLogging { get; set; } = true;

    public static string EncodeTo64(string a_Text) => Convert.ToBase64String(System.Text.Encoding.UTF8.GetBytes(a_Text));

    /// <summary>Properties added to every event.</summary>
    public static Dictionary<string, object?> SuperProperties { get; } = [];

    /// <summary>Queues an event to be sent within the given number of seconds of game time.</summary>
    public static void SendEvent(
        string a_EventName,
        IEnumerable<(string Key, object? Value)> a_Properties,
        uint a_SendLatestBySecs
    )
    {
        Dictionary<string, object?> values = new()
        {
            ["userId"] = DistinctID != "" ? DistinctID : InstallationId(),
            ["appId"] = Deployment.TrackingToken,
            ["eventId"] = a_EventName,
            ["time"] = UTCSeconds().ToString(CultureInfo.InvariantCulture),
        };
        foreach ((string key, object? value) in SuperProperties.Select(a_Pair => (a_Pair.Key, a_Pair.Value)).Concat(a_Properties))
        {
            if (!values.TryAdd(key, value))
                Log.Error($"Adding duplicate key [{key}] to target dict");
        }
        DeviceServices.Analytics.LogEvent(a_EventName, [.. values.Select(a_Pair => (a_Pair.Key, a_Pair.Value))]);

        if (Deployment.TrackingServer == "")
            return;
        if (Deployment.TrackingToken == "")
            Log.Error($"The event {a_EventName} is sent without a token.");
        if (Preferences.Text(EVENT_VALUES).Length <= MAX_QUEUE_LENGTH)
        {
            Preferences.Set(EVENT_IDS, Preferences.Text(EVENT_IDS) + a_EventName + ",");
            Preferences.Set(EVENT_VALUES, Preferences.Text(EVENT_VALUES) + ToJson(values) + ",");
        }
        Schedule(a_SendLatestBySecs);
    }

    public static long UTCSeconds() => (long)(Clock.Utc - DateTime.UnixEpoch).TotalSeconds;

    static string InstallationId()
    {
        if (!Preferences.Has(DISTINCT_ID))
            Preferences.Set(DISTINCT_ID, Guid.NewGuid().ToString());
        return Preferences.Text(DISTINCT_ID);
    }

    static void Schedule(uint a_Seconds)
    {
        // There is no time to send while quitting; the queue is sent in the next run.
        if (Application.IsQuitting)
            return;
        bool isWaiting = s_SendRoutine is { Running: true };
        s_TimeToSend = Math.Min(isWaiting ? s_TimeToSend : double.PositiveInfinity, Clock.Now + a_Seconds);
        if (!isWaiting)
            s_SendRoutine = StaticBehaviourEvents.Instance?.StartRoutine(SendQueuedTrackings());
    }

    static IEnumerator SendQueuedTrackings()
    {
        while (Preferences.Text(EVENT_IDS) != "")
        {
            yield return Wait.Until(() => Clock.Now >= s_TimeToSend);
            s_TimeToSend = Clock.Now + SECONDS_UNTIL_RETRY;
            string names = Preferences.Text(EVENT_IDS);
            string values = Preferences.Text(EVENT_VALUES);
            WebRequest request = WebRequest.PostForm(
                Deployment.TrackingServer + "/api/v1/event/in",
                [new("event", names[..^1]), new("eventIds", names[..^1]), new("value", $"[{values[..^1]}]")]
            );
            yield return request;

            if (!request.Succeeded)
            {
                Log.Warning($"Error posting to {Deployment.TrackingServer}: {request.Error}");
                continue;
            }
            RemoveFromQueue(EVENT_IDS, names);
            RemoveFromQueue(EVENT_VALUES, values);
            if (request.Text.Trim() == "0")
            {
                Log.Warning($"Error processing reply {Deployment.TrackingServer}: {request.Text}");
            }
            else if (EnableLogging)
            {
                // Log only the names: the values may contain personal data.
                Log.Info($"batch send tracking: {names[..^1]}");
            }
        }
    }

    /// <summary>Removes the sent prefix, keeping events that were queued during the request.</summary>
    static void RemoveFromQueue(string a_Key, string a_Sent)
    {
        string queue = Preferences.Text(a_Key);
        if (queue.StartsWith(a_Sent, StringComparison.Ordinal))
            Preferences.Set(a_Key, queue[a_Sent.Length..]);
    }

    /// <summary>
    /// Unlike MiniJSON, always writes floats with a decimal point, which the server needs to tell them from integers.
    /// </summary>
    static string ToJson(Dictionary<string, object?> a_Values)
    {
        StringBuilder json = new("{");
        foreach ((string key, object? value) in a_Values)
        {
            json.Append(json.Length == 1 ? "" : ",");
            MiniJSON.AppendText(json, key, "X4");
            json.Append(':');
            switch (value)
            {
                case null:
                    json.Append("null");
                    break;
                case string text:
                    MiniJSON.AppendText(json, text, "X4");
                    break;
                case bool flag:
                    json.Append(flag ? "true" : "false");
                    break;
                case float or double:
                    json.Append(FormatFloat(Convert.ToDouble(value)));
                    break;
                default:
                    json.Append(Convert.ToDecimal(value).ToString(CultureInfo.InvariantCulture));
                    break;
            }
        }
        return json.Append('}').ToString();
    }

    static string FormatFloat(double a_Value)
    {
        string text = double.IsFinite(a_Value) ? a_Value.ToString("G15", CultureInfo.InvariantCulture) : "0";
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }

    static TrackingClient() =>
        Statics.OnReset(() =>
        {
            s_SendRoutine = null;
            s_TimeToSend = 0;
            DistinctID = "";
            EnableLogging = true;
            SuperProperties.Clear();
        });
}
