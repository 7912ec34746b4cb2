/*
 * Keeps the list of school grades and converts between a grade's ID and name. The list is filled
 * either from the server by LoadGradesList or locally by setDefaultGradeList, and the lookups
 * search whatever it holds at that moment.
 */
namespace Pobbles.Game;

public sealed record ScolaGradeInfo(string id, string name);

/// <summary>The school grades.</summary>
public static class ScolaGradesList
{
    static readonly ServerList<ScolaGradeInfo> s_Grades = new("grades", ScolaServerManager.GetGradesList);

    public static bool HasDataLoaded => s_Grades.HasLoaded;

    public static IReadOnlyList<ScolaGradeInfo> GetAllGrades() => s_Grades.Items;

    public static void FireOnDataLoadedOrNow(Action? a_Callback) => s_Grades.FireWhenLoaded(a_Callback);

    /// <inheritdoc cref="ServerList{T}.Load"/>
    public static void LoadGradesList(Action<bool, string>? a_Callback) => s_Grades.Load(a_Callback);

    /// <inheritdoc cref="ServerList{T}.Set"/>
    public static void setDefaultGradeList() =>
        s_Grades.Set([.. Enumerable.Range(1, 6).Select(a_Grade => new ScolaGradeInfo($"{a_Grade}", $"Grade {a_Grade}"))]);

    /// <summary>
    /// Compares text exactly, so with the default grades "1" finds "Grade 1" but "01" finds nothing
    /// and gives null.
    /// </summary>
    public static ScolaGradeInfo? GetGradeInfoFromGradeId(string a_Id) =>
        GetAllGrades().FirstOrDefault(a_Grade => a_Grade.id == a_Id);

    public static ScolaGradeInfo? GetGradeInfoFromGradeName(string a_Name) =>
        GetAllGrades().FirstOrDefault(a_Grade => a_Grade.name == a_Name);

    public static string GetGradeNameFromGradeId(string a_Id) => GetGradeInfoFromGradeId(a_Id)?.name ?? "";

    /// <summary>
    /// An unknown name gives an empty string, so check for that before using the result as an ID.
    /// </summary>
    public static string GetGradeIdFromGradeName(string a_Name) => GetGradeInfoFromGradeName(a_Name)?.id ?? "";

    static ScolaGradesList() => Statics.OnReset(s_Grades.Reset);
}
