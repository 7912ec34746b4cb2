/*
 * Holds string settings in memory and mirrors them to a JSON file in the user data folder. Reads
 * and writes go through Values, which loads the file on first use and again when the folder
 * changes. Set and Delete alter memory at once, note the key in s_Changes and set the due time
 * s_Due. Save, called directly or by SaveIfDue once that time is reached, first lays the noted
 * changes over the file's current content, so keys saved by another window survive.
 */
using System.Globalization;
using System.Text.Json;

namespace Pobbles.Engine;

/// <summary>
/// A small key-value store, saved to disk shortly after each change. A save writes only what has changed, because the game may run
/// in several windows.
/// </summary>
public static class Preferences
{
    const double SAVE_DELAY_SECONDS = .5;

    static Dictionary<string, string>? s_Values;

    /// <summary>The values set since the last save. Null stands for a deleted one.</summary>
    static readonly Dictionary<string, string?> s_Changes = [];
    /// <summary>
    /// The folder from which s_Values was loaded. A mismatch with Folders.UserData makes the loaded
    /// values stale.
    /// </summary>
    static string s_Folder = "";
    /// <summary>
    /// The Clock.Real time of the next save. Infinity means that nothing is waiting.
    /// </summary>
    static double s_Due = double.PositiveInfinity;

    static string File => Folders.UserData + "/preferences.json";

    static Dictionary<string, string> Values
    {
        get
        {
            if (s_Values == null || s_Folder != Folders.UserData)
                Load();
            return s_Values!;
        }
    }

    static void Load()
    {
        s_Folder = Folders.UserData;
        s_Values = [];
        // Pending changes belong to the folder loaded before and must not reach the file of this
        // one.
        s_Changes.Clear();
        s_Due = double.PositiveInfinity;
        if (!System.IO.File.Exists(File))
            return;
        RestrictToOwner();
        try
        {
            s_Values = ReadFile();
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences cannot be read and were reset; the old file is kept as .damaged. {e.Message}");
            // Moves the unreadable file aside, so that the next save does not overwrite it.
            Guard.Run(() => System.IO.File.Move(File, File + ".damaged", true));
        }
    }

    /// <summary>
    /// A file containing only the JSON literal null counts as empty.
    /// </summary>
    static Dictionary<string, string> ReadFile() =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(System.IO.File.ReadAllText(File)) ?? [];

    /// <summary>Reads what other windows have saved. Unsaved changes of this one are kept.</summary>
    public static void Refresh()
    {
        if (s_Values == null || s_Folder != Folders.UserData || !System.IO.File.Exists(File))
            return;
        try
        {
            Dictionary<string, string> values = ReadFile();
            // With a=1 and b=2 in the file, a pending a=5 and a deleted b leave only a=5.
            foreach ((string key, string? value) in s_Changes)
            {
                if (value == null)
                    values.Remove(key);
                else
                    values[key] = value;
            }
            // Assigned only after the merge is complete, so a failed read leaves the current
            // values in place.
            s_Values = values;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences of other windows cannot be read. {e.Message}");
        }
    }

    /// <summary>Earlier releases left the file readable by other users, although a login can be recovered from it.</summary>
    static void RestrictToOwner()
    {
        try
        {
            if (!OperatingSystem.IsWindows())
                System.IO.File.SetUnixFileMode(File, AtomicFile.OWNER_ONLY);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences cannot be hidden from other users. {e.Message}");
        }
    }

    public static bool Has(string a_Key) => Values.ContainsKey(a_Key);

    public static string Text(string a_Key, string a_Default = "") => Values.GetValueOrDefault(a_Key, a_Default);

    /// <summary>
    /// Falls back to the default if the key is missing or its text is not a whole number, such as
    /// "12.5".
    /// </summary>
    public static int Integer(string a_Key, int a_Default = 0) =>
        int.TryParse(Text(a_Key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : a_Default;

    public static float Number(string a_Key, float a_Default = 0) =>
        float.TryParse(Text(a_Key), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : a_Default;

    public static void Set(string a_Key, string a_Value)
    {
        // Setting an equal value schedules no save.
        if (Values.TryGetValue(a_Key, out string? old) && old == a_Value)
            return;
        Values[a_Key] = a_Value;
        ScheduleSave(a_Key, a_Value);
    }

    public static void Set(string a_Key, int a_Value) => Set(a_Key, a_Value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string a_Key, float a_Value) => Set(a_Key, a_Value.ToString("R", CultureInfo.InvariantCulture));

    public static void Delete(string a_Key)
    {
        if (Values.Remove(a_Key))
            ScheduleSave(a_Key, null);
    }

    public static void DeleteAll()
    {
        // Copies the keys first, because Delete changes the dictionary.
        foreach (string key in Values.Keys.ToList())
            Delete(key);
    }

    static void ScheduleSave(string a_Key, string? a_Value)
    {
        s_Changes[a_Key] = a_Value;
        // Keeps the earliest time, so steady changes cannot postpone a save: changes at 10.0 and
        // 10.3 are both due at 10.5.
        s_Due = Math.Min(s_Due, Clock.Real + SAVE_DELAY_SECONDS);
    }

    /// <summary>Writes pending changes now. After a failure, it is retried in ten seconds.</summary>
    public static void Save()
    {
        if (double.IsPositiveInfinity(s_Due) || s_Folder != Folders.UserData)
            return;
        Refresh();
        try
        {
            AtomicFile.Write(File, JsonSerializer.Serialize(s_Values));
            // Cleared only after a successful write; otherwise the retry would lack these changes
            // when it merges.
            s_Changes.Clear();
            s_Due = double.PositiveInfinity;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences cannot be written; retrying later. {e.Message}");
            s_Due = Clock.Real + 10;
        }
    }

    internal static void SaveIfDue()
    {
        if (Clock.Real >= s_Due)
            Save();
    }
}
