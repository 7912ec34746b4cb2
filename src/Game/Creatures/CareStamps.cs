namespace Pobbles.Game;

/// <summary>
/// When each creature was last taught, fed, loved and thanked, in seconds since 1970 by the device's clock. A stamp belongs to
/// a player and a name, and stays until the program ends: what the game remembers counts more than what a save says.
/// </summary>
public sealed class CareStamps
{
    const int LETTERS_OF_USER = 10;

    public static readonly CareStamps Skill = new(),
        Hunger = new(),
        Affection = new(),
        LastClaim = new();

    readonly Dictionary<string, int> m_Stamps = [];

    public static int UtcNowSecs => (int)Math.Round((Clock.Utc - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>Now, for a creature of which nothing is known.</summary>
    public int this[string a_Creature]
    {
        get
        {
            string key = KeyOf(a_Creature);
            return m_Stamps.GetValueOrDefault(key) is > 0 and int stamp ? stamp : m_Stamps[key] = UtcNowSecs;
        }
        set => m_Stamps[KeyOf(a_Creature)] = Math.Min(value, UtcNowSecs);
    }

    /// <summary>Takes a stamp from a save, unless there is one already.</summary>
    public void Recall(string a_Creature, int a_Stamp)
    {
        if (!m_Stamps.ContainsKey(KeyOf(a_Creature)))
            this[a_Creature] = a_Stamp;
    }

    static string KeyOf(string a_Creature)
    {
        string user = ScolaServerManager.GetCurrentUser()?.id ?? "";
        return $"{user[..Math.Min(user.Length, LETTERS_OF_USER)]}:{a_Creature}";
    }
}
