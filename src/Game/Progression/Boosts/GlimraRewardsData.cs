namespace Pobbles.Game;

public enum GlimraRewardsType
{
    none,
    monthly,
    quarterly,
    yearly,
}

/// <summary>The boosts, each named after the creature that brings it. The order is that of the save.</summary>
public enum Furry
{
    Ravad,
    Vedazo,
    Zuzavi,
}

/// <summary>The save section with the leaderboard rewards that a player has earned, and the end of each boost.</summary>
public sealed class GlimraRewardsData : BaseSerializedData
{
    const int FIRST_VERSION = 43,
        FIRST_VERSION_IN_UTC = 44;

    /// <summary>Two values for each reward: its type, then the stamp of the period that earned it.</summary>
    readonly List<int> m_Awarded = [];

    /// <summary>By <see cref="Furry"/>, in seconds since 1970 by the server's clock; 0 means none.</summary>
    public int[] Expiries { get; } = new int[Enum.GetValues<Furry>().Length];
    public int rewardsClaimed { get; private set; }

    public bool hasRewardsToClaim => 2L * rewardsClaimed < m_Awarded.Count;
    public GlimraRewardsType nextUnclaimedReward =>
        hasRewardsToClaim ? (GlimraRewardsType)m_Awarded[2 * rewardsClaimed] : GlimraRewardsType.none;

    public GlimraRewardsData(EngineSerializer? a_Reader, int a_Version)
    {
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        for (int i = 0; i < Expiries.Length; i++)
            Expiries[i] = a_Reader.DeserializeUnixTime();
        if (a_Version < FIRST_VERSION_IN_UTC)
            ConvertExpiriesToUtc();
        rewardsClaimed = Math.Max(0, a_Reader.DeserializeInt());
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_Awarded.Add(a_Reader.DeserializeInt());
    }

    void ConvertExpiriesToUtc()
    {
        for (int i = 0; i < Expiries.Length; i++)
        {
            if (Expiries[i] > 0)
            {
                DateTime local = DateTime.SpecifyKind(DateTime.UnixEpoch.AddSeconds(Expiries[i]), DateTimeKind.Local);
                Expiries[i] = (int)(local.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds;
            }
        }
    }

    /// <summary>Returns false if the period has been rewarded before.</summary>
    public bool awardGlimraReward(GlimraRewardsType a_Type, int a_PeriodStamp)
    {
        if (m_Awarded.Contains(a_PeriodStamp))
            return false;
        m_Awarded.AddRange((int)a_Type, a_PeriodStamp);
        Log.Info($"awardGlimraReward({(int)a_Type},{a_PeriodStamp})  : true");
        return true;
    }

    public bool claimNextUnclaimedReward()
    {
        if (!hasRewardsToClaim)
            return false;
        rewardsClaimed++;
        return true;
    }

    public void clearAllRewards()
    {
        Array.Clear(Expiries);
        rewardsClaimed = 0;
        m_Awarded.Clear();
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        foreach (int expiry in Expiries)
            writer.Serialize(expiry);
        writer.Serialize(rewardsClaimed);
        writer.Serialize(m_Awarded.Count);
        foreach (int value in m_Awarded)
            writer.Serialize(value);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public GlimraRewardsData GlimraRewardsData
    {
        get => Read(SaveDataType.GlimraData, static (a_Reader, a_Version) => new GlimraRewardsData(a_Reader, a_Version));
        set => Store(SaveDataType.GlimraData, value);
    }
}
