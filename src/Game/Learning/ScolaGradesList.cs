namespace Pobbles.Game;

public sealed record ScolaGradeInfo(string id, string name);

/// <summary>The school grades, loaded once in a run.</summary>
public static class ScolaGradesList
{
    static ScolaGradeInfo[]? s_Grades;
    static Action? s_OnGradesListLoaded;

    public static bool HasDataLoaded => s_Grades != null;

    /// <summary>None as long as none are loaded.</summary>
    public static IReadOnlyList<ScolaGradeInfo> GetAllGrades() => s_Grades ?? [];

    public static void FireOnDataLoadedOrNow(Action? a_Callback)
    {
        if (HasDataLoaded)
        {
            a_Callback?.Invoke();
        }
        else
        {
            s_OnGradesListLoaded += a_Callback;
        }
    }

    /// <summary>Answers whether it went well, and why not.</summary>
    public static void LoadGradesList(Action<bool, string>? a_Callback)
    {
        if (HasDataLoaded)
        {
            a_Callback?.Invoke(true, "");
            return;
        }
        ScolaServerManager.GetGradesList(a_Grades =>
        {
            s_Grades = a_Grades;
            a_Callback?.Invoke(true, "");
            TellWhoWaits();
        }, a_Error =>
        {
            Log.Error($"Error loading grades list :{a_Error}");
            a_Callback?.Invoke(false, a_Error);
        });
    }

    /// <summary>For a game whose server does not answer.</summary>
    public static void setDefaultGradeList()
    {
        s_Grades = [.. Enumerable.Range(1, 6).Select(a_Grade => new ScolaGradeInfo($"{a_Grade}", $"Grade {a_Grade}"))];
        TellWhoWaits();
    }

    public static string GetGradeNameFromGradeId(string a_Id) => GetAllGrades().FirstOrDefault(a_Grade => a_Grade.id == a_Id)?.name ?? "";
    public static string GetGradeIdFromGradeName(string a_Name) => GetAllGrades().FirstOrDefault(a_Grade => a_Grade.name == a_Name)?.id ?? "";

    /// <summary>As at the start of a run.</summary>
    internal static void Forget() => (s_Grades, s_OnGradesListLoaded) = (null, null);

    static void TellWhoWaits()
    {
        Action? waiting = s_OnGradesListLoaded;
        s_OnGradesListLoaded = null;
        waiting.Raise();
    }
}
