/*
 * Removes a leading folder that all names in a quiz package share, so that files are found by
 * their path inside that folder.
 */
namespace Pobbles.Game;

public sealed partial class ScolaQuiz
{
    static OrderedDictionary<string, byte[]> WithoutSharedFolder(OrderedDictionary<string, byte[]> a_Files)
    {
        string first = a_Files.Count == 0 ? "" : a_Files.GetAt(0).Key;
        // For "quiz/a.qti" the folder is "quiz/"; without a separator end is -1 and the folder
        // stays empty.
        int end = first.Contains('/') ? first.IndexOf('/') : first.IndexOf('\\');
        string folder = first[..(end + 1)];
        if (folder == "" || !a_Files.Keys.All(a_Name => a_Name.StartsWith(folder)))
            return a_Files;
        Log.Info($"All files in this quiz start with [{folder}]! Going to strip out this path from all files");
        OrderedDictionary<string, byte[]> files = [];
        foreach ((string name, byte[] bytes) in a_Files)
            files[name[folder.Length..]] = bytes;
        return files;
    }
}
