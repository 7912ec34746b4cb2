namespace Pobbles.Engine;

/// <summary>
/// Creates objects from XML scene and template files. An element becomes an object with the component of that name and the
/// content of the template of that name; at least one of the two must exist.
/// </summary>
public static class Templates
{
    static readonly Dictionary<string, string> s_Files = [];
    static readonly Dictionary<string, TemplateNode?> s_Parsed = [];
    static readonly Dictionary<string, string> s_Scenes = [];
    static List<string>? s_Faults;

    static Templates() => AddFolder(Folders.BuiltIn);

    /// <summary>If true, an error in an asset file throws. If false, it is logged and the rest of the file is used.</summary>
    public static bool Strict { get; set; } = true;

    public static IReadOnlyCollection<string> Names => s_Files.Keys;
    public static IReadOnlyList<string> SceneNames { get; private set; } = [];

    /// <summary>Whether a template of that name exists.</summary>
    public static bool Has(string a_Name) => s_Files.ContainsKey(a_Name);

    /// <summary>Registers the files in the Templates and Scenes subfolders of an asset folder.</summary>
    public static void AddFolder(string a_Assets)
    {
        Index(a_Assets + "/Templates", s_Files);
        Index(a_Assets + "/Scenes", s_Scenes);
        SceneNames = [.. s_Scenes.Keys.Order(StringComparer.Ordinal)];
    }

    static void Index(string a_Folder, Dictionary<string, string> a_Files)
    {
        if (!Directory.Exists(a_Folder))
            return;
        string[] files = Directory.GetFiles(a_Folder, "*.xml", SearchOption.AllDirectories);
        // The newest first: an older version of the game, over which this one was copied, may have left others behind.
        foreach (string file in files.OrderByDescending(File.GetLastWriteTimeUtc))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (!a_Files.TryAdd(name, file) && Path.GetFullPath(a_Files[name]) != Path.GetFullPath(file))
                Log.Error($"{name}.xml exists twice: {a_Files[name]} and {file}");
        }
    }

    /// <summary>Registers a template from XML text, for tests and generated templates.</summary>
    public static void Define(string a_Name, string a_Text)
    {
        s_Files[a_Name] = a_Name + ".xml";
        s_Parsed[a_Name] = TemplateNode.Read(a_Name + ".xml", a_Text);
    }

    /// <summary>
    /// Creates an object from the component or template of that name, binds its fields and calls OnCreated, parents first.
    /// </summary>
    public static SceneObject Make(string a_Name, SceneObject? a_Parent = null)
    {
        SceneObject made = new TemplateBuilder().Build(ElementFor(a_Name), a_Parent);
        if (a_Parent != null)
            made.SetParent(a_Parent, false);
        SceneObject.Awaken([made]);
        return made;
    }

    static TemplateNode ElementFor(string a_Name) => new(a_Name, new() { ["name"] = a_Name }, [], a_Name + ".xml", 1);

    public static T Make<T>(SceneObject? a_Parent = null)
        where T : Component, new()
    {
        SceneObject made = Make(typeof(T).Name, a_Parent);
        return made.Get<T>() ?? made.Add<T>();
    }

    /// <summary>Builds a template or scene without calling any hooks, and returns its errors.</summary>
    public static IReadOnlyList<string> Check(string a_Name)
    {
        List<string> faults = s_Faults = [];
        try
        {
            if (s_Scenes.ContainsKey(a_Name))
                MakeScene(a_Name);
            else
                new TemplateBuilder().Build(ElementFor(a_Name), null);
        }
        catch (AssetException e)
        {
            faults.Add(e.Message);
        }
        finally
        {
            s_Faults = null;
        }
        return faults;
    }

    /// <summary>Binds the null reference fields of all components in a tree that was built by code.</summary>
    public static void Bind(SceneObject a_Root) => new TemplateBuilder().Bind(a_Root);

    /// <summary>Builds a scene's root objects without calling their hooks. Null if there is no such scene.</summary>
    internal static IReadOnlyList<SceneObject>? MakeScene(string a_Name)
    {
        if (!s_Scenes.TryGetValue(a_Name, out string? file))
            return null;
        return new TemplateBuilder().BuildScene(TemplateNode.Read(file, File.ReadAllText(file)));
    }

    /// <summary>A template's root element. Null if there is no such template or it cannot be read.</summary>
    internal static TemplateNode? Get(string a_Name)
    {
        if (s_Parsed.TryGetValue(a_Name, out TemplateNode? known))
            return known;
        TemplateNode? read = null;
        if (s_Files.TryGetValue(a_Name, out string? file))
        {
            try
            {
                read = TemplateNode.Read(file, File.ReadAllText(file));
            }
            catch (Exception e) when (e is AssetException or IOException)
            {
                Fault(e.Message);
            }
        }
        return s_Parsed[a_Name] = read;
    }

    internal static void Fault(string a_Message)
    {
        if (s_Faults != null)
            s_Faults.Add(a_Message);
        else if (Strict)
            throw new AssetException(a_Message);
        else
            Log.Error(a_Message);
    }
}
