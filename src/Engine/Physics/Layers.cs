namespace Pobbles.Engine;

/// <summary>Lists of layers, as they stand in scene files: "Obstacle Coin". An empty list holds every layer.</summary>
public static class Layers
{
    public static bool Holds(string a_List, string a_Layer)
    {
        if (a_List.Length == 0 || a_List == a_Layer)
            return true;
        foreach (Range word in a_List.AsSpan().Split(' '))
        {
            if (a_List.AsSpan(word).SequenceEqual(a_Layer))
                return true;
        }
        return false;
    }
}
