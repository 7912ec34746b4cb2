namespace Pobbles.Game;

// The care meters. Each is 1 at its timestamp and falls to 0 over the individual's decay time, by the device's clock.
// A meter that is set above 1 stays full for longer. Setting a meter saves the roster.
public sealed partial class FlimboUpgradable
{
    const int DEFAULT_DECAY_SECONDS = 172800;

    int m_LastClaimTimeStamp = utcNowSecs;

    public static int utcNowSecs => CareStamps.UtcNowSecs;

    public int skillTimeStamp { get; private set; } = utcNowSecs;
    public int hungerTimeStamp { get; private set; } = utcNowSecs;
    public int affectionTimeStamp { get; private set; } = utcNowSecs;

    public float skillValue
    {
        get => ValueOf(skillTimeStamp, Info?.m_SkillDecaySecs);
        set
        {
            skillTimeStamp = StampFor(value, Info?.m_SkillDecaySecs);
            SaveRoster();
        }
    }

    /// <summary>1 is well fed.</summary>
    public float hungerValue
    {
        get => ValueOf(hungerTimeStamp, Info?.m_HungerDecaySecs);
        set
        {
            hungerTimeStamp = StampFor(value, Info?.m_HungerDecaySecs);
            SaveRoster();
        }
    }

    public float affectionvalue
    {
        get => ValueOf(affectionTimeStamp, Info?.m_AffectionDecaySecs);
        set
        {
            affectionTimeStamp = StampFor(value, Info?.m_AffectionDecaySecs);
            SaveRoster();
        }
    }

    public float overallHappinessValue => (skillValue + hungerValue + affectionvalue) / 3;

    /// <summary>When the creature last gave its happiness gift, in Unix seconds.</summary>
    public int lastClaimTime
    {
        get => m_LastClaimTimeStamp;
        set
        {
            m_LastClaimTimeStamp = value;
            SaveRoster();
        }
    }

    static float ValueOf(int a_Stamp, int? a_DecaySeconds)
    {
        long decay = a_DecaySeconds ?? DEFAULT_DECAY_SECONDS;
        return Math.Clamp((decay + a_Stamp - utcNowSecs) / (float)decay, 0, 1);
    }

    static int StampFor(float a_Value, int? a_DecaySeconds) =>
        utcNowSecs - (int)MathF.Round((1 - a_Value) * (a_DecaySeconds ?? DEFAULT_DECAY_SECONDS));

    static void SaveRoster() => FlimboManager.Instance?.SaveData();
}
