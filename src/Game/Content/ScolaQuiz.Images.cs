namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    readonly Dictionary<string, Texture> m_LoadedImages = [];

    /// <summary>
    /// Returns the image with this file name, or else the one with the closest name. Null if neither can be loaded.
    /// </summary>
    public Texture? GetImage(string a_Url)
    {
        if (m_LoadedImages.TryGetValue(a_Url, out Texture? image))
            return image;
        string? name = FindFileName(a_Url);
        image = name == null ? null : Texture.Decode(m_ContentFiles[name]);
        if (image == null)
        {
            Log.Error($"Trying to get image for url [ {a_Url} ] but it doesn't exist in quiz files!");
            return null;
        }
        return m_LoadedImages[a_Url] = image;
    }

    /// <summary>Frees the decoded images. They are decoded again if a review needs them.</summary>
    public void ReleaseImages()
    {
        foreach (Texture image in m_LoadedImages.Values)
            image.Dispose();
        m_LoadedImages.Clear();
    }

    string? FindFileName(string a_Url)
    {
        if (m_ContentFiles.ContainsKey(a_Url))
            return a_Url;
        string withBackslashes = a_Url.Replace('/', '\\');
        return m_ContentFiles.ContainsKey(withBackslashes) ? withBackslashes : FindClosestFileName(a_Url);
    }

    string? FindClosestFileName(string a_Url)
    {
        string? best = null;
        int bestDistance = a_Url.Length;
        foreach (string name in m_ContentFiles.Keys.Reverse())
        {
            int distance = LevenshteinDistance(name, a_Url);
            if (distance < bestDistance)
            {
                best = name;
                bestDistance = distance;
            }
        }
        if (best != null)
            Log.Error($"Image url none match, loading guess [ {best} ] instead!");
        return best;
    }

    /// <summary>The number of character insertions, deletions and substitutions that turn one string into the other.</summary>
    public static int LevenshteinDistance(string a_From, string a_To)
    {
        int[] previous = [.. Enumerable.Range(0, a_To.Length + 1)];
        foreach ((int row, char character) in a_From.Index())
        {
            int[] current = new int[a_To.Length + 1];
            current[0] = row + 1;
            for (int column = 0; column < a_To.Length; column++)
            {
                current[column + 1] = Math.Min(
                    previous[column] + (character == a_To[column] ? 0 : 1),
                    Math.Min(previous[column + 1], current[column]) + 1
                );
            }
            previous = current;
        }
        return previous[^1];
    }
}
