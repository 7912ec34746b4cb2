namespace Pobbles.Engine;

/// <summary>Suggests corrections for misspelt names in error messages.</summary>
public static class Guess
{
    /// <summary>Returns " (did you mean 'Title'?)", or an empty string if no known word is similar enough.</summary>
    public static string For(string a_Word, IEnumerable<string> a_Known)
    {
        (string best, int distance) = a_Known
            .Distinct()
            .Select(k => (k, Distance(a_Word, k)))
            .DefaultIfEmpty(("", int.MaxValue))
            .MinBy(x => x.Item2);
        return distance <= Math.Max(1, (a_Word.Length + 1) / 3) ? $" (did you mean '{best}'?)" : "";
    }

    /// <summary>The case-insensitive Levenshtein distance.</summary>
    static int Distance(string a_From, string a_To)
    {
        int[] row = Enumerable.Range(0, a_To.Length + 1).ToArray();
        for (int i = 1; i <= a_From.Length; i++)
        {
            int corner = row[0]++;
            for (int j = 1; j <= a_To.Length; j++)
            {
                int same = char.ToLowerInvariant(a_From[i - 1]) == char.ToLowerInvariant(a_To[j - 1]) ? 0 : 1;
                int substitution = corner + same;
                corner = row[j];
                row[j] = Math.Min(Math.Min(row[j], row[j - 1]) + 1, substitution);
            }
        }
        return row[^1];
    }
}
