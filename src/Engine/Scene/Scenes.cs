namespace Pobbles.Engine;

/// <summary>A scene that is being loaded. It can be held ready and let in later.</summary>
public sealed class SceneLoad : IWait
{
    internal SceneLoad(string a_Name, bool a_Added) => (Name, Added) = (a_Name, a_Added);

    public string Name { get; }
    public bool Added { get; }

    /// <summary>While false, the scene waits outside and <see cref="IsDone"/> stays false.</summary>
    public bool Activate { get; set; } = true;
    public float Progress => IsDone ? 1 : .9f;
    public bool IsDone { get; internal set; }
}

/// <summary>What is loaded. Scenes come from files; a load that is asked for in a frame begins when that frame has been drawn.</summary>
public static class Scenes
{
    static readonly List<SceneObject> s_Roots = [];
    static readonly List<SceneLoad> s_Loads = [];

    /// <summary>Reads a scene's root objects, asleep; none when there is no such scene.</summary>
    public static Func<string, IReadOnlyList<SceneObject>?> Reader { get; set; } = Templates.MakeScene;

    /// <summary>The names of all scenes; a scene's number is its place here.</summary>
    public static Func<IReadOnlyList<string>> List { get; set; } = () => Templates.SceneNames;

    /// <summary>After the created hooks, before the first frame: the scene's name, its number, and whether it was added to what was there.</summary>
    public static event Action<string, int, bool>? Loaded;

    /// <summary>The scene that last replaced all others.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>Grows with each scene, before its created hooks run: whoever searched in vain may search once more.</summary>
    public static int LoadCount { get; private set; }

    /// <summary>All objects without a parent, those that survive scene loads included.</summary>
    public static IReadOnlyList<SceneObject> Roots => s_Roots;

    /// <summary>A scene was asked for and is not there yet.</summary>
    public static bool IsLoading => s_Loads.Count > 0;

    public static bool Exists(string a_Name) => List().Contains(a_Name);

    /// <summary>Replaces everything that does not survive scene loads.</summary>
    public static SceneLoad Load(string a_Name) => Enqueue(new(a_Name, false));

    /// <summary>Adds the scene's objects to those that are there.</summary>
    public static SceneLoad Add(string a_Name) => Enqueue(new(a_Name, true));

    static SceneLoad Enqueue(SceneLoad a_Load)
    {
        s_Loads.Add(a_Load);
        return a_Load;
    }

    /// <summary>The first component of that type, in the order of the tree; found even before its created hook has run.</summary>
    public static T? Find<T>(bool a_Inactive = false)
        where T : class
    {
        foreach (SceneObject root in s_Roots)
        {
            if (root.Below<T>(a_Inactive) is { } found)
                return found;
        }

        return null;
    }

    public static IEnumerable<T> FindAll<T>(bool a_Inactive = false)
        where T : class => s_Roots.ToArray().SelectMany(r => r.AllBelow<T>(a_Inactive));

    /// <summary>The first object of that name among the active ones.</summary>
    public static SceneObject? Find(string a_Name) =>
        s_Roots.SelectMany(r => r.SelfAndDescendants(false)).FirstOrDefault(o => o.Name == a_Name);

    internal static void AddRoot(SceneObject a_Root)
    {
        if (!s_Roots.Contains(a_Root))
            s_Roots.Add(a_Root);
    }

    internal static void RemoveRoot(SceneObject a_Root) => s_Roots.Remove(a_Root);

    internal static void RunLoads()
    {
        // What the new scenes ask for comes after their first frame.
        foreach (SceneLoad load in s_Loads.FindAll(static l => l.Activate))
        {
            s_Loads.Remove(load);
            Guard.Run(() => Run(load));
            load.IsDone = true;
        }
    }

    static void Run(SceneLoad a_Load)
    {
        if (Reader(a_Load.Name) is not { } roots)
        {
            Log.Error($"There is no scene '{a_Load.Name}'; the game stays where it is.");
            return;
        }
        if (!a_Load.Added)
        {
            foreach (SceneObject root in s_Roots.ToArray())
            {
                if (!root.KeepAcrossScenes)
                    root.DestroyNow();
            }

            Current = a_Load.Name;
        }
        // All objects are there before the first hook runs, so that a search by type finds them.
        foreach (SceneObject root in roots)
            AddRoot(root);
        LoadCount++;
        SceneObject.Awaken(roots);
        int number = List().ToList().IndexOf(a_Load.Name);
        Loaded.Raise(a_Load.Name, number, a_Load.Added);
    }

    /// <summary>Removes everything at once, survivors too: for tests and the end of the program.</summary>
    public static void Clear()
    {
        s_Loads.Clear();
        while (s_Roots.Count > 0)
            s_Roots[^1].DestroyNow();
        Current = "";
    }
}
