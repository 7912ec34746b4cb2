using System.Reflection;
using Pobbles.Economy;

namespace Pobbles.Game.Tests;

/// <summary>The shipped design tables obey every rule of <see cref="TableRules"/>, and a child can play them to the end.</summary>
[Collection("Engine")]
public sealed class TableTests : EngineTest
{
    public static TheoryData<string> AllRules => [.. typeof(TableRules).GetMethods(BindingFlags.Public | BindingFlags.Static).Select(a_Rule => a_Rule.Name)];

    [Theory]
    [MemberData(nameof(AllRules))]
    public void TheTablesObey(string a_Rule)
    {
        using DesignTables tables = new();
        var faults = (IEnumerable<string>)typeof(TableRules).GetMethod(a_Rule)!.Invoke(null, [tables])!;
        Assert.Equal("", string.Join("\n", faults));
    }

    [Fact]
    public void EveryCellCanBeRead()
    {
        using DesignTables tables = new();
        Assert.DoesNotContain(Lines, a_Line => a_Line.StartsWith("Error"));
    }
}
