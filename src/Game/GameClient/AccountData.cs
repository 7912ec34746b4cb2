/*
 * Keeps the account section of a save in memory and hands it back to the save manager when it
 * changes. The constructor reads fields in the order in which GetEngineSerializer writes them,
 * stopping early for older versions. Property setters go through Change, which stores the value
 * and calls SaveData. That assigns the whole record to the local manager's AccountData property,
 * which passes it to Store.
 */
namespace Pobbles.Game;

/// <summary>The player's logins, play time and avatar.</summary>
public sealed class AccountData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_LOGINS = 3;
    const int FIRST_VERSION_WITH_PLAY_TIME = 14;
    const int FIRST_VERSION_WITH_BINARY_DATES = 25;
    const int FIRST_VERSION_WITH_AVATAR = 27;

    DateTime m_LastLoginDate;
    int m_NumConsecutiveDaysLoggedIn;
    float m_PlaySessionTimeAccumulated;
    DateTime m_PlaySessionBlockDateTime;
    string m_SelectedAvatarID = "";

    /// <summary>For a built-in player, who has an avatar and has never logged in.</summary>
    internal AccountData(string a_AvatarID) => m_SelectedAvatarID = a_AvatarID;

    public AccountData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader the fields keep their initial values. The default avatar below is for
        // stored records that lack one.
        if (a_Reader == null)
            return;
        m_SelectedAvatarID = Constants.DEFAULT_PLAYER_AVATAR_ID;
        if (a_Version < FIRST_VERSION_WITH_LOGINS)
            return;
        // Both dates changed format at the same version. A version 20 record yields an OLE
        // Automation date, the day count, the minutes and another such date, and keeps the default
        // avatar.
        DateTime ReadDate() =>
            a_Version < FIRST_VERSION_WITH_BINARY_DATES ? a_Reader.DeserializeDateTimeOADate() : a_Reader.DeserializeDateTime();
        m_LastLoginDate = ReadDate();
        m_NumConsecutiveDaysLoggedIn = a_Reader.DeserializeIntAsSingleByte();
        if (a_Version < FIRST_VERSION_WITH_PLAY_TIME)
            return;
        m_PlaySessionTimeAccumulated = a_Reader.DeserializeFloat();
        m_PlaySessionBlockDateTime = ReadDate();
        if (a_Version >= FIRST_VERSION_WITH_AVATAR)
            m_SelectedAvatarID = a_Reader.DeserializeString();
    }

    /// <summary>
    /// The order must match the constructor's reads. A field added here needs a version check
    /// there, or older records would be misread.
    /// </summary>
    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_LastLoginDate);
        writer.SerializeIntAsSingleByte(m_NumConsecutiveDaysLoggedIn);
        writer.Serialize(m_PlaySessionTimeAccumulated);
        writer.Serialize(m_PlaySessionBlockDateTime);
        writer.Serialize(m_SelectedAvatarID);
        return writer;
    }

    public DateTime LastLoginDate
    {
        get => m_LastLoginDate;
        set => Change(ref m_LastLoginDate, value);
    }
    public int NumConsecutiveDaysLoggedIn
    {
        get => m_NumConsecutiveDaysLoggedIn;
        set => Change(ref m_NumConsecutiveDaysLoggedIn, value);
    }

    /// <summary>
    /// Minutes played in the 12-hour block that began at <see cref="PlaySessionBlockDateTime"/>. Setting them also sets the
    /// block to the current one.
    /// </summary>
    public float PlaySessionTime
    {
        get => m_PlaySessionTimeAccumulated;
        set
        {
            // Set directly, before Change, so that the one save made there holds both block and
            // minutes. Without a session the block becomes the default date.
            m_PlaySessionBlockDateTime = ServerManager.Session?.GetDateTimeForStartOfThisPlaySessionBlock() ?? default;
            Change(ref m_PlaySessionTimeAccumulated, value);
        }
    }
    public DateTime PlaySessionBlockDateTime
    {
        get => m_PlaySessionBlockDateTime;
        set => Change(ref m_PlaySessionBlockDateTime, value);
    }
    public string SelectedAvatarID
    {
        get => m_SelectedAvatarID;
        set => Change(ref m_SelectedAvatarID, value);
    }

    void Change<T>(ref T a_Field, T a_Value)
    {
        a_Field = a_Value;
        SaveData();
    }

    /// <summary>Always writes to the local player's save, even during a visit.</summary>
    public void SaveData()
    {
        if (ServerSaveDataManager.LocalPlayerInstance is { } manager)
            manager.AccountData = this;
    }

    /// <summary>Records a login. Returns the number of consecutive login days, or 0 if it is not the day's first login.</summary>
    public int SetLastLoginDateTime(DateTime a_New)
    {
        DateTime old = m_LastLoginDate;
        m_LastLoginDate = a_New;
        // Calendar dates in the player's time count, not elapsed hours: 23:50 followed by 00:10
        // gives 1.
        int days = (ServerManager.ToPlayersTime(a_New).Date - ServerManager.ToPlayersTime(old).Date).Days;
        // A gap of 1 extends the streak, so 4 becomes 5. A longer gap, or a date before the old
        // one, restarts it at 1.
        if (days != 0)
            m_NumConsecutiveDaysLoggedIn = days == 1 ? m_NumConsecutiveDaysLoggedIn + 1 : 1;
        SaveData();
        return days == 0 ? 0 : m_NumConsecutiveDaysLoggedIn;
    }

    /// <summary>
    /// A login on the next day then gives 0 + 1 = 1.
    /// </summary>
    public void ResetDailyRewardCounter() => NumConsecutiveDaysLoggedIn = 0;

    public void ResetSessionTimer() => PlaySessionTime = 0;

    /// <summary>
    /// The setter also moves the block to the current one, so minutes already accumulated count
    /// towards it unless reset first.
    /// </summary>
    public void AddToSessionTime(float a_Minutes) => PlaySessionTime += a_Minutes;
}

public sealed partial class ServerSaveDataManager
{
    public AccountData AccountData
    {
        get => Read(SaveDataType.PlayerAccountData, static (a_Reader, a_Version) => new AccountData(a_Reader, a_Version));
        set => Store(SaveDataType.PlayerAccountData, value);
    }
}
