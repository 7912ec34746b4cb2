/*
 * Provides the Send method that the event methods share and, as a component, reports play
 * sessions. OnFirstFrame stores the device properties once, and events queued afterwards carry
 * them. While enabled, the component sends a session event at each pause and on closing.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// Has one static method per analytics event. The component itself reports device properties and session length.
/// </summary>
public sealed partial class AnalyticsManager : BehaviourSingleton<AnalyticsManager>
{
    /// <summary>
    /// The earliest deadline sends the whole batch: an event queued at second 50 leaves with one
    /// queued at second 0, by second 60.
    /// </summary>
    const uint MAX_SEND_DELAY_SECONDS = 60;

    static bool s_ClearedObstacle;
    static bool s_DoSocial;
    static bool s_DoCompete;

    /// <summary>
    /// Clock.Real at the last resume. Resuming at 200 and closing at 260 reports 60.
    /// </summary>
    double m_SessionStartTime;

    protected override void OnFirstFrame()
    {
        TrackingClient.SuperProperties["platform"] = Device.Platform;
        TrackingClient.SuperProperties["systemLanguage"] = Device.Language;
        TrackingClient.SuperProperties["deviceModel"] = Device.Model;
        TrackingClient.SuperProperties["resolution"] = $"{Interface.Width}x{Interface.Height}";
        TrackingClient.SuperProperties["version"] = HelperFunctions.GameVersion;
        TrackingClient.SuperProperties["onWifi"] = Device.Reachability;
    }

    protected override void OnEnabled()
    {
        Application.Paused += OnPaused;
        Application.Closing += OnClosing;
    }

    protected override void OnDisabled()
    {
        // Without this, enabling the component again would subscribe twice and send each session
        // event twice.
        Application.Paused -= OnPaused;
        Application.Closing -= OnClosing;
        SendSummary();
    }

    static void Send(string a_Event, params IReadOnlyList<(string Key, object? Value)> a_Properties) =>
        TrackingClient.SendEvent(a_Event, a_Properties, MAX_SEND_DELAY_SECONDS);

    void OnPaused(bool a_Paused)
    {
        if (a_Paused)
            SendSession("SessionPause");
        else
            m_SessionStartTime = Clock.Real;
    }

    void OnClosing() => SendSession("SessionEnd");

    /// <summary>
    /// Bypasses Send to use a delay of 0, which makes the whole queue due now, as the game may not
    /// keep running.
    /// </summary>
    void SendSession(string a_Event) =>
        TrackingClient.SendEvent(
            a_Event,
            [("duration", (Clock.Real - m_SessionStartTime).ToString(CultureInfo.InvariantCulture))],
            0
        );

    static AnalyticsManager() =>
        Statics.OnReset(() =>
        {
            s_ClearedObstacle = false;
            s_DoSocial = false;
            s_DoCompete = false;
        });
}
