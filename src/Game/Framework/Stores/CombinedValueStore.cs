/*
 * Sends each read to the first store in a fixed list that has the key, and each write to the first
 * store of each save location, while deletes and saves go to both stores. A value found only in
 * the later store therefore stays readable, and the Synchronise methods copy it forward by reading
 * it and writing it back through the public getters and setters.
 */
namespace Pobbles.Game;

/// <summary>
/// Reads both encrypted and plain values but writes only encrypted ones. For values that older versions stored as plain text.
/// </summary>
public static class CombinedValueStore
{
    /// <summary>
    /// The order matters: the encrypted store comes first, so it wins when both hold a key, and
    /// DistinctBy keeps it when both report the same location.
    /// </summary>
    static readonly IValueStore[] s_PossibleValueStores = [SecureValueStore.ValueStore, new EngineValueStore()];

    /// <summary>The first store for each save location.</summary>
    static IEnumerable<IValueStore> WrittenStores => s_PossibleValueStores.DistinctBy(a_Store => a_Store.SaveLocationName);

    public static void SetFloat(string a_Key, float a_Value) =>
        WithAll(WrittenStores, a_Store => a_Store.SetFloat(a_Key, a_Value));

    public static void SetInt(string a_Key, int a_Value) => WithAll(WrittenStores, a_Store => a_Store.SetInt(a_Key, a_Value));

    public static void SetString(string a_Key, string a_Value) =>
        WithAll(WrittenStores, a_Store => a_Store.SetString(a_Key, a_Value));

    public static float GetFloat(string a_Key, float a_Default = 0) => StoreOf(a_Key).GetFloat(a_Key, a_Default);

    public static int GetInt(string a_Key, int a_Default = 0) => StoreOf(a_Key).GetInt(a_Key, a_Default);

    public static string GetString(string a_Key, string a_Default = "") => StoreOf(a_Key).GetString(a_Key, a_Default);

    public static bool HasKey(string a_Key) => StoreOf(a_Key).HasKey(a_Key);

    /// <summary>
    /// Deletes from both stores, because a copy left in the later one would be found by the next
    /// read.
    /// </summary>
    public static void DeleteKey(string a_Key) => WithAll(s_PossibleValueStores, a_Store => a_Store.DeleteKey(a_Key));

    public static void DeleteAll() => WithAll(s_PossibleValueStores, a_Store => a_Store.DeleteAll());

    public static void Save() => WithAll(s_PossibleValueStores, a_Store => a_Store.Save());

    /// <summary>Writes an encrypted copy of a plain value. The plain value is kept.</summary>
    public static void SynchroniseFloat(string a_Key) => Synchronise(a_Key, () => SetFloat(a_Key, GetFloat(a_Key)));

    public static void SynchroniseInt(string a_Key) => Synchronise(a_Key, () => SetInt(a_Key, GetInt(a_Key)));

    public static void SynchroniseString(string a_Key) => Synchronise(a_Key, () => SetString(a_Key, GetString(a_Key)));

    static void Synchronise(string a_Key, Action a_Copy)
    {
        // Without this check, a missing key would be stored with the getter's default, such as 0,
        // and would then count as present.
        if (HasKey(a_Key))
            a_Copy();
    }

    /// <summary>
    /// When neither store has the key, the encrypted one is asked, so the getters still have a
    /// store to pass the default to.
    /// </summary>
    static IValueStore StoreOf(string a_Key) =>
        Array.Find(s_PossibleValueStores, a_Store => a_Store.HasKey(a_Key)) ?? s_PossibleValueStores[0];

    static void WithAll(IEnumerable<IValueStore> a_Stores, Action<IValueStore> a_Do)
    {
        foreach (IValueStore store in a_Stores)
            a_Do(store);
    }
}
