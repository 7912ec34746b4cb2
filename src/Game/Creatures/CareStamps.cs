namespace Pobbles.Game;

/// <summary>
/// When each creature was last taught, fed or petted, or had its gift claimed, in Unix seconds by the device's clock.
/// Timestamps are keyed by user and creature name and kept until the program exits. One in memory takes precedence over one
/// in a save.
/// </summary>
public sealed class CareStamps
{
    const int USER_ID_PREFIX_LENGTH = 10;

    public static readonly CareStamps Skill = new(),
        Hunger = new(),
        Affection = new(),
        LastClaim = new();

    readonly Dictionary<string, int> m_Stamps = [];

    public static int UtcNowSecs => (int)Math.Round((Clock.Utc - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>A missing timestamp is set to now when it is first read. Future times are clamped to now.</summary>
    public int this[string a_Creature]
    {
        get
        {
            string key = KeyOf(a_Creature);
            int stamp = m_Stamps.GetValueOrDefault(key);
            int now = UtcNowSecs;
            return stamp > 0 && stamp <= now ? stamp : m_Stamps[key] = now;
        }
        set => m_Stamps[KeyOf(a_Creature)] = Math.Min(value, UtcNowSecs);
    }

    /// <summary>Sets a timestamp read from a save, unless one is already in memory.</summary>
    public void SetIfMissing(string a_Creature, int a_Stamp)
    {
        if (!m_Stamps.ContainsKey(KeyOf(a_Creature)))
            this[a_Creature] = a_Stamp;
    }

    static string KeyOf(string a_Creature)
    {
        string user = ScolaServerManager.GetCurrentUser()?.id ?? "";
        return $"{user[..Math.Min(user.Length, USER_ID_PREFIX_LENGTH)]}:{a_Creature}";
    }

    /// <summary>Lets the timestamps be read from the save again.</summary>
    public static void Clear()
    {
        foreach (CareStamps kind in new[] { Skill, Hunger, Affection, LastClaim })
            kind.m_Stamps.Clear();
    }

    static CareStamps() => Statics.OnReset(Clear);
}
