using System.Reflection;

namespace Pobbles.Game;

/// <summary>The save section by which a wrong clock is noticed.</summary>
public sealed class ClockData : BaseSerializedData
{
    /// <summary>The latest server time at which the save was loaded or changed.</summary>
    public DateTime LastChange { get; set; }

    /// <summary>By how much all times in the save were moved back because of a clock that may itself be years behind.</summary>
    public TimeSpan MovedBack { get; set; }

    public ClockData(EngineSerializer? a_Reader)
    {
        if (a_Reader == null)
            return;
        LastChange = a_Reader.DeserializeDateTime();
        MovedBack = TimeSpan.FromTicks(a_Reader.DeserializeLong());
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(LastChange);
        writer.Serialize(MovedBack.Ticks);
        return writer;
    }
}

// The local servers take the time from the family's computer. If its clock was ahead and has been put right, everything that was
// begun in the meantime would last until that date. So all times in the save are moved back when it loads, as if the clock had
// gone on: timers keep the time that they have left, and what was done last was done just now.
public sealed partial class ServerSaveDataManager
{
    static readonly TimeSpan s_ToleratedClockError = TimeSpan.FromMinutes(1);

    /// <summary>The game begins anew when the time changes by this much during play.</summary>
    static readonly TimeSpan s_ClockJump = TimeSpan.FromMinutes(Constants.APP_SUSPENDED_LOGOUT_TIME);

    /// <summary>
    /// A clock that goes back further than this may have been right before and be wrong now, as after its battery has failed.
    /// Then the times move forward again once it shows a later time than before.
    /// </summary>
    static readonly TimeSpan s_ImplausibleClockError = TimeSpan.FromDays(365);

    ClockData m_Clock = new(null);

    /// <summary>Added to each time that is read from the save.</summary>
    TimeSpan m_TimeShift;

    /// <summary>Uses only times that the server has stated, because the estimate follows the device's clock.</summary>
    void NoteChange()
    {
        TimeSpan passed = ServerManager.LastReceivedServerTime - m_Clock.LastChange;
        // A clock that was behind is put right: the times must move forward first, when the island loads again.
        bool isCorrection = m_Clock.MovedBack > TimeSpan.Zero && passed > s_ClockJump;
        if (passed > TimeSpan.Zero && !isCorrection)
            m_Clock.LastChange = ServerManager.LastReceivedServerTime;
        StoreClock();
    }

    void StoreClock()
    {
        m_Save.Sections[(int)SaveDataType.Clock] = m_Clock.GetEngineSerializer().ByteArray;
        m_Save.Versions[(int)SaveDataType.Clock] = CloudSave.SERVER_SAVE_DATA_VERSION;
    }

    void FollowClock()
    {
        m_Clock = Read(SaveDataType.Clock, static (a_Reader, _) => new ClockData(a_Reader));
        DateTime now = ServerManager.LastReceivedServerTime;
        if (now == default)
            return;
        // Saves of earlier versions tell only when their timers were started and when the player last logged in.
        if (m_Clock.LastChange == default)
        {
            m_Clock.LastChange = WaitTimeData
                .m_WaitTimers.Select(a_Timer => a_Timer.StartTime)
                .Append(AccountData.LastLoginDate)
                .Max();
        }

        TimeSpan ahead = m_Clock.LastChange - now;
        TimeSpan shift = default;
        if (ahead > s_ToleratedClockError)
        {
            shift = -ahead;
            // After two such jumps, the first was a correction: the clock had been years ahead.
            if (ahead > s_ImplausibleClockError)
                m_Clock.MovedBack = ahead;
            else if (m_Clock.MovedBack > TimeSpan.Zero)
                m_Clock.MovedBack += ahead;
        }
        else if (m_Clock.MovedBack > TimeSpan.Zero && m_Clock.LastChange + m_Clock.MovedBack <= now + s_ToleratedClockError)
        {
            shift = m_Clock.MovedBack;
            m_Clock.MovedBack = TimeSpan.Zero;
        }
        m_Clock.LastChange = now;
        if (shift != default)
            MoveTimes(shift);
    }

    void MoveTimes(TimeSpan a_Shift)
    {
        Log.Warning($"[{Owner.Name}] The clock has been changed. All times in the save move by {a_Shift}.");
        m_TimeShift = a_Shift;
        if (m_IsLocalStaticInstance)
            CareStamps.Clear();
        foreach (PropertyInfo property in typeof(ServerSaveDataManager).GetProperties())
        {
            // Reading a section stores it again if it holds a time.
            if (property.PropertyType.IsSubclassOf(typeof(BaseSerializedData)))
                property.GetValue(this);
        }
        m_TimeShift = default;
    }
}
