/*
 * Keeps the list of countries in a ServerList that LoadCountryList fills from the server, and
 * converts between a country's ID, name and code. The lookups search the list as it stands at the
 * time of the call and request nothing themselves, so load it first and check HasDataLoaded.
 */
namespace Pobbles.Game;

/// <param name="code">The two-letter code stored in profiles.</param>
public sealed record ScolaCountryInfo(string id, string name, string code);

/// <summary>The countries that a user can choose from.</summary>
public static class ScolaCountryList
{
    static readonly ServerList<ScolaCountryInfo> s_Countries = new("country", ScolaServerManager.GetCountryList);

    public static bool HasDataLoaded => s_Countries.HasLoaded;

    public static IReadOnlyList<ScolaCountryInfo> GetAllCountries() => s_Countries.Items;

    /// <inheritdoc cref="ServerList{T}.Load"/>
    public static void LoadCountryList(Action<bool, string>? a_Callback) => s_Countries.Load(a_Callback);

    public static ScolaCountryInfo? GetCountryInfoFromCountryId(string a_Id) =>
        GetAllCountries().FirstOrDefault(a_Country => a_Country.id == a_Id);

    public static ScolaCountryInfo? GetCountryInfoFromCountryName(string a_Name) =>
        GetAllCountries().FirstOrDefault(a_Country => a_Country.name == a_Name);

    /// <summary>
    /// Compares exactly, including case, and returns null if nothing matches. The text lookups
    /// below turn that null into an empty string.
    /// </summary>
    public static ScolaCountryInfo? GetCountryInfoFromCountryCode(string a_Code) =>
        GetAllCountries().FirstOrDefault(a_Country => a_Country.code == a_Code);

    public static string GetCountryNameFromCountryCode(string a_Code) => GetCountryInfoFromCountryCode(a_Code)?.name ?? "";

    public static string GetCountryCodeFromCountryName(string a_Name) => GetCountryInfoFromCountryName(a_Name)?.code ?? "";

    /// <summary>
    /// Field initialisers run before this body, so s_Countries already exists when its Reset is
    /// registered.
    /// </summary>
    static ScolaCountryList() => Statics.OnReset(s_Countries.Reset);
}
