namespace Pobbles.Game;

/// <summary>What a save keeps for each era.</summary>
public static class EraMaps
{
    /// <summary>That of the era. It is made when the era has none yet.</summary>
    public static T OfEra<T>(this OrderedDictionary<Era, T> a_Map, Era a_Age)
        where T : new()
    {
        if (!a_Map.TryGetValue(a_Age, out T? found))
            a_Map.Add(a_Age, found = new T());
        return found;
    }
}
