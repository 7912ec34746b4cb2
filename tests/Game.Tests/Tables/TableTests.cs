/*
 * Reflection turns each public static method of TableRules into a test case of its own: AllRules
 * yields the method names, and TheTablesObey runs the named rule on newly made tables and fails
 * with the violations as its message.
 */
using System.Reflection;

namespace Pobbles.Game.Tests;

/// <summary>The shipped design tables obey every rule of <see cref="TableRules"/>.</summary>
[Collection("Engine")]
public sealed class TableTests : EngineTest
{
    public static TheoryData<string> AllRules =>
        [.. typeof(TableRules).GetMethods(BindingFlags.Public | BindingFlags.Static).Select(a_Rule => a_Rule.Name)];

    [Theory]
    [MemberData(nameof(AllRules))]
    public void TheTablesObey(string a_Rule) => HasNone(FaultsBy(a_Rule));

    internal static List<string> FaultsBy(string a_Rule)
    {
        using DesignTables tables = new();
        // The spread runs a lazy rule to its end here, before the tables are disposed on return.
        return [.. (IEnumerable<string>)typeof(TableRules).GetMethod(a_Rule)!.Invoke(null, [tables])!];
    }

    [Fact]
    public void EveryCellCanBeRead()
    {
        using DesignTables tables = new();
        HasNone(Lines.Where(a_Line => a_Line.StartsWith("Error")));
    }

    // Reports all violations in full.
    static void HasNone(IEnumerable<string> a_Faults) => Assert.True(!a_Faults.Any(), string.Join("\n", a_Faults));
}
