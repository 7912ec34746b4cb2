namespace Pobbles.Engine;

/// <summary>A requested scene load, which can be held back with <see cref="Activate"/>.</summary>
public sealed class SceneLoad : IWait
{
    internal SceneLoad(string a_Name, bool a_Added)
    {
        Name = a_Name;
        Added = a_Added;
    }

    public string Name { get; }
    public bool Added { get; }

    /// <summary>While false, the load is postponed and <see cref="IsDone"/> stays false.</summary>
    public bool Activate { get; set; } = true;
    public float Progress => IsDone ? 1 : .9f;
    public bool IsDone { get; internal set; }
}

/// <summary>Loads scenes and holds their root objects. A load requested during a frame runs after that frame is drawn.</summary>
public static class Scenes
{
    static readonly List<SceneObject> s_Roots = [];
    static readonly List<SceneLoad> s_Loads = [];

    /// <summary>Builds a scene's dormant root objects, or returns null if the scene does not exist.</summary>
    public static Func<string, IReadOnlyList<SceneObject>?> Reader { get; set; } = Templates.MakeScene;

    /// <summary>Returns the names of all scenes. A scene's number is its index in this list.</summary>
    public static Func<IReadOnlyList<string>> List { get; set; } = () => Templates.SceneNames;

    /// <summary>
    /// Raised after a scene's OnCreated hooks and before its first frame, with its name, its number and whether it was added.
    /// </summary>
    public static event Action<string, int, bool>? Loaded;

    /// <summary>The name of the last scene loaded with <see cref="Load"/>.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>Incremented on each scene load, before any hook runs, so that singletons retry a failed lookup.</summary>
    public static int LoadCount { get; private set; }

    /// <summary>All objects without a parent, those that survive scene loads included.</summary>
    public static IReadOnlyList<SceneObject> Roots => s_Roots;

    /// <summary>Whether a requested load is still pending.</summary>
    public static bool IsLoading => s_Loads.Count > 0;

    public static bool Exists(string a_Name) => List().Contains(a_Name);

    /// <summary>
    /// Requests a load that replaces all root objects except those with <see cref="SceneObject.KeepAcrossScenes"/>.
    /// </summary>
    public static SceneLoad Load(string a_Name) => Enqueue(new(a_Name, false));

    /// <summary>Requests a load that adds the scene's objects to the existing ones.</summary>
    public static SceneLoad Add(string a_Name) => Enqueue(new(a_Name, true));

    static SceneLoad Enqueue(SceneLoad a_Load)
    {
        s_Loads.Add(a_Load);
        return a_Load;
    }

    /// <summary>The first component of the given type in tree order, even if its OnCreated has not run yet.</summary>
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

    /// <summary>The first active object with this name, or null.</summary>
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
        // Iterates over a copy, so loads requested by the new scenes wait until after their first frame.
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
            Log.Error($"There is no scene '{a_Load.Name}'; the current scene stays loaded.");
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
        // Register all roots before any hook runs, so that hooks can find each other by type.
        foreach (SceneObject root in roots)
            AddRoot(root);
        LoadCount++;
        SceneObject.Awaken(roots);
        int number = List().ToList().IndexOf(a_Load.Name);
        Loaded.Raise(a_Load.Name, number, a_Load.Added);
    }

    /// <summary>Cancels pending loads and destroys all objects, including persistent ones. For tests and shutdown.</summary>
    public static void Clear()
    {
        s_Loads.Clear();
        while (s_Roots.Count > 0)
            s_Roots[^1].DestroyNow();
        Current = "";
    }
}
