namespace Pobbles.Game;

/// <summary>The names that design tables and saves may use for eras, building types and categories, exactly as written.</summary>
public static class EnumValidationHelper
{
    public static readonly IReadOnlyDictionary<string, Era> ValidEras = NamesOf<Era>();
    public static readonly IReadOnlyDictionary<string, BuildingType> ValidBuildingTypes = NamesOf<BuildingType>();
    public static readonly IReadOnlyDictionary<string, BuildingCategory> ValidBuildingCategories = NamesOf<BuildingCategory>();

    static Dictionary<string, T> NamesOf<T>()
        where T : struct, Enum => Enum.GetValues<T>().ToDictionary(a_Value => a_Value.ToString());
}
