namespace Pobbles.Game;

/// <summary>
/// Schedules device notifications when the game is paused or closed: one for the end of each running wait timer that has a
/// matching <see cref="NotificationData"/>.
/// </summary>
public sealed class DeviceNotificationManager : BehaviourSingleton<DeviceNotificationManager>
{
    static bool s_HasCancelledLeftovers;
    bool m_NotificationSchedulingDisabled;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Cancel only once per process: the notification that play time is available again must survive the in-game restart that
        // logs the player out.
        if (!s_HasCancelledLeftovers)
            CancelAllNotifications();
        s_HasCancelledLeftovers = true;
    }

    protected override void OnEnabled()
    {
        Application.Paused += OnPaused;
        Application.Closing += ScheduleAllNotifications;
    }

    protected override void OnDisabled()
    {
        Application.Paused -= OnPaused;
        Application.Closing -= ScheduleAllNotifications;
    }

    /// <summary>Replaces all scheduled notifications with those of the running timers.</summary>
    public void ScheduleAllNotifications()
    {
        // A logged-out player gets no notifications.
        if (m_NotificationSchedulingDisabled || ServerManager.m_CurrentUserID == "")
            return;
        DeviceServices.Notifications.CancelAll();
        foreach (WaitTimer timer in WaitTimeManager.LocalPlayerInstance?.WaitTimers ?? [])
        {
            if (timer.HasTimeRemaining && GetNotificationDataForWaitTimerID(timer.Name) is { } data)
            {
                DeviceServices.Notifications.Schedule(timer.TimeRemaining, data.NotificationMessage, data.NotificationAction);
            }
        }
    }

    /// <summary>Stops notifications from being scheduled for timers.</summary>
    public void DisableNotificationScheduling() => m_NotificationSchedulingDisabled = true;

    public void CancelAllNotifications() => DeviceServices.Notifications.CancelAll();

    /// <summary>
    /// Schedules a single notification. Returns false if scheduling is disabled, the delay is negative or a text is empty.
    /// </summary>
    public bool ScheduleNotificationInstantly(
        TimeSpan a_FireDelay,
        string a_Title,
        string a_Text,
        bool a_BypassSchedulingDisabledSetting
    )
    {
        if (m_NotificationSchedulingDisabled && !a_BypassSchedulingDisabledSetting)
            return false;
        if (a_FireDelay < TimeSpan.Zero || a_Title == "" || a_Text == "")
            return false;
        DeviceServices.Notifications.Schedule(a_FireDelay, a_Title, a_Text);
        return true;
    }

    /// <summary>The first entry that matches the timer's name, or null.</summary>
    public NotificationData? GetNotificationDataForWaitTimerID(string a_Name) =>
        Owner.AllBelow<NotificationData>().FirstOrDefault(a_Data => a_Data.Matches(a_Name));

    void OnPaused(bool a_Paused)
    {
        if (a_Paused)
            ScheduleAllNotifications();
        else
            CancelAllNotifications();
    }

    static DeviceNotificationManager() => Statics.OnReset(() => s_HasCancelledLeftovers = false);
}

/// <summary>How a <see cref="NotificationData"/> matches timer names.</summary>
public enum IDUsage
{
    Verbatim,
    Prefix,
    Suffix,
}

/// <summary>The notification text for one kind of wait timer.</summary>
public sealed class NotificationData : Component
{
    [Authored]
    string m_Timer = "";

    [Authored]
    IDUsage m_Usage;

    [Authored]
    string m_Message = "";

    [Authored]
    string m_Action = "";

    public string NotificationMessage => m_Message;
    public string NotificationAction => m_Action;

    public bool Matches(string a_TimerName) =>
        m_Timer != ""
        && m_Usage switch
        {
            IDUsage.Prefix => a_TimerName.StartsWith(m_Timer, StringComparison.Ordinal),
            IDUsage.Suffix => a_TimerName.EndsWith(m_Timer, StringComparison.Ordinal),
            _ => a_TimerName == m_Timer,
        };
}
