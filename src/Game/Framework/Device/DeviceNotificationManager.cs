namespace Pobbles.Game;

/// <summary>
/// While nobody plays, the device tells when a building is finished: as the game goes to the background or ends, each wait
/// timer of the player's island that has a text gets a message for the moment when it ends.
/// </summary>
public sealed class DeviceNotificationManager : BehaviourSingleton<DeviceNotificationManager>
{
    static bool s_HasCancelledLeftovers;
    bool m_NotificationSchedulingDisabled;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Only those of an earlier run: the message that a player may come back must outlast the restart that sends the player away.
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

    /// <summary>Replaces all messages by those of the timers that run now.</summary>
    public void ScheduleAllNotifications()
    {
        // A player who has logged out hears nothing more of the island.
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

    /// <summary>From now on no timer gets a message.</summary>
    public void DisableNotificationScheduling() => m_NotificationSchedulingDisabled = true;

    public void CancelAllNotifications() => DeviceServices.Notifications.CancelAll();

    /// <summary>One message of its own; false when it is not wanted or says nothing.</summary>
    public bool ScheduleNotificationInstantly(
        TimeSpan a_FireDelay,
        string a_Title,
        string a_Text,
        bool a_BypassSchedulingDisabledSetting
    )
    {
        if (
            m_NotificationSchedulingDisabled && !a_BypassSchedulingDisabledSetting
            || a_FireDelay < TimeSpan.Zero
            || a_Title == ""
            || a_Text == ""
        )
        {
            return false;
        }
        DeviceServices.Notifications.Schedule(a_FireDelay, a_Title, a_Text);
        return true;
    }

    /// <summary>The first text whose rule fits the timer's name.</summary>
    public NotificationData? GetNotificationDataForWaitTimerID(string a_Name) =>
        Owner.AllBelow<NotificationData>().FirstOrDefault(a_Data => a_Data.Matches(a_Name));

    void OnPaused(bool a_Paused)
    {
        if (a_Paused)
            ScheduleAllNotifications();
        else
            CancelAllNotifications();
    }
}

/// <summary>How the name of a timer is compared with that of its text.</summary>
public enum IDUsage
{
    Verbatim,
    Prefix,
    Suffix,
}

/// <summary>What the device says when a kind of wait timer ends.</summary>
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
