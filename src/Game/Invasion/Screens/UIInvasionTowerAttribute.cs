using System.Globalization;

namespace Pobbles.Game;

/// <summary>One attribute of a tower, with what upgrades add to it.</summary>
public sealed class UIInvasionTowerAttribute : Component
{
    Text m_AttributeName,
        m_Value,
        m_Added;

    public void Init(DBData_InvasionTowerAttribute a_Attribute, float a_AddValue)
    {
        m_AttributeName.Value = a_Attribute.displayName;
        // "sec" needs a gap after the number; "%" does not, and " tiles" brings its own.
        string gap = char.IsLetter(a_Attribute.suffix.FirstOrDefault()) ? " " : "";
        m_Value.Value = a_Attribute.value.ToString("0.##", CultureInfo.InvariantCulture) + gap + a_Attribute.suffix;
        m_Added.Value = a_AddValue.ToString("+ 0.##;- 0.##;''", CultureInfo.InvariantCulture);
    }
}
