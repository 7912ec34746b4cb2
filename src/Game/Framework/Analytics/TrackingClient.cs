using System.Collections;
using System.Globalization;
using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Carries events to the tracking server. They wait in the preferences, also from one run to the next, and leave together
/// at the earliest time that one of them asks for. Without a server nothing is kept.
/// </summary>
public static class TrackingClient
{
    const string DISTINCT_ID = "mixpanel_distinct_id";
    const string EVENT_IDS = "mixpanel_eventIds";
    const string EVENT_VALUES = "mixpanel_eventVals";
    const float SECONDS_UNTIL_RETRY = 60;

    // Offline, new events are dropped beyond this many characters.
    const int LARGEST_QUEUE = 200_000;

    static Routine? s_SendRoutine;
    static double s_TimeToSend;

    /// <summary>Who the events are about. Empty stands for this installation, whose id tells nothing about the person.</summary>
    public static string DistinctID { get; set; } = "";

    public static bool EnableLogging { get; set; } = true;

    /// <summary>Goes with every event.</summary>
    public static Dictionary<string, object?> SuperProperties { get; } = [];

    /// <summary>Records an event, to be sent within so many seconds of game time.</summary>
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
        if (Preferences.Text(EVENT_VALUES).Length <= LARGEST_QUEUE)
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
        // At the end of a run nothing can be waited for: the next one sends what is left.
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
                // The names only: the rest may tell who plays.
                Log.Info($"batch send tracking: {names[..^1]}");
            }
        }
    }

    /// <summary>Events that came while the others were on their way stay.</summary>
    static void RemoveFromQueue(string a_Key, string a_Sent)
    {
        if (Preferences.Text(a_Key) is var queue && queue.StartsWith(a_Sent, StringComparison.Ordinal))
        {
            Preferences.Set(a_Key, queue[a_Sent.Length..]);
        }
    }

    /// <summary>The server tells whole numbers from others by the point, unlike the game's own JSON.</summary>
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
                case bool truth:
                    json.Append(truth ? "true" : "false");
                    break;
                case float or double:
                    json.Append(RealNumber(Convert.ToDouble(value)));
                    break;
                default:
                    json.Append(Convert.ToDecimal(value).ToString(CultureInfo.InvariantCulture));
                    break;
            }
        }
        return json.Append('}').ToString();
    }

    static string RealNumber(double a_Value)
    {
        string text = double.IsFinite(a_Value) ? a_Value.ToString("G15", CultureInfo.InvariantCulture) : "0";
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }
}
