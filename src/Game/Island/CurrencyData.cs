/*
 * Holds one player's balances, caps and item counts in three dictionaries and converts them to and
 * from the save. The constructor computes the caps from the player's levels, then fills in
 * defaults for a new game or reads the saved blocks, converts old gold and normalizes balances.
 * Afterwards numbers go in through Write and out through Read, and SetCurrency applies the caps.
 * Changes reach the save only when the setter in ServerSaveDataManager stores the object.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// A player's currency balances, caps and item counts. Each amount is encrypted together with its id, so a value edited in
/// the save reads as 0.
/// </summary>
public sealed class CurrencyData : BaseSerializedData
{
    internal const string OVERDRAWN = "CURRENCY DATA: More was spent than the player has";

    /// <summary>
    /// The saved blocks follow one another without markers, so reading one that the save's version
    /// lacks would take other data for it.
    /// </summary>
    const int FIRST_VERSION_WITH_CAPS = 17;
    const int FIRST_VERSION_WITH_PEBBLES = 28;
    const int FIRST_VERSION_WITH_ITEMS = 41;
    const string OLD_CURRENCY = "gold";
    const string LOCK_BOX_PREFIX = "lockbox_";
    const string TOWER_LEVEL_SUFFIX = "Lv";
    const string SPELLING = ". Make sure the currency name is spelled correctly (use Constants).",
        NOT_KNOWN = ", but this currency is not known about" + SPELLING;
    const int WISDOM_CAP_WITHOUT_TABLE = 300,
        ENERGY_CAP_WITHOUT_TABLE = 30;

    /// <summary>
    /// A missing key is not an error: without a cap entry a currency has no limit, and a missing
    /// balance or item count reads as 0.
    /// </summary>
    readonly OrderedDictionary<string, string> m_CurrencyDict = [];
    readonly OrderedDictionary<string, string> m_CurrencyCapDict = [];
    readonly OrderedDictionary<string, string> m_ItemsDict = [];

    /// <param name="a_Progress">Supplies the player's levels, which determine the caps.</param>
    public CurrencyData(EngineSerializer? a_Reader, int a_Version, PlayerProgressManager? a_Progress)
    {
        // Computed first, so that caps from the level table take precedence over those in the save.
        ComputeCaps(a_Progress is { IsDataLoaded: true } ? a_Progress : null);
        if (a_Reader == null)
        {
            SetDefaults();
            return;
        }
        ReadInto(m_CurrencyDict, a_Reader);
        if (a_Version >= FIRST_VERSION_WITH_CAPS)
            ReadInto(m_CurrencyCapDict, a_Reader);
        if (a_Version < FIRST_VERSION_WITH_PEBBLES)
            ConvertGold();
        if (a_Version >= FIRST_VERSION_WITH_ITEMS)
            ReadItems(a_Reader);
        // Clamp writes an entry, so without the filter loading would add a 0 balance for each era
        // absent from the save. Wisdom and energy get an entry regardless.
        foreach (string currency in EraCurrency.Eras.Select(EraCurrency.Currency).Where(m_CurrencyDict.ContainsKey))
            Clamp(currency);
        Clamp(Constants.CURRENCY_TYPE_WISDOM);
        Clamp(Constants.CURRENCY_TYPE_ENERGY);
    }

    static void ReadInto(OrderedDictionary<string, string> a_Values, EngineSerializer a_Reader)
    {
        // Both strings are read even if the id is already present, which keeps the reader at the
        // start of the next entry. TryAdd then drops the later value, so the first one for an id
        // wins.
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            a_Values.TryAdd(a_Reader.DeserializeString(), a_Reader.DeserializeString());
    }

    void ReadItems(EngineSerializer a_Reader)
    {
        // Items are the last block, so a damaged one costs only the entries not yet read. The same
        // exception in an earlier block leaves the constructor.
        try
        {
            ReadInto(m_ItemsDict, a_Reader);
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"Some items of the save are lost: {error.Message}");
        }
    }

    /// <summary>
    /// Replaces gold by the Stone Age currency, keeping the larger amount if both exist, not their
    /// sum. With gold 500, a balance of 200 and a cap of 300, the larger is 500 and SetCurrency
    /// stores 300.
    /// </summary>
    void ConvertGold()
    {
        int gold = m_CurrencyDict.ContainsKey(OLD_CURRENCY) ? Read(m_CurrencyDict, OLD_CURRENCY) : 0;
        m_CurrencyDict.Remove(OLD_CURRENCY);
        m_CurrencyCapDict.Remove(OLD_CURRENCY);
        if (gold <= 0)
            return;
        const string PEBBLES = Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE;
        if (m_CurrencyDict.ContainsKey(PEBBLES))
            gold = Math.Max(gold, Read(m_CurrencyDict, PEBBLES));
        else
            SetDefaults();
        SetCurrency(PEBBLES, gold, false);
    }

    void ComputeCaps(PlayerProgressManager? a_Progress)
    {
        foreach (Era age in EraCurrency.Eras)
        {
            // A locked era, or any era while progress is not loaded, gets the cap of the maximum
            // level. If the table has no row, no cap is written, so one from the save can still
            // fill the gap.
            int level =
                a_Progress?.HasAgeBeenUnlocked(age) == true
                    ? a_Progress.CurrentPlayerLevelInAge(age)
                    : Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE;
            if (Row(age, level) is { } row)
                Write(m_CurrencyCapDict, age.Currency(), row.m_AgeCurrencyCap);
        }
        Era latest = a_Progress?.GetLatestAge() ?? Era.None;
        if (latest == Era.None)
            latest = Era.StoneAge;
        int latestLevel = a_Progress?.CurrentPlayerLevelInAge(latest) ?? 1;
        // Wisdom and energy follow the latest age only; without progress that is level 1 of the
        // Stone Age. Both caps are written even if there is no row, so ReadInto never takes them
        // from the save.
        DBData_PlayerLevel? currentLevel = Row(latest, Math.Clamp(latestLevel, 1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE));
        Write(m_CurrencyCapDict, Constants.CURRENCY_TYPE_WISDOM, currentLevel?.m_WisdomCap ?? WISDOM_CAP_WITHOUT_TABLE);
        Write(m_CurrencyCapDict, Constants.CURRENCY_TYPE_ENERGY, currentLevel?.m_EnergyCap ?? ENERGY_CAP_WITHOUT_TABLE);
    }

    static DBData_PlayerLevel? Row(Era a_Age, int a_Level) =>
        PlayerLevelsDatabase.Instance?.GetData(PlayerLevelsDatabase.LevelID(a_Age, a_Level));

    /// <summary>A new game starts with full energy and 0 of every other currency.</summary>
    void SetDefaults()
    {
        // Relies on ComputeCaps having run: eras without a cap get no entry, and without an energy
        // cap the starting energy would be int.MaxValue.
        foreach (string currency in EraCurrency.Eras.Select(EraCurrency.Currency).Where(m_CurrencyCapDict.ContainsKey))
            SetIfMissing(currency, 0);
        SetIfMissing(Constants.CURRENCY_TYPE_WISDOM, 0);
        SetIfMissing(Constants.CURRENCY_TYPE_ENERGY, GetCurrencyCap(Constants.CURRENCY_TYPE_ENERGY));

        void SetIfMissing(string a_Currency, int a_Balance)
        {
            if (!m_CurrencyDict.ContainsKey(a_Currency))
                Write(m_CurrencyDict, a_Currency, a_Balance);
        }
    }

    /// <summary>
    /// Does not lower a balance to its cap, because SetCurrency takes the larger of the two as its
    /// limit. A negative capped balance or an unreadable one is stored again as 0: with a cap of
    /// 300, 500 stays 500 and -5 becomes 0.
    /// </summary>
    void Clamp(string a_Currency) => SetCurrency(a_Currency, GetCurrency(a_Currency), false);

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // The constructor reads in this order, so the two must change together: balances, caps,
        // items, each as a count followed by pairs of id and encrypted value.
        foreach (OrderedDictionary<string, string> values in new[] { m_CurrencyDict, m_CurrencyCapDict, m_ItemsDict })
        {
            writer.Serialize(values.Count);
            foreach ((string id, string value) in values)
            {
                writer.Serialize(id);
                writer.Serialize(value);
            }
        }
        return writer;
    }

    /// <summary>Returns 0 for a currency that was never set.</summary>
    public int GetCurrency(string a_Currency)
    {
        if (!IsKnown(a_Currency))
            Log.Info($"CURRENCY DATA: Trying to call GetCurrency for invalid currency type: {a_Currency}{SPELLING}");
        return Read(m_CurrencyDict, a_Currency);
    }

    /// <summary>
    /// Returns the stored value. A balance above its cap can only decrease, unless <paramref name="a_AllowOvercap"/> is set.
    /// </summary>
    public int SetCurrency(string a_Currency, int a_Value, bool a_AllowOvercap)
    {
        // An unknown id is only logged. The value is still stored, and from then on the id counts
        // as known.
        if (!IsKnown(a_Currency))
            Log.Warning($"CURRENCY DATA: Calling SetCurrency on currency type: {a_Currency} to set it to {a_Value}{NOT_KNOWN}");
        WarnIfOverdrawn(a_Currency, a_Value);
        int value = a_Value;
        if (!a_AllowOvercap && m_CurrencyCapDict.ContainsKey(a_Currency))
        {
            // The current balance is part of the limit: with a cap of 100 and a balance of 150,
            // setting 170 stores 150 and setting 120 stores 120. The inner Math.Max keeps
            // Math.Clamp from throwing if the limit is negative.
            int limit = Math.Max(GetCurrencyCap(a_Currency), GetCurrency(a_Currency));
            value = Math.Clamp(a_Value, 0, Math.Max(0, limit));
        }
        Write(m_CurrencyDict, a_Currency, value);
        return value;
    }

    /// <summary>Returns <see cref="int.MaxValue"/> if the currency has no cap.</summary>
    public int GetCurrencyCap(string a_Currency)
    {
        if (m_CurrencyCapDict.ContainsKey(a_Currency))
            return Read(m_CurrencyCapDict, a_Currency);
        if (!IsKnown(a_Currency))
            Log.Warning($"CURRENCY DATA: Trying to call GetCurrencyCap for invalid currency type: {a_Currency}{SPELLING}");
        return int.MaxValue;
    }

    /// <summary>Lowering the cap does not reduce the balance.</summary>
    public void SetCurrencyCap(string a_Currency, int a_Value)
    {
        if (!m_CurrencyCapDict.ContainsKey(a_Currency))
        {
            Log.Warning(
                $"CURRENCY DATA: Calling SetCurrencyCap on currency type: {a_Currency} to set it to {a_Value}{NOT_KNOWN}"
            );
        }

        // The cap is stored first because Clamp reads it. Clamp also creates a balance of 0 if
        // there was none.
        Write(m_CurrencyCapDict, a_Currency, a_Value);
        Clamp(a_Currency);
    }

    public int GetItemCount(string a_Item) => Read(m_ItemsDict, a_Item);

    public int SetItemCount(string a_Item, int a_Count)
    {
        WarnIfOverdrawn(a_Item, a_Count);
        Write(m_ItemsDict, a_Item, a_Count);
        return a_Count;
    }

    /// <summary>Something was bought without a check of its price. Clamping the balance would hide that.</summary>
    static void WarnIfOverdrawn(string a_Id, int a_Value)
    {
        if (a_Value < 0)
            Log.Warning($"{OVERDRAWN}: {a_Id} would be {a_Value}.");
    }

    /// <summary>Tickets, the lock box's holdings and tower levels have no entry until they are first set.</summary>
    bool IsKnown(string a_Currency) =>
        m_CurrencyDict.ContainsKey(a_Currency)
        || a_Currency == Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET
        || a_Currency.StartsWith(LOCK_BOX_PREFIX, StringComparison.Ordinal)
        || a_Currency.EndsWith(TOWER_LEVEL_SUFFIX, StringComparison.Ordinal);

    /// <summary>
    /// The id is encrypted with the number, for example gold25 for 25 gold. Read checks and strips
    /// that prefix, so a value copied to a key that does not match it reads as 0.
    /// </summary>
    static void Write(OrderedDictionary<string, string> a_Values, string a_Id, int a_Value) =>
        a_Values[a_Id] = SecureValueStore.Encrypt(a_Id + a_Value.ToString(CultureInfo.InvariantCulture));

    static int Read(OrderedDictionary<string, string> a_Values, string a_Id)
    {
        if (!a_Values.TryGetValue(a_Id, out string? stored))
            return 0;
        string text = SecureValueStore.Decrypt(stored);
        if (!text.StartsWith(a_Id, StringComparison.Ordinal))
        {
            Log.Error($"Decrypted secure string is invalid! Decrypted [{text}], Secure String [{stored}]");
            return 0;
        }
        if (int.TryParse(text.AsSpan(a_Id.Length), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value))
            return value;
        Log.Error(
            $"Tried to parse a value from substring [{text[a_Id.Length..]}] but got no integer! Decrypted [{text}], Secure string [{stored}]."
        );
        return 0;
    }
}

public sealed partial class ServerSaveDataManager
{
    public CurrencyData CurrencyData
    {
        get =>
            Read(
                SaveDataType.Currency,
                (a_Reader, a_Version) => new CurrencyData(a_Reader, a_Version, Manager<PlayerProgressManager>())
            );
        set => Store(SaveDataType.Currency, value);
    }
}
