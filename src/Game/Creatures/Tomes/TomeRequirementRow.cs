/*
 * Fills one row of a tome's requirements with a sentence, a have/need quantity and a verdict.
 * ShowCost and ShowFlimbos each work out these values from the tome and the local player's state,
 * then both finish in Show, which writes them to the widgets. Only ShowFlimbos chooses the
 * picture.
 */
namespace Pobbles.Game;

/// <summary>One thing that deciphering a tome needs, and how much of it the child has.</summary>
public sealed class TomeRequirementRow : Component
{
    Text m_Requirement,
        m_Quantity;
    Image m_Picture,
        m_Verdict;

    /// <summary>Shows the tome's first cost.</summary>
    public void ShowCost(DBData_Tome a_Tome)
    {
        if (!a_Tome.HasCosts)
        {
            Show("No Wisdom Vials required", "-", true);
            return;
        }
        DecipherCost cost = a_Tome.DecipherCosts[0];
        string amount = CurrencyTypeDataManager.Describe(cost.m_CurrencyAmount, cost.m_CurrencyType);
        int balance = CurrencyManager.LocalPlayerInstance!.GetCurrency(cost.m_CurrencyType);
        // The verdict covers all the tome's valid costs, while the text covers the first.
        Show($"Have {amount}", $"{balance}/{cost.m_CurrencyAmount}", a_Tome.AreDecipherCostsMet());
    }

    /// <summary>Shows all creature requirements in one sentence, the highest level first.</summary>
    public void ShowFlimbos(DBData_Tome a_Tome)
    {
        // Matching runs on a copy of the island's list and counts a creature once, so a strong
        // creature cannot fill two requirements.
        bool isMet = a_Tome.AreFlimboRequirementsMet(out List<GameEntity_Flimbo> assigned);
        FlimboRequirement[] rows = [.. a_Tome.ValidRequirements.Where(a_Row => a_Row.m_FlimboLevel > 0)];
        // The first row in table order decides the picture and the noun for the whole sentence.
        bool isArtist = rows.Length > 0 && rows[0].m_FlimboType.Contains("GreatArtist", StringComparison.OrdinalIgnoreCase);
        m_Picture.Sprite = isArtist ? "Heads/Michelangelo" : "Heads/Zippy";
        if (rows.Length == 0)
        {
            Show("No Pobbles required", "-", isMet);
            return;
        }
        int total = rows.Sum(a_Row => a_Row.m_FlimboCount);
        string kind = isArtist ? "Great Artist" : "Pobble";
        IEnumerable<string> parts = rows.OrderByDescending(a_Row => a_Row.m_FlimboLevel).Select(Describe);
        // One creature at level 5 and two at level 3 give "Have 1 Pobble at Lv5 and 2 more at Lv3
        // or above". An island with one Lv5 and one Lv3 creature then shows 2/3 in red.
        Show($"Have {string.Join(" and ", parts)} or above", $"{assigned.Count}/{total}", isMet);

        string Describe(FlimboRequirement a_Row, int a_Index)
        {
            string who = a_Index == 0 ? Count(a_Row.m_FlimboCount, kind) : $"{a_Row.m_FlimboCount} more";
            return $"{who} at Lv{a_Row.m_FlimboLevel}";
        }
    }

    static string Count(int a_Count, string a_Unit) => a_Count > 1 ? $"{a_Count} {a_Unit}s" : $"{a_Count} {a_Unit}";

    void Show(string a_Requirement, string a_Quantity, bool a_IsMet)
    {
        m_Requirement.Value = a_Requirement;
        m_Quantity.Value = a_Quantity;
        m_Quantity.Colour = a_IsMet ? "Ink" : "Red";
        m_Verdict.Sprite = a_IsMet ? "Tomes/Met" : "Icons/lock";
    }
}
