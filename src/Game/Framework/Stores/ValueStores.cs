using System.Globalization;

namespace Pobbles.Game;

/// <summary>A key-value store for small values.</summary>
public interface IValueStore
{
    /// <summary>Stores with the same name share their storage.</summary>
    string SaveLocationName { get; }

    void SetFloat(string a_Key, float a_Value);
    void SetInt(string a_Key, int a_Value);
    void SetString(string a_Key, string a_Value);

    /// <summary>Does nothing if the value is null or the key is empty.</summary>
    void SetBytes(string a_Key, byte[]? a_Value);

    float GetFloat(string a_Key, float a_Default = 0);
    int GetInt(string a_Key, int a_Default = 0);
    string GetString(string a_Key, string a_Default = "");
    byte[]? GetBytes(string a_Key);
    bool HasKey(string a_Key);
    void DeleteKey(string a_Key);

    /// <summary>Deletes everything in the save location, including values written through other stores.</summary>
    void DeleteAll();
    void Save();
}

/// <summary>A store that keeps numbers and bytes as text.</summary>
public abstract class TextValueStore : IValueStore
{
    public string SaveLocationName => "Engine Value Store";

    public virtual void SetFloat(string a_Key, float a_Value) => SetString(a_Key, a_Value.ToString(CultureInfo.InvariantCulture));

    public void SetInt(string a_Key, int a_Value) => SetString(a_Key, a_Value.ToString(CultureInfo.InvariantCulture));

    public void SetBytes(string a_Key, byte[]? a_Value)
    {
        if (a_Value != null && a_Key != "")
            SetString(a_Key, Convert.ToBase64String(a_Value));
    }

    public float GetFloat(string a_Key, float a_Default = 0)
    {
        if (!HasKey(a_Key))
            return a_Default;
        return float.TryParse(GetString(a_Key), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : 0;
    }

    public int GetInt(string a_Key, int a_Default = 0)
    {
        if (!HasKey(a_Key))
            return a_Default;
        return int.TryParse(GetString(a_Key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : 0;
    }

    public byte[]? GetBytes(string a_Key) => GetString(a_Key) is { Length: > 0 } text ? Convert.FromBase64String(text) : null;

    public abstract void SetString(string a_Key, string a_Value);
    public abstract string GetString(string a_Key, string a_Default = "");
    public abstract bool HasKey(string a_Key);
    public abstract void DeleteKey(string a_Key);
    public abstract void DeleteAll();
    public abstract void Save();
}

/// <summary>A store backed by the engine's preferences.</summary>
public class EngineValueStore : TextValueStore
{
    public override void SetString(string a_Key, string a_Value) => Preferences.Set(Name(a_Key), a_Value);

    public override string GetString(string a_Key, string a_Default = "") => Preferences.Text(Name(a_Key), a_Default);

    public override bool HasKey(string a_Key) => Preferences.Has(Name(a_Key));

    public override void DeleteKey(string a_Key) => Preferences.Delete(Name(a_Key));

    public override void DeleteAll() => Preferences.DeleteAll();

    public override void Save() => Preferences.Save();

    protected virtual string Name(string a_Key) => a_Key;
}

/// <summary>Separates the values of different users on one device by prefixing each key.</summary>
public sealed class UniqueUserValueStore : EngineValueStore
{
    static string s_KeyPrefix = "";

    public static void SetKeyPrefix(string a_Prefix) => s_KeyPrefix = a_Prefix;

    public static void ClearKeyPrefix() => s_KeyPrefix = "";

    protected override string Name(string a_Key) => s_KeyPrefix + a_Key;

    static UniqueUserValueStore() => Statics.OnReset(() => s_KeyPrefix = "");
}
