namespace Pobbles.Game;

/// <summary>Case-sensitive lookups for the names of eras, building types and categories in design tables and saves.</summary>
public static class EnumValidationHelper
{
    public static readonly IReadOnlyDictionary<string, Era> ValidEras = NamesOf<Era>();
    public static readonly IReadOnlyDictionary<string, BuildingType> ValidBuildingTypes = NamesOf<BuildingType>();
    public static readonly IReadOnlyDictionary<string, BuildingCategory> ValidBuildingCategories = NamesOf<BuildingCategory>();

    static Dictionary<string, T> NamesOf<T>()
        where T : struct, Enum => Enum.GetValues<T>().ToDictionary(a_Value => a_Value.ToString());
}
