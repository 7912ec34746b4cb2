/*
 * Maps objects to and from JSON dictionaries by reflection. ToDictionary collects the marked
 * members of an object, and FromDictionary finds a member for each key and sets it. On the way in,
 * GetObjectOfMatchingType turns the decoded values (double, string, bool, list, dictionary) into
 * the member's type. It calls itself for elements and goes back to FromDictionary for nested
 * objects, so a whole tree is filled from one call.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Pobbles.Game;

/// <summary>Marks a class that is written as a JSON object of its <see cref="PLXSerializableAttribute"/> members.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PLXSerializableClassAttribute : Attribute;

/// <summary>Marks a member for JSON serialisation. It is read by either its own name or its short name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PLXSerializableAttribute : Attribute
{
    /// <summary>
    /// Replaces the member's name only in output that excludes editor-only members. When reading,
    /// it is tried after the real names.
    /// </summary>
    public string ShortName { get; init; } = "";

    /// <summary>Omitted when encoding with <c>a_ExcludeEditorOnly</c>.</summary>
    public bool EditorOnly { get; init; }
}

public static partial class MiniJSON
{
    /// <summary>
    /// Private members are included, but reflection does not return the private members of a base
    /// class. Names are matched with their case.
    /// </summary>
    const BindingFlags MEMBERS = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Fills an object from the text of a JSON object.</summary>
    public static void jsonDecodeClass(string? a_Json, object a_Object) =>
        FromDictionary(jsonDecode(a_Json) as Dictionary<string, object?>, a_Object);

    /// <summary>The serialisable members, fields first. Excluding editor-only members also switches to the short names.</summary>
    public static Dictionary<string, object?> ToDictionary(object a_Object, bool a_ExcludeEditorOnly = false)
    {
        Dictionary<string, object?> members = [];
        foreach ((MemberInfo member, PLXSerializableAttribute attribute) in SerializableMembers(a_Object.GetType()))
        {
            if (a_ExcludeEditorOnly && attribute.EditorOnly)
                continue;
            string name = a_ExcludeEditorOnly && attribute.ShortName != "" ? attribute.ShortName : member.Name;
            // The values go in as they are; a nested object is not turned into a dictionary here.
            // The cast holds because SerializableMembers yields only fields and properties.
            members[name] = member is FieldInfo field ? field.GetValue(a_Object) : ((PropertyInfo)member).GetValue(a_Object);
        }
        return members;
    }

    /// <summary>
    /// Sets the members named by the dictionary's keys. Throws if a value cannot be converted to its member's type.
    /// </summary>
    public static void FromDictionary(Dictionary<string, object?>? a_Dictionary, object a_Object)
    {
        // Also reached from jsonDecodeClass when the text decodes to something other than an
        // object, since the cast there then gives null. The target is left unchanged.
        if (a_Dictionary == null)
        {
            Log.Error("JSON Dict is null! Cannot load from dictionary!");
            return;
        }
        Type type = a_Object.GetType();
        foreach ((string key, object? value) in a_Dictionary)
        {
            // A real name wins over another member's short name. If nothing matches,
            // FirstOrDefault returns an empty tuple whose Member is null, and the key lands in the
            // default case below, which logs it and goes on.
            MemberInfo? member =
                type.GetField(key, MEMBERS)
                ?? (MemberInfo?)type.GetProperty(key, MEMBERS)
                ?? SerializableMembers(type).FirstOrDefault(a_Entry => a_Entry.Attribute.ShortName == key).Member;
            switch (member)
            {
                case FieldInfo field:
                    // Values are set one at a time, so if a later one fails to convert and throws,
                    // the members already set keep their new values.
                    field.SetValue(a_Object, GetObjectOfMatchingType(field.FieldType, value));
                    break;
                case PropertyInfo { CanWrite: true } property:
                    property.SetValue(a_Object, GetObjectOfMatchingType(property.PropertyType, value));
                    break;
                case PropertyInfo:
                    Log.Error(
                        $"Property exists, but you cannot write to it for [{key}] on object [{a_Object}] of type [{type}]! Wanted to set it to value [{value}]."
                    );
                    break;
                default:
                    Log.Error(
                        $"Loading field name [{key}], but can't find a matching field or property! Skipping it. (Value is [{value}]."
                    );
                    break;
            }
        }
    }

    static IEnumerable<(MemberInfo Member, PLXSerializableAttribute Attribute)> SerializableMembers(Type a_Type) =>
        from member in a_Type.GetFields(MEMBERS).Concat<MemberInfo>(a_Type.GetProperties(MEMBERS))
        let attribute = member.GetCustomAttribute<PLXSerializableAttribute>()
        where attribute != null
        select (member, attribute);

    /// <summary>Converts a decoded JSON value to a member's type.</summary>
    static object? GetObjectOfMatchingType(Type a_Type, object? a_Value)
    {
        // Null is passed on for any type; reflection then sets a member of a value type to its
        // default.
        if (a_Value == null || a_Type.IsInstanceOfType(a_Value))
            return a_Value;
        if (a_Type.IsEnum)
        {
            // An enum is read by number through its underlying type: for an Era member, 2.0
            // becomes the int 2 and then BronzeAge. The name of an enum value does not convert and
            // throws.
            return Enum.ToObject(a_Type, GetObjectOfMatchingType(Enum.GetUnderlyingType(a_Type), a_Value)!);
        }
        if (a_Type.IsPrimitive)
        {
            // Going through text makes the conversion strict. 5.0 becomes "5" and fits an int, but
            // 1.5 throws, whereas a direct conversion from double would round it.
            return Convert.ChangeType(
                Convert.ToString(a_Value, CultureInfo.InvariantCulture),
                a_Type,
                CultureInfo.InvariantCulture
            );
        }
        switch (a_Value)
        {
            // Arrays come first because their size must be known at creation; the list case below
            // adds to an instance that starts without elements.
            case IList elements when a_Type.IsArray:
                Array array = Array.CreateInstance(a_Type.GetElementType()!, elements.Count);
                for (int i = 0; i < elements.Count; i++)
                {
                    array.SetValue(GetObjectOfMatchingType(a_Type.GetElementType()!, elements[i]), i);
                }
                return array;
            // The guard creates the target object to see whether it is a list. The element type is
            // its first generic argument, so the member's type must be generic, such as List<int>.
            case IList elements when Activator.CreateInstance(a_Type, true) is IList list:
                foreach (object? element in elements)
                {
                    list.Add(GetObjectOfMatchingType(a_Type.GetGenericArguments()[0], element));
                }
                return list;
            case Dictionary<string, object?> members when Activator.CreateInstance(a_Type, true) is IDictionary map:
                foreach ((string key, object? value) in members)
                {
                    // JSON keys are strings, so they are converted as well: "2" becomes the int 2
                    // for a map keyed by int.
                    map[GetObjectOfMatchingType(a_Type.GetGenericArguments()[0], key)!] = GetObjectOfMatchingType(
                        a_Type.GetGenericArguments()[1],
                        value
                    );
                }
                return map;
            case Dictionary<string, object?> members:
                // Needs a parameterless constructor, which may be private. The variable is typed
                // as object so that a struct is filled inside its box and not in a copy.
                object filled = Activator.CreateInstance(a_Type, true)!;
                FromDictionary(members, filled);
                return filled;
            default:
                throw new InvalidDataException(
                    $"Value type mismatch - field is expecting a [{a_Type}], but you are giving it a [{a_Value.GetType()}]!"
                );
        }
    }
}
