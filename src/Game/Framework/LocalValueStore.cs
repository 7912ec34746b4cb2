namespace Pobbles.Game;

/// <summary>Small values that the game remembers on the device; they are kept a moment after each change.</summary>
public static class LocalValueStore
{
    public static event Action? OnLocalValueStoreSaved;

    public static void SetFloat(string a_Key, float a_Value) => Preferences.Set(a_Key, a_Value);
    public static void SetInt(string a_Key, int a_Value) => Preferences.Set(a_Key, a_Value);
    public static void SetString(string a_Key, string a_Value) => Preferences.Set(a_Key, a_Value);

    /// <summary>Kept as Base64 text. Nothing happens without bytes or key.</summary>
    public static void SetBytes(string a_Key, byte[]? a_Value)
    {
        if (a_Value != null && a_Key != "")
        {
            SetString(a_Key, Convert.ToBase64String(a_Value));
        }
    }

    public static float GetFloat(string a_Key, float a_Default = 0) => Preferences.Number(a_Key, a_Default);
    public static int GetInt(string a_Key, int a_Default = 0) => Preferences.Whole(a_Key, a_Default);
    public static string GetString(string a_Key, string a_Default = "") => Preferences.Text(a_Key, a_Default);
    public static byte[]? GetBytes(string a_Key) => GetString(a_Key) is { Length: > 0 } text ? Convert.FromBase64String(text) : null;

    public static bool HasKey(string a_Key) => Preferences.Has(a_Key);
    public static void DeleteKey(string a_Key) => Preferences.Delete(a_Key);

    /// <summary>Forgets every value of the game, whoever wrote it.</summary>
    public static void DeleteAll() => Preferences.DeleteAll();

    public static void Save()
    {
        Preferences.Save();
        OnLocalValueStoreSaved.Raise();
    }
}
