using System.Globalization;

namespace Pobbles.Game;

/// <summary>One attribute of a tower, with what upgrades add to it.</summary>
public sealed class UIInvasionTowerAttribute : Component
{
    /// <summary>By attribute id. All others show a tower.</summary>
    static readonly Dictionary<string, string> s_Icons = new()
    {
        ["damage"] = "sword",
        ["range"] = "target",
        ["attackInterval"] = "clock",
        ["rootChance"] = "leaf",
        ["rootDuration"] = "hourglass",
        ["healthBonus"] = "love",
        ["DefUp"] = "shield",
        ["HpUp"] = "love",
    };

    Image m_Icon;
    Text m_AttributeName,
        m_Value,
        m_Added;

    public void Init(DBData_InvasionTowerAttribute a_Attribute, float a_AddValue)
    {
        m_Icon.Sprite = $"Icons/{s_Icons.GetValueOrDefault(a_Attribute.attributeID, "tower")}";
        m_AttributeName.Value = a_Attribute.displayName;
        // "sec" needs a gap after the number; "%" does not, and " tiles" brings its own.
        string gap = char.IsLetter(a_Attribute.suffix.FirstOrDefault()) ? " " : "";
        string unit = gap + a_Attribute.suffix;
        m_Value.Value = a_Attribute.value.ToString("0.##", CultureInfo.InvariantCulture) + unit;
        m_Added.Value = a_AddValue == 0 ? "" : a_AddValue.ToString("+ 0.##;- 0.##", CultureInfo.InvariantCulture) + unit;
    }
}
