/*
 * Finds static state that survives a reset of the game. FindForgotten fixes the clock, runs the
 * static constructors, lists the changeable fields as slots and notes a summary of each. It then
 * changes every slot, calls Application.Reopen once and returns the names of those whose summary
 * differs from the noted one. SlotsOf decides what is a slot, and Change and Sample supply a
 * different value of the right type. The run alters the statics of the assemblies it lives in, so
 * it needs a copy of them that no other test uses.
 */
using System.Collections;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Pobbles.Game.Tests;

/// <summary>
/// Changes every static of the game, resets, and reports those that did not return to their initial value.
/// A read-only collection that starts with items counts as a constant table.
/// </summary>
public static class StaticsProbe
{
    const BindingFlags DECLARED = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Proves that the probe finds something.</summary>
    public static class Forgetful
    {
        public static int Count { get; set; }
        public static List<string> Names { get; } = [];
    }

    /// <summary>A static field, or a field of an object that a read-only static holds.</summary>
    sealed record Slot(string Name, FieldInfo Field, object? Owner)
    {
        public object? Value => Field.GetValue(Owner);
    }

    static Assembly Game => typeof(GameManager).Assembly;

    public static string[] FindForgotten()
    {
        // Set before any static constructor runs, so that a static initialised from the clock gets
        // the same time at first and after the reset.
        Clock.Device = () => new DateTime(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        Type[] types = [.. Game.GetTypes().SelectMany(WithBaseTypes).Distinct().Where(IsChecked), typeof(Forgetful)];
        // A static constructor that ran later, in the middle of the probe, would overwrite a
        // change or set a value after the summaries were taken.
        foreach (Type type in types)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);

        // Shared by all types and compared by reference, so an object reachable from two statics
        // is walked once and a cycle comes to an end.
        HashSet<object> visited = new(ReferenceEqualityComparer.Instance);
        // Stored as an array because initial is matched to it by index, and because walking again
        // with the same visited set would skip the held objects.
        Slot[] slots = [.. types.SelectMany(a_Type => SlotsOf(a_Type, null, a_Type.Name, visited))];
        object?[] initial = [.. slots.Select(a_Slot => Summary(a_Slot.Value))];
        // All slots are changed before the one reset, so a reset that copies one static into
        // another cannot pass on an unchanged value.
        foreach (Slot slot in slots)
            Change(slot);

        Application.Reopen();
        return
        [
            .. slots.Where((a_Slot, i) => !Equals(Summary(a_Slot.Value), initial[i])).Select(a_Slot => a_Slot.Name).Distinct(),
        ];
    }

    /// <summary>The base types bring the closed forms of generic classes, each of which has its own statics.</summary>
    static IEnumerable<Type> WithBaseTypes(Type a_Type)
    {
        // Ends at the first base outside the game's assembly; for a null base the comparison is
        // false as well.
        for (Type? type = a_Type; type?.Assembly == Game; type = type.BaseType)
            yield return type;
    }

    /// <summary>
    /// Fields of an open generic type cannot be read, so those types are left out first; this also
    /// ensures that FullName is not null. A '&lt;' marks types generated for lambdas, iterators and
    /// the like.
    /// </summary>
    static bool IsChecked(Type a_Type) =>
        !a_Type.ContainsGenericParameters && !a_Type.FullName!.Contains('<') && !IsProcessWide(a_Type);

    static bool IsProcessWide(MemberInfo? a_Member) => a_Member?.IsDefined(typeof(ProcessWideAttribute), false) == true;

    /// <summary>
    /// Without an owner it lists the static fields of the type, otherwise the instance fields of
    /// the owner. It calls itself for objects held by read-only fields, so a name grows into a path
    /// such as Type.Field.Inner.
    /// </summary>
    static IEnumerable<Slot> SlotsOf(Type a_Type, object? a_Owner, string a_Path, HashSet<object> a_Visited)
    {
        BindingFlags flags = DECLARED | (a_Owner == null ? BindingFlags.Static : BindingFlags.Instance);
        foreach (FieldInfo field in a_Type.GetFields(flags))
        {
            // The compiler names a property's field "<Name>k__BackingField" and a captured constructor parameter "<name>P".
            string name = field.Name.TrimStart('<').Split('>')[0];
            // Skips constants, captured constructor parameters and whatever is marked
            // process-wide. The mark may sit on the property and not on its field, which is why
            // the property is looked up by the cleaned name; plain fields find none and pass null.
            if (
                field.IsLiteral
                || field.Name.EndsWith(">P")
                || IsProcessWide(field)
                || IsProcessWide(a_Type.GetProperty(name, flags))
            )
            {
                continue;
            }

            Slot slot = new($"{a_Path}.{name}", field, a_Owner);
            // A writable field can be assigned, and an empty collection can be filled even if its
            // field is read-only. Any other read-only field is not a slot itself, but a game
            // object in it may hold some.
            if (!field.IsInitOnly || IsEmptyCollection(slot.Value))
            {
                yield return slot;
            }
            else if (slot.Value is { } held and not ValueType && held.GetType().Assembly == Game && a_Visited.Add(held))
            {
                foreach (Slot inner in SlotsOf(held.GetType(), held, slot.Name, a_Visited))
                    yield return inner;
            }
        }
    }

    static bool IsEmptyCollection(object? a_Value) =>
        a_Value is IEnumerable items && AddMethod(items) != null && !items.Cast<object>().Any();

    /// <summary>
    /// The test of the return type excludes immutable collections, whose Add returns a new
    /// collection and would leave the one in the field empty.
    /// </summary>
    static MethodInfo? AddMethod(object a_Collection) =>
        a_Collection
            .GetType()
            .GetMethods()
            .FirstOrDefault(a_Method =>
                a_Method.Name is "Add" or "TryAdd" or "Enqueue" or "Push" && a_Method.ReturnType != a_Collection.GetType()
            );

    /// <summary>What is compared: a value itself, the size of a collection, the type of any other object.</summary>
    static object? Summary(object? a_Value) =>
        a_Value switch
        {
            null or string or ValueType => a_Value,
            IEnumerable items => items.Cast<object>().Count(),
            _ => a_Value.GetType(),
        };

    static void Change(Slot a_Slot)
    {
        object? value = a_Slot.Value;
        if (IsEmptyCollection(value))
        {
            MethodInfo add = AddMethod(value!)!;
            // Gives each parameter a sample, so a list of strings receives "changed" and a
            // dictionary a key and a value. The size goes from 0 to 1, which Summary detects.
            add.Invoke(value, [.. add.GetParameters().Select(a_Parameter => Sample(a_Parameter.ParameterType))]);
            return;
        }

        // Null sets a value type to its default.
        a_Slot.Field.SetValue(a_Slot.Owner, null);
        // The field was null or default already, so clearing it changed nothing: Forgetful.Count
        // is 0, stays 0, and then becomes 1.
        if (Equals(a_Slot.Value, value))
            a_Slot.Field.SetValue(a_Slot.Owner, Sample(a_Slot.Field.FieldType));
    }

    /// <summary>Any value of the type other than its default.</summary>
    static object Sample(Type a_Type)
    {
        // The sample for a nullable type is one of its underlying type, since null is the default
        // that must be avoided.
        Type type = Nullable.GetUnderlyingType(a_Type) ?? a_Type;
        if (type == typeof(string))
            return "changed";
        if (type.IsEnum)
            return Enum.ToObject(type, 1);
        if (type.IsPrimitive)
            return Convert.ChangeType(1, type);
        // One zero length for each dimension, which gives an empty array that is still not null.
        if (type.IsArray)
            return Array.CreateInstance(type.GetElementType()!, new int[type.GetArrayRank()]);
        if (type.IsSubclassOf(typeof(Delegate)))
        {
            // Builds a delegate with the exact signature that ignores its arguments and returns
            // the default of its return type.
            MethodInfo invoke = type.GetMethod("Invoke")!;
            IEnumerable<ParameterExpression> parameters = invoke
                .GetParameters()
                .Select(a_Parameter => Expression.Parameter(a_Parameter.ParameterType));
            return Expression.Lambda(type, Expression.Default(invoke.ReturnType), parameters).Compile();
        }
        if (type.IsAbstract)
            return Sample(Implementation(type));
        // Collections need their constructor, because Summary will enumerate them and an
        // uninitialised one lacks its inner storage.
        if (type.IsGenericType && type.IsAssignableTo(typeof(IEnumerable)) && type.GetConstructor([]) != null)
            return Activator.CreateInstance(type)!;

        // Skips the constructor, so no arguments have to be found and no side effects occur. A
        // struct made this way equals its default, so its first field is given a sample too.
        object sample = RuntimeHelpers.GetUninitializedObject(type);
        if (type.IsValueType && type.GetFields(DECLARED | BindingFlags.Instance) is [FieldInfo first, ..])
            first.SetValue(sample, Sample(first.FieldType));
        return sample;
    }

    static Type Implementation(Type a_Abstract)
    {
        Type[] arguments = a_Abstract.GenericTypeArguments;
        Type[] collections = arguments.Length switch
        {
            1 => [typeof(List<>).MakeGenericType(arguments), typeof(HashSet<>).MakeGenericType(arguments)],
            2 => [typeof(Dictionary<,>).MakeGenericType(arguments)],
            _ => [],
        };
        // Usual collections come first, so an IDictionary becomes a Dictionary; then the game's
        // types are tried, then those of the assembly that declares the abstract type. First
        // throws if nothing fits.
        return collections
            .Concat(Game.GetTypes())
            .Concat(a_Abstract.Assembly.GetTypes())
            .First(a_Type =>
                a_Type is { IsAbstract: false, ContainsGenericParameters: false } && a_Type.IsAssignableTo(a_Abstract)
            );
    }
}
