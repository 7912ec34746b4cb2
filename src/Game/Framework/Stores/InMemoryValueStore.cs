/*
 * Keeps values in four dictionaries, one per type, and converts them to and from a versioned
 * snapshot through an EngineSerializer. Reading must follow the exact order of writing, because
 * the sections carry no type or name: version, ints, floats, strings, then byte arrays. The Write
 * and Read helpers share the layout of a section, which is a count followed by key and value
 * pairs.
 */
namespace Pobbles.Game;

/// <summary>A store that is not persisted unless it is serialised explicitly. A key can hold one value of each type.</summary>
public sealed class InMemoryValueStore : IValueStore
{
    const int VERSION = 2;

    Dictionary<string, int> m_Ints = [];
    Dictionary<string, float> m_Floats = [];
    Dictionary<string, string> m_Strings = [];
    Dictionary<string, byte[]?> m_Bytes = [];

    public string SaveLocationName => "In Memory Value Store";

    public void SetFloat(string a_Key, float a_Value) => m_Floats[a_Key] = a_Value;

    public void SetInt(string a_Key, int a_Value) => m_Ints[a_Key] = a_Value;

    public void SetString(string a_Key, string a_Value) => m_Strings[a_Key] = a_Value;

    /// <summary>
    /// The array is stored by reference, so later changes to its contents show in the store.
    /// </summary>
    public void SetBytes(string a_Key, byte[]? a_Value) => m_Bytes[a_Key] = a_Value;

    public float GetFloat(string a_Key, float a_Default = 0) => m_Floats.GetValueOrDefault(a_Key, a_Default);

    public int GetInt(string a_Key, int a_Default = 0) => m_Ints.GetValueOrDefault(a_Key, a_Default);

    public string GetString(string a_Key, string a_Default = "") => m_Strings.GetValueOrDefault(a_Key, a_Default);

    /// <summary>
    /// Null means either a missing key or a stored null; HasKey tells them apart.
    /// </summary>
    public byte[]? GetBytes(string a_Key) => m_Bytes.GetValueOrDefault(a_Key);

    /// <summary>
    /// True if the key exists under any type, so GetInt can still return its default when only a
    /// float is stored.
    /// </summary>
    public bool HasKey(string a_Key) =>
        m_Ints.ContainsKey(a_Key) || m_Floats.ContainsKey(a_Key) || m_Strings.ContainsKey(a_Key) || m_Bytes.ContainsKey(a_Key);

    public void DeleteKey(string a_Key)
    {
        m_Ints.Remove(a_Key);
        m_Floats.Remove(a_Key);
        m_Strings.Remove(a_Key);
        m_Bytes.Remove(a_Key);
    }

    public void DeleteAll()
    {
        m_Ints = [];
        m_Floats = [];
        m_Strings = [];
        m_Bytes = [];
    }

    public void Save() { }

    /// <summary>
    /// A store holding only the int "a" = 5 writes 2, 1, "a", 5, 0, 0, 0: the version, one int
    /// pair, then three empty sections.
    /// </summary>
    public void SerializeValueStore(EngineSerializer a_Writer)
    {
        a_Writer.Serialize(VERSION);
        Write(a_Writer, m_Ints, a_Writer.Serialize);
        Write(a_Writer, m_Floats, a_Writer.Serialize);
        Write(a_Writer, m_Strings, a_Writer.Serialize);
        Write(a_Writer, m_Bytes, a_Writer.Serialize);
    }

    /// <summary>Replaces all values with those of a snapshot. An empty snapshot clears the store.</summary>
    public void DeserializeValueStore(EngineSerializer a_Reader)
    {
        if (a_Reader.ByteArray.Length == 0)
        {
            DeleteAll();
            return;
        }
        int version = a_Reader.DeserializeInt();
        if (version is not (1 or VERSION))
        {
            Log.Warning($"Unsupported In Memory Value Store serialized version of [{version}].");
        }
        // Read everything before assigning, so that a truncated snapshot leaves the store unchanged.
        Dictionary<string, int> ints = Read(a_Reader, a_Reader.DeserializeInt);
        Dictionary<string, float> floats = Read(a_Reader, a_Reader.DeserializeFloat);
        Dictionary<string, string> strings = Read(a_Reader, a_Reader.DeserializeString);
        // A version 1 snapshot is read without a byte array section, so the store ends up with no
        // byte arrays.
        Dictionary<string, byte[]?> bytes = version < 2 ? [] : Read(a_Reader, a_Reader.DeserializeByteArray);
        m_Ints = ints;
        m_Floats = floats;
        m_Strings = strings;
        m_Bytes = bytes;
    }

    static void Write<T>(EngineSerializer a_Writer, Dictionary<string, T> a_Values, Action<T> a_Serialize)
    {
        a_Writer.Serialize(a_Values.Count);
        foreach ((string key, T value) in a_Values)
        {
            a_Writer.Serialize(key);
            a_Serialize(value);
        }
    }

    static Dictionary<string, T> Read<T>(EngineSerializer a_Reader, Func<T> a_Deserialize)
    {
        Dictionary<string, T> values = [];
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            // The key is read before the value because C# evaluates the index before the
            // right-hand side, which matches Write. A repeated key keeps its last value.
            values[a_Reader.DeserializeString()] = a_Deserialize();
        }
        return values;
    }
}
