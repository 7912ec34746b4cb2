/*
 * Stands between the game and CurrencyData: a setter changes the data, saves it and then, for
 * balances and caps, notifies the subscribers of that currency before the general event.
 * DoLoadData must have finished first; until then getters return 0 and setters change nothing.
 * Learning credits are an exception when read, since their balance comes from the shop and their
 * cap is a constant. DoLoadData also starts loading the exchange table if there is none.
 */
namespace Pobbles.Game;

/// <summary>Reads and changes a player's currencies and items, and raises events when a balance or cap is set.</summary>
public sealed partial class CurrencyManager : PlayerManager<CurrencyManager>
{
    const int CREDITS_CAP = 10000;

    readonly Dictionary<string, List<Action<int, int>>> m_CurrencyChangedCallbackDict = [],
        m_CurrencyCapChangedCallbackDict = [];
    CurrencyData? m_CurrencyData;

    /// <summary>Raised with the currency id, the old value and the new value, even if they are equal.</summary>
    public event Action<string, int, int>? OnAnyCurrencyChangedE,
        OnAnyCurrencyCapChangedE;

    public bool IsDataLoaded => m_CurrencyData != null;

    /// <summary>The balance of learning credits, which is stored on the learning platform and not in the save.</summary>
    static int CreditsBalance => UIPopup_KQCreditsShop.Instance is { } shop ? shop.getCreditBalance() : 0;

    protected override void DoLoadData()
    {
        // The caps depend on the player's levels, so wait until those have loaded.
        if (m_SSDM!.Manager<PlayerProgressManager>() is { IsDataLoaded: false } progress)
        {
            // Removing the handler first keeps a single subscription when DoLoadData runs more
            // than once before the levels are there.
            progress.m_OnDataLoadedE -= DoLoadData;
            progress.m_OnDataLoadedE += DoLoadData;
            return;
        }
        m_CurrencyData = m_SSDM.CurrencyData;
        // The table is static and shared by all managers, so it is loaded only while missing. A
        // failed load leaves it null, and the next DoLoadData tries again.
        if (s_Exchange == null)
            StartRoutine(Coroutine_LoadKQCreditsInfo());
    }

    /// <summary>Logs an error and returns null if the save has not loaded yet.</summary>
    CurrencyData? Data
    {
        get
        {
            if (m_CurrencyData == null)
                Log.Error("CURRENCY MANAGER: CurrencyData is null!");
            return m_CurrencyData;
        }
    }

    public int GetCurrency(string a_Currency) =>
        a_Currency == Constants.CURRENCY_TYPE_KQ_CREDIT ? CreditsBalance : Data?.GetCurrency(a_Currency) ?? 0;

    public void SetCurrency(string a_Currency, int a_Value, bool a_AllowOvercap = false)
    {
        if (Data is not { } data)
            return;
        int before = data.GetCurrency(a_Currency);
        // The stored value can differ from the requested one, and subscribers get the stored one:
        // with a cap of 100, raising 90 to 120 reports 90 and 100. Saving comes first, so
        // callbacks run after the change has been handed to the save.
        int after = data.SetCurrency(a_Currency, a_Value, a_AllowOvercap);
        SaveCurrencyData();
        Notify(m_CurrencyChangedCallbackDict, OnAnyCurrencyChangedE, a_Currency, before, after);
    }

    /// <summary>Adds the amount, which may be negative, and plays the currency's sound.</summary>
    public void AddCurrency(string a_Currency, int a_Amount, bool a_AllowOvercap = false)
    {
        // The sum is formed as a long, so it stops at the int limits instead of wrapping: a
        // balance of 2147483000 plus 1000 gives 2147483647, not a negative number.
        SetCurrency(
            a_Currency,
            (int)Math.Clamp((long)GetCurrency(a_Currency) + a_Amount, int.MinValue, int.MaxValue),
            a_AllowOvercap
        );
        Log.Info($"{a_Currency}: {a_Amount}");
        bool isEraCurrency = a_Currency == SceneEraHelper.CurrentEra.Currency();
        if (isEraCurrency)
            AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddCoins);
        else if (a_Currency == Constants.CURRENCY_TYPE_WISDOM)
            AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddWisdomVials);
        // An amount of 0 has by now been saved, raised the events and played any sound; only the
        // analytics are skipped.
        if (a_Amount == 0)
            return;
        if (a_Amount > 0 && LocalPlayerInstance == this)
        {
            if (isEraCurrency)
                AnalyticsManager.Currency_AddGold(a_Amount, GetCurrency(a_Currency));
            else if (a_Currency == Constants.CURRENCY_TYPE_WISDOM)
                AnalyticsManager.Currency_AddWisdomVials(a_Amount, GetCurrency(a_Currency));
        }
        // Counts the requested amount, even if the cap let only part of it through.
        CountUsage(a_Currency, a_Amount);
    }

    public int GetCurrencyCap(string a_Currency) =>
        a_Currency == Constants.CURRENCY_TYPE_KQ_CREDIT ? CREDITS_CAP : Data?.GetCurrencyCap(a_Currency) ?? 0;

    public void SetCurrencyCap(string a_Currency, int a_Value)
    {
        if (Data is not { } data)
            return;
        int before = data.GetCurrencyCap(a_Currency);
        data.SetCurrencyCap(a_Currency, a_Value);
        SaveCurrencyData();
        Notify(m_CurrencyCapChangedCallbackDict, OnAnyCurrencyCapChangedE, a_Currency, before, a_Value);
    }

    public void AddCurrencyCap(string a_Currency, int a_Delta)
    {
        if (a_Delta != 0)
            SetCurrencyCap(a_Currency, GetCurrencyCap(a_Currency) + a_Delta);
    }

    public int GetItemCount(string a_Item) => Data?.GetItemCount(a_Item) ?? 0;

    public int SetItemCount(string a_Item, int a_Count)
    {
        // Item changes are saved but raise no event. Before loading, nothing is stored and the
        // result is 0.
        if (Data is not { } data)
            return 0;
        data.SetItemCount(a_Item, a_Count);
        SaveCurrencyData();
        return a_Count;
    }

    public int AddItemCount(string a_Item, int a_Delta) => SetItemCount(a_Item, GetItemCount(a_Item) + a_Delta);

    /// <summary>
    /// Callers must make sure that the data is loaded, as the setters do through Data; the
    /// null-forgiving operators check nothing at run time.
    /// </summary>
    public void SaveCurrencyData() => m_SSDM!.CurrencyData = m_CurrencyData!;

    public void AddCurrencyChangedCallback(string a_Currency, Action<int, int> a_Callback) =>
        Subscribe(m_CurrencyChangedCallbackDict, a_Currency, a_Callback);

    public void RemoveCurrencyChangedCallback(string a_Currency, Action<int, int> a_Callback) =>
        m_CurrencyChangedCallbackDict.GetValueOrDefault(a_Currency)?.Remove(a_Callback);

    public void AddCurrencyCapChangedCallback(string a_Currency, Action<int, int> a_Callback) =>
        Subscribe(m_CurrencyCapChangedCallbackDict, a_Currency, a_Callback);

    public void RemoveCurrencyCapChangedCallback(string a_Currency, Action<int, int> a_Callback) =>
        m_CurrencyCapChangedCallbackDict.GetValueOrDefault(a_Currency)?.Remove(a_Callback);

    /// <summary>
    /// Adding the same callback twice makes it run twice per change, and each removal takes out one
    /// of them.
    /// </summary>
    static void Subscribe(
        Dictionary<string, List<Action<int, int>>> a_Subscribers,
        string a_Currency,
        Action<int, int> a_Callback
    )
    {
        if (!a_Subscribers.TryGetValue(a_Currency, out List<Action<int, int>>? callbacks))
            a_Subscribers[a_Currency] = callbacks = [];
        callbacks.Add(a_Callback);
    }

    void Notify(
        Dictionary<string, List<Action<int, int>>> a_Subscribers,
        Action<string, int, int>? a_AnyCurrencyEvent,
        string a_Currency,
        int a_Before,
        int a_After
    )
    {
        // The array is a copy, so a callback may add or remove subscribers without disturbing the
        // loop; such changes count from the next notification.
        foreach (Action<int, int> callback in a_Subscribers.GetValueOrDefault(a_Currency)?.ToArray() ?? [])
            Guard.Run(() => callback(a_Before, a_After), this);
        a_AnyCurrencyEvent.Raise(a_Currency, a_Before, a_After);
    }
}
