using System.Reflection;

namespace Pobbles.Engine;

/// <summary>The component classes of all loaded projects by name, and their fields that files may fill.</summary>
static class ComponentTypes
{
    /// <summary>A field by its word: without m_, with a small first letter.</summary>
    internal sealed record Field(string Word, FieldInfo Info, bool Refers, bool Optional)
    {
        public Type Type => Info.FieldType;

        /// <summary>What an array or list holds.</summary>
        public Type? Item { get; } = ItemOf(Info.FieldType);

        /// <summary>Bound when the whole tree stands: it holds others of the tree, or calls their methods.</summary>
        public bool IsBound { get; } = Refers || Info.FieldType.IsAssignableTo(typeof(EventBase));

        /// <summary>The name of the object that it is filled with: the word with its capital.</summary>
        public string Sought { get; } = char.ToUpperInvariant(Word[0]) + Word[1..];
    }

    static readonly Dictionary<string, Type> s_Types = [];
    static readonly HashSet<Assembly> s_Seen = [];
    static readonly Dictionary<Type, Dictionary<string, Field>> s_Fields = [];
    static readonly NullabilityInfoContext s_Nullable = new();
    static volatile bool s_Stale = true;

    static ComponentTypes() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => s_Stale = true;

    public static IEnumerable<string> Names => s_Types.Keys;

    public static Type? Find(string a_Name)
    {
        if (s_Types.TryGetValue(a_Name, out Type? type))
            return type;
        if (!s_Stale)
            return null;
        s_Stale = false;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
            Read(assembly);
        return s_Types.GetValueOrDefault(a_Name);
    }

    /// <summary>Reads this program's own projects, also those that no code has used yet.</summary>
    static void Read(Assembly a_Assembly)
    {
        string own = typeof(ComponentTypes).Assembly.GetName().Name!.Split('.')[0] + ".";
        if (!a_Assembly.GetName().Name!.StartsWith(own) || !s_Seen.Add(a_Assembly))
            return;
        foreach (Type type in a_Assembly.GetTypes())
        {
            if (
                type.IsSubclassOf(typeof(Component))
                && type is { IsAbstract: false, ContainsGenericParameters: false, IsNested: false }
            )
            {
                s_Types[type.Name] = type;
            }
        }

        foreach (AssemblyName used in a_Assembly.GetReferencedAssemblies())
        {
            if (used.Name!.StartsWith(own))
                Read(Assembly.Load(used));
        }
    }

    /// <summary>Fields marked as authored, and all that hold a component, an object or a list of them.</summary>
    public static Dictionary<string, Field> Fields(Type a_Type)
    {
        if (s_Fields.TryGetValue(a_Type, out Dictionary<string, Field>? known))
            return known;
        Dictionary<string, Field> found = [];
        for (Type? type = a_Type; type != null && type != typeof(Component); type = type.BaseType)
        {
            foreach (
                FieldInfo info in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
            {
                bool refers = RefersToOthers(info.FieldType);
                if (
                    !info.Name.StartsWith("m_")
                    || info.FieldType == typeof(Place)
                    || !refers && !info.IsDefined(typeof(AuthoredAttribute))
                )
                {
                    continue;
                }

                string word = char.ToLowerInvariant(info.Name[2]) + info.Name[3..];
                found.TryAdd(
                    word,
                    new(word, info, refers, !refers || s_Nullable.Create(info).ReadState == NullabilityState.Nullable)
                );
            }
        }

        return s_Fields[a_Type] = found;
    }

    /// <summary>Holds an object, a component, or a list of them.</summary>
    public static bool RefersToOthers(Type a_Type) => Refers(a_Type) || ItemOf(a_Type) is { } item && Refers(item);

    static bool Refers(Type a_Type) => a_Type == typeof(SceneObject) || a_Type.IsAssignableTo(typeof(Component));

    /// <summary>What an array or list holds.</summary>
    public static Type? ItemOf(Type a_Type) =>
        a_Type.IsArray ? a_Type.GetElementType()
        : a_Type.IsGenericType && a_Type.GetGenericTypeDefinition() == typeof(List<>) ? a_Type.GetGenericArguments()[0]
        : null;
}
