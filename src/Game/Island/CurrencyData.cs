using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// What a player owns, each amount under its id and enciphered with it, so that a number changed in the save reads as 0.
/// </summary>
public sealed class CurrencyData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_CAPS = 17;
    const int FIRST_VERSION_WITH_PEBBLES = 28;
    const int FIRST_VERSION_WITH_ITEMS = 41;
    const string OLD_CURRENCY = "gold";
    const string SPELLING = ". Make sure the currency name is spelled correctly (use Constants).",
        NOT_KNOWN = ", but this currency is not known about" + SPELLING;
    const int WISDOM_CAP_WITHOUT_TABLE = 300,
        ENERGY_CAP_WITHOUT_TABLE = 30;

    readonly OrderedDictionary<string, string> m_CurrencyDict = [];
    readonly OrderedDictionary<string, string> m_CurrencyCapDict = [];
    readonly OrderedDictionary<string, string> m_ItemsDict = [];

    /// <param name="a_Progress">Whose levels say how much the player can hold.</param>
    public CurrencyData(EngineSerializer? a_Reader, int a_Version, PlayerProgressManager? a_Progress)
    {
        // Caps of the level table count, whatever the save says.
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
        foreach (string currency in EraCurrency.Eras.Select(EraCurrency.Currency).Where(m_CurrencyDict.ContainsKey))
            Clamp(currency);
        Clamp(Constants.CURRENCY_TYPE_WISDOM);
        Clamp(Constants.CURRENCY_TYPE_ENERGY);
    }

    static void ReadInto(OrderedDictionary<string, string> a_Values, EngineSerializer a_Reader)
    {
        for (int left = a_Reader.DeserializeInt(); left > 0; left--)
            a_Values.TryAdd(a_Reader.DeserializeString(), a_Reader.DeserializeString());
    }

    void ReadItems(EngineSerializer a_Reader)
    {
        try
        {
            ReadInto(m_ItemsDict, a_Reader);
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"Some items of the save are lost: {error.Message}");
        }
    }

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
            int level =
                a_Progress?.HasAgeBeenUnlocked(age) == true
                    ? a_Progress.CurrentPlayerLevelInAge(age)
                    : Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE;
            if (Row(age, level) is { } row)
                Write(m_CurrencyCapDict, age.Currency(), row.m_AgeCurrencyCap);
        }
        Era latest = a_Progress?.GetLatestAge() is { } era and not Era.None ? era : Era.StoneAge;
        DBData_PlayerLevel? now = Row(
            latest,
            Math.Clamp(a_Progress?.CurrentPlayerLevelInAge(latest) ?? 1, 1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE)
        );
        Write(m_CurrencyCapDict, Constants.CURRENCY_TYPE_WISDOM, now?.m_WisdomCap ?? WISDOM_CAP_WITHOUT_TABLE);
        Write(m_CurrencyCapDict, Constants.CURRENCY_TYPE_ENERGY, now?.m_EnergyCap ?? ENERGY_CAP_WITHOUT_TABLE);
    }

    static DBData_PlayerLevel? Row(Era a_Age, int a_Level) =>
        PlayerLevelsDatabase.Instance?.GetData(PlayerLevelsDatabase.LevelID(a_Age, a_Level));

    /// <summary>A new game begins with all its energy and nothing else.</summary>
    void SetDefaults()
    {
        foreach (string currency in EraCurrency.Eras.Select(EraCurrency.Currency).Where(m_CurrencyCapDict.ContainsKey))
            Begin(currency, 0);
        Begin(Constants.CURRENCY_TYPE_WISDOM, 0);
        Begin(Constants.CURRENCY_TYPE_ENERGY, GetCurrencyCap(Constants.CURRENCY_TYPE_ENERGY));

        void Begin(string a_Currency, int a_Balance)
        {
            if (!m_CurrencyDict.ContainsKey(a_Currency))
                Write(m_CurrencyDict, a_Currency, a_Balance);
        }
    }

    void Clamp(string a_Currency) => SetCurrency(a_Currency, GetCurrency(a_Currency), false);

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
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

    /// <summary>0 for one that the player never had.</summary>
    public int GetCurrency(string a_Currency)
    {
        if (!m_CurrencyDict.ContainsKey(a_Currency))
            Log.Info($"CURRENCY DATA: Trying to call GetCurrency for invalid currency type: {a_Currency}{SPELLING}");
        return Read(m_CurrencyDict, a_Currency);
    }

    /// <summary>Gives what is stored: a balance above its cap may shrink but not grow, unless that is allowed.</summary>
    public int SetCurrency(string a_Currency, int a_Value, bool a_AllowOvercap)
    {
        if (!m_CurrencyDict.ContainsKey(a_Currency))
            Log.Warning($"CURRENCY DATA: Calling SetCurrency on currency type: {a_Currency} to set it to {a_Value}{NOT_KNOWN}");
        int value =
            a_AllowOvercap || !m_CurrencyCapDict.ContainsKey(a_Currency)
                ? a_Value
                : Math.Clamp(a_Value, 0, Math.Max(0, Math.Max(GetCurrencyCap(a_Currency), GetCurrency(a_Currency))));
        Write(m_CurrencyDict, a_Currency, value);
        return value;
    }

    /// <summary>As much as there can be for one without a cap.</summary>
    public int GetCurrencyCap(string a_Currency)
    {
        if (m_CurrencyCapDict.ContainsKey(a_Currency))
            return Read(m_CurrencyCapDict, a_Currency);
        Log.Warning($"CURRENCY DATA: Trying to call GetCurrencyCap for invalid currency type: {a_Currency}{SPELLING}");
        return int.MaxValue;
    }

    /// <summary>A lower cap takes nothing away.</summary>
    public void SetCurrencyCap(string a_Currency, int a_Value)
    {
        if (!m_CurrencyCapDict.ContainsKey(a_Currency))
        {
            Log.Warning(
                $"CURRENCY DATA: Calling SetCurrencyCap on currency type: {a_Currency} to set it to {a_Value}{NOT_KNOWN}"
            );
        }

        Write(m_CurrencyCapDict, a_Currency, a_Value);
        Clamp(a_Currency);
    }

    public int GetItemCount(string a_Item) => Read(m_ItemsDict, a_Item);

    public int SetItemCount(string a_Item, int a_Count)
    {
        Write(m_ItemsDict, a_Item, a_Count);
        return a_Count;
    }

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
