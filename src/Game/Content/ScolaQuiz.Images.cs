namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    readonly Dictionary<string, Texture> m_LoadedImages = [];

    /// <summary>The picture of this name, or the one whose name is nearest to it; none when there is no such picture.</summary>
    public Texture? GetImage(string a_Url)
    {
        if (m_LoadedImages.TryGetValue(a_Url, out Texture? image))
            return image;
        string? name =
            m_ContentFiles.ContainsKey(a_Url) ? a_Url
            : m_ContentFiles.ContainsKey(a_Url.Replace('/', '\\')) ? a_Url.Replace('/', '\\')
            : Guess(a_Url);
        image = name == null ? null : Texture.Decode(m_ContentFiles[name]);
        if (image == null)
        {
            Log.Error($"Trying to get image for url [ {a_Url} ] but it doesn't exist in quiz files!");
            return null;
        }
        return m_LoadedImages[a_Url] = image;
    }

    string? Guess(string a_Url)
    {
        string? best = null;
        int distance = a_Url.Length;
        foreach (string name in m_ContentFiles.Keys.Reverse())
        {
            if (LevenshteinDistance(name, a_Url) is var found && found < distance)
                (best, distance) = (name, found);
        }
        if (best != null)
            Log.Error($"Image url none match, loading guess [ {best} ] instead!");
        return best;
    }

    /// <summary>How many characters must be put in, taken out or changed to turn one text into the other.</summary>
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
