namespace Pobbles.Game;

/// <summary>Helpers for save data that is stored per era.</summary>
public static class EraMaps
{
    /// <summary>Returns the era's entry, adding a new one if there is none.</summary>
    public static T OfEra<T>(this OrderedDictionary<Era, T> a_Map, Era a_Age)
        where T : new()
    {
        if (!a_Map.TryGetValue(a_Age, out T? found))
            a_Map.Add(a_Age, found = new T());
        return found;
    }
}
