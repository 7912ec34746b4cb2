using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Small values stored on the device. By default they go to the preferences, which are saved shortly after each change.
/// </summary>
public static class LocalValueStore
{
    static float s_AutoSaveInterval = 5;
    static bool s_AutoSaveEnabled;
    static bool s_IsDirty;
    static Routine? s_SaveRoutine;

    public static event Action? OnLocalValueStoreSaved;

    /// <summary>The backing store. Set an <see cref="InMemoryValueStore"/> to keep values off the disk.</summary>
    public static IValueStore ValueStore { get; set; } = new EngineValueStore();

    public static bool IsUsingInMemoryValueStore => ValueStore is InMemoryValueStore;

    public static void SetFloat(string a_Key, float a_Value)
    {
        ValueStore.SetFloat(a_Key, a_Value);
        MarkAsDirty();
    }

    public static void SetInt(string a_Key, int a_Value)
    {
        ValueStore.SetInt(a_Key, a_Value);
        MarkAsDirty();
    }

    public static void SetString(string a_Key, string a_Value)
    {
        ValueStore.SetString(a_Key, a_Value);
        MarkAsDirty();
    }

    /// <summary>Stored as Base64. Does nothing if the value is null or the key is empty.</summary>
    public static void SetBytes(string a_Key, byte[]? a_Value)
    {
        ValueStore.SetBytes(a_Key, a_Value);
        MarkAsDirty();
    }

    public static float GetFloat(string a_Key, float a_Default = 0) => ValueStore.GetFloat(a_Key, a_Default);

    public static int GetInt(string a_Key, int a_Default = 0) => ValueStore.GetInt(a_Key, a_Default);

    public static string GetString(string a_Key, string a_Default = "") => ValueStore.GetString(a_Key, a_Default);

    public static byte[]? GetBytes(string a_Key) => ValueStore.GetBytes(a_Key);

    public static bool HasKey(string a_Key) => ValueStore.HasKey(a_Key);

    public static void DeleteKey(string a_Key) => ValueStore.DeleteKey(a_Key);

    /// <summary>Deletes all of the game's preferences, including those written by other code.</summary>
    public static void DeleteAll() => ValueStore.DeleteAll();

    public static void Save()
    {
        ValueStore.Save();
        s_IsDirty = false;
        s_SaveRoutine?.Stop();
        OnLocalValueStoreSaved.Raise();
    }

    /// <summary>Calls <see cref="Save"/> automatically a set interval after the first unsaved change.</summary>
    public static void EnableAutoSave()
    {
        s_AutoSaveEnabled = true;
        Log.Info("LocalValueStore: AUTO SAVE enabled");
        if (s_IsDirty)
            MarkAsDirty();
    }

    /// <summary>A save that is already scheduled still happens.</summary>
    public static void DisableAutoSave()
    {
        s_AutoSaveEnabled = false;
        Log.Info("LocalValueStore: AUTO SAVE disabled");
    }

    public static void SetAutoSaveTime(float a_Seconds)
    {
        s_AutoSaveInterval = a_Seconds;
        Log.Info($"LocalValueStore: AUTO SAVE timer set to {a_Seconds} seconds");
    }

    static void MarkAsDirty()
    {
        s_IsDirty = true;
        if (s_AutoSaveEnabled && s_SaveRoutine is not { Running: true })
        {
            s_SaveRoutine = StaticBehaviourEvents.Instance?.StartRoutine(SaveLater());
        }
    }

    static IEnumerator SaveLater()
    {
        if (s_AutoSaveInterval > 0)
            yield return Wait.RealSeconds(s_AutoSaveInterval);
        Save();
    }

    static LocalValueStore() =>
        Statics.OnReset(() =>
        {
            s_AutoSaveInterval = 5;
            s_AutoSaveEnabled = false;
            s_IsDirty = false;
            s_SaveRoutine = null;
            OnLocalValueStoreSaved = null;
            ValueStore = new EngineValueStore();
        });
}
