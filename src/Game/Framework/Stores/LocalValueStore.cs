using System.Collections;

namespace Pobbles.Game;

/// <summary>Small values that the game remembers on the device; the preferences keep them a moment after each change.</summary>
public static class LocalValueStore
{
    static float s_AutoSaveInterval = 5;
    static bool s_AutoSaveEnabled;
    static bool s_IsDirty;
    static Routine? s_SaveRoutine;

    public static event Action? OnLocalValueStoreSaved;

    /// <summary>Where the values are. Whoever must leave no trace puts one in its place that lives in memory.</summary>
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

    /// <summary>Kept as Base64 text. Nothing happens without bytes or key.</summary>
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

    /// <summary>Forgets every value of the game, whoever wrote it.</summary>
    public static void DeleteAll() => ValueStore.DeleteAll();

    public static void Save()
    {
        ValueStore.Save();
        s_IsDirty = false;
        s_SaveRoutine?.Stop();
        OnLocalValueStoreSaved.Raise();
    }

    /// <summary>From now on everybody who listens is told some seconds after the first of several changes.</summary>
    public static void EnableAutoSave()
    {
        s_AutoSaveEnabled = true;
        Log.Info("LocalValueStore: AUTO SAVE enabled");
        if (s_IsDirty)
            MarkAsDirty();
    }

    /// <summary>A save that is due still comes.</summary>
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
}
