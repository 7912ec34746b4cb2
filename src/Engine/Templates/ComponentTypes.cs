using System.Reflection;

namespace Pobbles.Engine;

/// <summary>Looks up component classes by name, and the fields that templates can set on them.</summary>
static class ComponentTypes
{
    /// <summary>
    /// A field that templates can set. Word is its attribute name: without m_, and with a lower-case first letter.
    /// </summary>
    internal sealed record Field(string Word, FieldInfo Info, bool Refers, bool Optional)
    {
        public Type Type => Info.FieldType;

        /// <summary>The element type of an array or list; otherwise null.</summary>
        public Type? Item { get; } = ItemOf(Info.FieldType);

        /// <summary>True for references and events, which are bound after the whole tree has been built.</summary>
        public bool IsBound { get; } = Refers || Info.FieldType.IsAssignableTo(typeof(EventBase));

        /// <summary>The name of the object that the field binds to by default: Word with an upper-case first letter.</summary>
        public string ObjectName { get; } = char.ToUpperInvariant(Word[0]) + Word[1..];
    }

    /// <summary>What has been looked up by name; null if it is not a component.</summary>
    static readonly Dictionary<string, Type?> s_Types = [];

    /// <summary>Our own assemblies. The classes of each are in the namespace of its name.</summary>
    static readonly HashSet<Assembly> s_Own = [];
    static readonly Dictionary<Type, Dictionary<string, Field>> s_Fields = [];
    static readonly NullabilityInfoContext s_Nullable = new();
    static volatile bool s_Stale = true;

    static ComponentTypes() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => s_Stale = true;

    /// <summary>Slow, because it loads every type. For error messages.</summary>
    public static IEnumerable<string> Names =>
        s_Own.SelectMany(a_Assembly => a_Assembly.GetTypes()).Where(IsComponent).Select(a_Type => a_Type.Name);

    public static Type? Find(string a_Name)
    {
        if (s_Stale)
        {
            s_Stale = false;
            int count = s_Own.Count;
            foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
                Add(assembly);
            if (s_Own.Count > count)
                s_Types.Clear();
        }
        if (!s_Types.TryGetValue(a_Name, out Type? type))
        {
            IEnumerable<Type?> named = s_Own.Select(a_Assembly => a_Assembly.GetType($"{a_Assembly.GetName().Name}.{a_Name}"));
            s_Types[a_Name] = type = named.FirstOrDefault(a_Type => a_Type != null && IsComponent(a_Type));
        }
        return type;
    }

    static bool IsComponent(Type a_Type) =>
        a_Type is { IsAbstract: false, ContainsGenericParameters: false, IsNested: false }
        && a_Type.IsSubclassOf(typeof(Component));

    /// <summary>Adds one of our assemblies, and those of ours that it references even if they are not loaded yet.</summary>
    static void Add(Assembly a_Assembly)
    {
        string own = typeof(ComponentTypes).Assembly.GetName().Name!.Split('.')[0] + ".";
        if (!a_Assembly.GetName().Name!.StartsWith(own) || !s_Own.Add(a_Assembly))
            return;
        foreach (AssemblyName used in a_Assembly.GetReferencedAssemblies())
        {
            if (used.Name!.StartsWith(own))
                Add(Assembly.Load(used));
        }
    }

    /// <summary>The [Authored] fields of a type, and all that refer to components, objects or lists of them.</summary>
    public static Dictionary<string, Field> Fields(Type a_Type)
    {
        if (s_Fields.TryGetValue(a_Type, out Dictionary<string, Field>? known))
            return known;
        Dictionary<string, Field> found = [];
        for (Type? type = a_Type; type != null && type != typeof(Component); type = type.BaseType)
        {
            const BindingFlags DECLARED =
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (FieldInfo info in type.GetFields(DECLARED))
            {
                if (!info.Name.StartsWith("m_") || info.FieldType == typeof(Place))
                    continue;
                bool refers = RefersToOthers(info.FieldType);
                if (!refers && !info.IsDefined(typeof(AuthoredAttribute)))
                    continue;

                string word = char.ToLowerInvariant(info.Name[2]) + info.Name[3..];
                bool optional = !refers || s_Nullable.Create(info).ReadState == NullabilityState.Nullable;
                found.TryAdd(word, new(word, info, refers, optional));
            }
        }

        return s_Fields[a_Type] = found;
    }

    /// <summary>Whether the type is a scene object, a component, or a list of either.</summary>
    public static bool RefersToOthers(Type a_Type) => Refers(a_Type) || ItemOf(a_Type) is { } item && Refers(item);

    static bool Refers(Type a_Type) => a_Type == typeof(SceneObject) || a_Type.IsAssignableTo(typeof(Component));

    /// <summary>The element type of an array or list; otherwise null.</summary>
    public static Type? ItemOf(Type a_Type) =>
        a_Type.IsArray ? a_Type.GetElementType()
        : a_Type.IsGenericType && a_Type.GetGenericTypeDefinition() == typeof(List<>) ? a_Type.GetGenericArguments()[0]
        : null;
}
