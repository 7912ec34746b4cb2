/*
 * Checks the story's flowcharts for faults that would otherwise appear during play. Check applies
 * a function to every chart in Flowchart.All and puts the chart's name before each fault, and
 * AssertNone fails with the whole list. Faults joins what BlockFaults, SpeakerFaults and
 * ClassFaults find. TheCheckFinds feeds small broken charts to the same Faults, to show that the
 * checks detect what they should. The other tests cover building names, the length of lines and
 * the places given in reader errors.
 */
using System.Reflection;
using System.Text.RegularExpressions;

namespace Pobbles.Game.Tests;

/// <summary>Checks every flowchart in assets/Story on its own and against its dialogue class.</summary>
public sealed class FlowchartTests : EngineTest
{
    const int MAX_WORDS_IN_TUTORIAL = 8;

    [Fact]
    public void EveryFlowchartFitsItsClass()
    {
        // Covers the opposite direction to Faults, which starts from a chart: a concrete dialogue
        // class without a chart would otherwise go unnoticed.
        IEnumerable<string> withoutFlowchart = typeof(Dialogue)
            .Assembly.GetTypes()
            .Where(a_Type =>
                a_Type.IsSubclassOf(typeof(Dialogue)) && !a_Type.IsAbstract && !Flowchart.All.ContainsKey(a_Type.Name)
            )
            .Select(a_Type => $"{a_Type.Name} has no flowchart");
        AssertNone([.. withoutFlowchart, .. Check(a_Flowchart => Faults(a_Flowchart, FindClass(a_Flowchart.Name)))]);
    }

    [Fact]
    public void EveryBuildingThatAFlowchartNamesExists()
    {
        BuildingsDatabase table = new SceneObject("Buildings").Add<BuildingsDatabase>();
        table.ImportCSVFromLocalResource();
        // Statements that name no building give null, as does a Show without one, and OfType drops
        // these before the lookup.
        AssertNone(
            Check(a_Flowchart =>
                a_Flowchart
                    .Statements.Select(a_Statement =>
                        a_Statement switch
                        {
                            Statement.Show show => show.BuildingTypeID,
                            Statement.EndIfBuilt end => end.BuildingTypeID,
                            _ => null,
                        }
                    )
                    .OfType<string>()
                    .Where(a_TypeID => table.GetData(a_TypeID) == null)
            )
        );
    }

    /// <summary>
    /// Each row needs its own fault to be among those found, not to be the sole one: a chart with
    /// just [start] also lacks the [LeaveIsland] block that AgeChoiceDialogue expects.
    /// </summary>
    [Theory]
    [InlineData("[start]\n-> nowhere", "no block [nowhere]")]
    [InlineData("[start]\n1 Zippy: Hello.", "[start] leads nowhere")]
    [InlineData("[start]\ncall Fly\nend", "cannot call Fly")]
    [InlineData("[start]\ncall ShowCharacter Zippy\nend", "cannot call ShowCharacter")]
    [InlineData("[start]\nend", "no block [LeaveIsland]")]
    [InlineData("[start]\nend\n[Lost]\nend", "nothing starts [Lost]")]
    [InlineData("[start]\n1 Zappy: Hello.\nend", "no speaker Zappy")]
    [InlineData("[start]\n1 Zippy (Fly): Hello.\nend", "no motion Fly")]
    [InlineData("[start]\n1 Zippy: Hello.\n1 Treeny: Hello.\nend", "speaker 1 has several names")]
    public void TheCheckFinds(string a_Blocks, string a_Fault) =>
        Assert.Contains(
            Faults(FlowchartReader.Read("", "== Test\n" + a_Blocks)[0], typeof(AgeChoiceDialogue)),
            a_Found => a_Found.Contains(a_Fault)
        );

    [Fact]
    public void EveryLineFitsTheSayBoxAndTheTutorialKeepsThemShort()
    {
        SayBox box = Templates.Make<SayBox>();
        // The portrait is shown and a frame is run before anything is measured, so that the text
        // area has the width it gets beside a speaker.
        box.Portrait.Show(DialogueHelper.Character("Zippy"));
        box.Say("", "");
        FrameLoop.Step();
        Typewriter typewriter = box.Owner.Below<Typewriter>()!;
        Text text = typewriter.Get<Text>()!;
        AssertNone(
            Check(a_Flowchart => a_Flowchart.Lines.Where(a_Line => IsTooLong(a_Flowchart, a_Line)).Select(a_Line => a_Line.Text))
        );

        bool IsTooLong(Flowchart a_Flowchart, Statement.Line a_Line)
        {
            // The same box is used for all lines. Complete follows Type so that the full line is
            // measured and not the part typed so far.
            typewriter.Type(a_Line.Text);
            typewriter.Complete();
            bool isWordy = a_Flowchart.Name.Contains("StartingTutorial") && a_Line.Text.Split(' ').Length > MAX_WORDS_IN_TUTORIAL;
            // Two typeset lines are the limit. In the tutorial, eight words separated by spaces
            // still pass and nine do not, even if they would fit.
            return isWordy || text.Typeset(text.Owner.Rect!.Area.Width).Lines.Count > 2;
        }
    }

    [Theory]
    [InlineData("[start]", "story.txt(1)")]
    [InlineData("== A\n[start]\nZippy says hello", "story.txt(3)")]
    [InlineData("== A\n[start]\n\n[start]", "story.txt(4)")]
    public void AFaultyFileIsReportedWithItsLine(string a_Text, string a_Place) =>
        Assert.StartsWith(a_Place, Assert.Throws<AssetException>(() => FlowchartReader.Read("story.txt", a_Text)).Message);

    static IEnumerable<string> Check(Func<Flowchart, IEnumerable<string>> a_Faults) =>
        Flowchart.All.Values.SelectMany(a_Faults, (a_Flowchart, a_Fault) => $"{a_Flowchart.Name}: {a_Fault}");

    static void AssertNone(IEnumerable<string> a_Faults)
    {
        string faults = string.Join('\n', a_Faults);
        Assert.True(faults == "", faults);
    }

    /// <summary>
    /// Chart and class are tied by name alone, within the namespace of Dialogue. Null, for a name
    /// without a class, becomes the fault "no class".
    /// </summary>
    static Type? FindClass(string a_Name) => typeof(Dialogue).Assembly.GetType($"{typeof(Dialogue).Namespace}.{a_Name}");

    static IEnumerable<string> Faults(Flowchart a_Flowchart, Type? a_Class) =>
        [
            .. BlockFaults(a_Flowchart),
            .. SpeakerFaults(a_Flowchart),
            .. a_Class == null ? ["no class"] : ClassFaults(a_Flowchart, a_Class),
        ];

    static IEnumerable<string> BlockFaults(Flowchart a_Flowchart)
    {
        // Except also removes duplicates, so a missing block is reported once however many
        // statements lead to it.
        foreach (string target in Targets(a_Flowchart).Except(a_Flowchart.Blocks.Keys))
            yield return $"no block [{target}]";
        foreach ((string name, List<Statement> block) in a_Flowchart.Blocks)
        {
            // The last statement must be a Call, a Jump or a Menu. A Branch in last place is a
            // fault, and so is an empty block, for which LastOrDefault gives null.
            if (block.LastOrDefault() is not (Statement.Call or Statement.Jump or Statement.Menu))
                yield return $"[{name}] leads nowhere";
        }
    }

    static IEnumerable<string> SpeakerFaults(Flowchart a_Flowchart)
    {
        // Grouped by speaker number across the whole chart, since a number must stand for the same
        // name throughout. Lines without a speaker are passed over.
        foreach (
            IGrouping<int?, Statement.Line> lines in a_Flowchart
                .Lines.Where(a_Line => a_Line.Speaker != null)
                .GroupBy(a_Line => a_Line.Speaker)
        )
        {
            if (lines.DistinctBy(a_Line => a_Line.Name).Count() > 1)
                yield return $"speaker {lines.Key} has several names";
            string name = lines.First().Name;
            // A name that is one word in braces, such as {name}, is accepted without a character
            // of that name.
            if (DialogueHelper.Find(name) == null && !Regex.IsMatch(name, @"^\{\w+\}$"))
                yield return $"no speaker {name}";
            // Motions belong to the model of the character, so a motion known for one speaker may
            // be a fault for another. The first name of the group decides the model, and a line
            // with an empty motion is not checked.
            Motions motions = Motions.For(ModelLibrary.Current.Kinds(DialogueHelper.Character(name).Model))!;
            foreach (Statement.Line line in lines.Where(a_Line => a_Line.Motion != "" && motions.Find(a_Line.Motion) == null))
                yield return $"{name} has no motion {line.Motion}";
        }
    }

    static IEnumerable<string> ClassFaults(Flowchart a_Flowchart, Type a_Class)
    {
        foreach (Statement.Call call in a_Flowchart.Statements.OfType<Statement.Call>())
        {
            // Resolve gives null both for an unknown method and for arguments that do not suit it:
            // Fly fails by name, ShowCharacter with just Zippy by its arguments.
            if (FlowchartCall.Resolve(a_Class, call) == null)
                yield return $"cannot call {call.Method} {string.Join(' ', call.Arguments)}";
        }
        // These are the blocks that the class starts from code. A renamed block or constant thus
        // shows up as a missing block.
        string[] messages = [.. Messages(a_Class)];
        foreach (string message in messages.Except(a_Flowchart.Blocks.Keys))
            yield return $"no block [{message}]";
        // A block is reachable through the two fixed names, a message of the class or a target
        // within the chart. Any other, like [Lost] in the test, could not run.
        string[] started = [Flowchart.START, Flowchart.FINISH_NOW, .. messages, .. Targets(a_Flowchart)];
        foreach (string block in a_Flowchart.Blocks.Keys.Except(started))
            yield return $"nothing starts [{block}]";
    }

    /// <summary>
    /// Used in both directions: every target must be a block, and a block may be justified by being
    /// a target. A new kind of statement that leads to a block has to be added here.
    /// </summary>
    static IEnumerable<string> Targets(Flowchart a_Flowchart) =>
        a_Flowchart.Statements.SelectMany(a_Statement =>
            a_Statement switch
            {
                Statement.Jump jump => [jump.Target],
                Statement.Branch branch => [branch.Target],
                Statement.Menu menu => menu.Choices.Select(a_Choice => a_Choice.Target),
                _ => [],
            }
        );

    /// <summary>The values of the static fields named MESSAGE..., each a string or an array, of the class and its bases.</summary>
    static IEnumerable<string> Messages(Type? a_Class)
    {
        if (a_Class == null)
            return [];
        // DeclaredOnly with the call for the base type visits each class once and also reaches
        // private fields of the bases, which a single GetFields on the derived class would leave
        // out. The recursion ends at the null above object.
        return a_Class
            .GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(a_Field => a_Field.Name.StartsWith("MESSAGE"))
            .Select(a_Field => a_Field.GetValue(null))
            .SelectMany(a_Value => a_Value as string[] ?? [(string)a_Value!])
            .Concat(Messages(a_Class.BaseType));
    }
}
