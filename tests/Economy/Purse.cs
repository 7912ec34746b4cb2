/*
 * Holds the coins, wisdom and energy that the islands share, and cuts every gain at the current
 * cap. SetCaps must run before anything is added, because the caps start at 0. Spending goes
 * through Pay, and energy also grows with time through Regenerate.
 */
namespace Pobbles.Economy;

/// <summary>Balances and caps, following the game's rules. Wisdom and energy carry over from era to era.</summary>
public sealed class Purse
{
    /// <summary>
    /// The time up to which energy has been credited, in the same seconds as Island.Now.
    /// </summary>
    double m_EnergyTick;

    public int Coins { get; private set; }
    public int CoinCap { get; private set; }
    public int Wisdom { get; private set; }
    public int WisdomCap { get; private set; }
    public int Energy { get; private set; }
    public int EnergyCap { get; private set; }

    /// <summary>Coins lost because the balance was at its cap.</summary>
    public int Lost { get; private set; }
    public int Earned { get; private set; }

    public void SetCaps(DBData_PlayerLevel a_Level)
    {
        // A cap of 0 marks the first call, so energy is filled at most once and not at later
        // levels or eras.
        bool isNew = EnergyCap == 0;
        CoinCap = a_Level.m_AgeCurrencyCap;
        WisdomCap = a_Level.m_WisdomCap;
        EnergyCap = a_Level.m_EnergyCap;
        if (isNew && Constants.START_PLAYER_ENERGY_CURRENCY_AT_CAP)
        {
            Energy = EnergyCap;
        }
    }

    /// <summary>A new era has a currency of its own.</summary>
    public void EmptyCoins() => Coins = 0;

    public void AddCoins(int a_Amount)
    {
        // Room is 0 if a lower cap has left the balance above it; the balance itself is kept. With
        // a cap of 100 and 90 coins, adding 25 earns 10 and loses 15.
        int room = Math.Max(0, CoinCap - Coins);
        Lost += Math.Max(0, a_Amount - room);
        Coins += Math.Min(a_Amount, room);
        Earned += Math.Min(a_Amount, room);
    }

    public void AddWisdom(int a_Amount) => Wisdom += Math.Clamp(a_Amount, 0, Math.Max(0, WisdomCap - Wisdom));

    public void AddEnergy(int a_Amount) => Energy += Math.Clamp(a_Amount, 0, Math.Max(0, EnergyCap - Energy));

    public void Add(string a_Currency, int a_Amount)
    {
        switch (a_Currency)
        {
            case Constants.CURRENCY_TYPE_WISDOM:
                AddWisdom(a_Amount);
                break;
            case Constants.CURRENCY_TYPE_ENERGY:
                AddEnergy(a_Amount);
                break;
            // Any other currency name counts as the era's coins.
            default:
                AddCoins(a_Amount);
                break;
        }
    }

    public bool CanPay(int a_Coins, int a_Wisdom = 0, int a_Energy = 0) =>
        Coins >= a_Coins && Wisdom >= a_Wisdom && Energy >= a_Energy;

    /// <summary>
    /// Takes all three amounts or, if one falls short, none.
    /// </summary>
    public bool Pay(int a_Coins, int a_Wisdom = 0, int a_Energy = 0)
    {
        if (!CanPay(a_Coins, a_Wisdom, a_Energy))
        {
            return false;
        }
        Coins -= a_Coins;
        Wisdom -= a_Wisdom;
        Energy -= a_Energy;
        return true;
    }

    public void Regenerate(double a_Now)
    {
        int ticks = (int)((a_Now - m_EnergyTick) / Constants.CURRENCY_REGENERATION_TICK);
        // Moves on by whole ticks only, so the remainder counts next time: after 2.5 ticks, 2
        // energy are added and half a tick is kept. Ticks that pass at the cap are used up without
        // effect.
        m_EnergyTick += ticks * (double)Constants.CURRENCY_REGENERATION_TICK;
        AddEnergy(ticks);
    }
}
