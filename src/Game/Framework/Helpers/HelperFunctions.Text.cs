using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Game;

public static partial class HelperFunctions
{
    const char SPLIT_CHARACTER = '_';
    const string REPLACE_STRING = "%u&";

    /// <summary>Reads one slot of an underscore-separated profile string. Empty if the index is out of range.</summary>
    public static string GetSplitValue(string a_Input, int a_Index)
    {
        string[] slots = a_Input.Split(SPLIT_CHARACTER);
        return a_Index >= 0 && a_Index < slots.Length ? slots[a_Index].Replace(REPLACE_STRING, "_") : "";
    }

    /// <summary>Writes one slot of an underscore-separated string, updating it in place and returning it.</summary>
    public static string SetSplitValue(ref string a_Output, string a_Value, int a_Index)
    {
        List<string> slots = [.. a_Output.Split(SPLIT_CHARACTER)];
        while (slots.Count <= a_Index)
            slots.Add("");
        slots[a_Index] = a_Value.Replace("_", REPLACE_STRING);
        return a_Output = string.Join(SPLIT_CHARACTER, slots);
    }

    public static string GetScreenNameFromSplitValue(string a_Input) => GetSplitValue(a_Input, 0);

    public static string GetUsernameFromSplitValue(string a_Input) => GetSplitValue(a_Input, 1);

    /// <summary>Outputs the digest as "A9-99-3E-…". Returns false for null or empty input.</summary>
    public static bool GetSha1HashCode(string? a_Input, out string? a_Output)
    {
        a_Output = string.IsNullOrEmpty(a_Input) ? null : BitConverter.ToString(SHA1.HashData(Encoding.UTF8.GetBytes(a_Input)));
        return a_Output != null;
    }

    /// <summary>A ToString for logging that handles null and never throws.</summary>
    public static string DebugObject(object? a_Object)
    {
        try
        {
            return a_Object == null ? "NULL" : a_Object.ToString() ?? "";
        }
        catch (Exception error)
        {
            return $"Exception getting string for [{a_Object!.GetType()}]. Exception is:\n{error}";
        }
    }
}
