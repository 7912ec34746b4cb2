namespace Pobbles.Game;

/// <summary>A dictionary of dictionaries. The indexer creates a missing inner dictionary.</summary>
public sealed class MultiKeyDictionary<T1, T2, T3> : Dictionary<T1, Dictionary<T2, T3>>
    where T1 : notnull
    where T2 : notnull
{
    public new Dictionary<T2, T3> this[T1 a_Key]
    {
        get => TryGetValue(a_Key, out Dictionary<T2, T3>? inner) ? inner : base[a_Key] = [];
        set => base[a_Key] = value;
    }

    public bool ContainsKey(T1 a_First, T2 a_Second) =>
        TryGetValue(a_First, out Dictionary<T2, T3>? inner) && inner.ContainsKey(a_Second);
}
