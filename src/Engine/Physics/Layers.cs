namespace Pobbles.Engine;

/// <summary>Space-separated layer lists as in scene files, such as "Obstacle Coin". An empty list matches every layer.</summary>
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
