using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>
/// Reads out any flowchart on its era's island, under the dialogue's class name: every block in turn, with a picture of each
/// line. The calls are left out, so it needs nothing of the island.
/// </summary>
sealed class Dialogues : GameExhibit
{
    public override IEnumerable<string> Names => Flowchart.All.Keys;

    /// <summary>Comes before a template of the same name.</summary>
    public override int Order => -1;

    protected override Era StartEra => EraCurrency.Eras.FirstOrDefault(a_Era => Name.Contains($"_{a_Era}_"), Era.StoneAge);

    protected override void Run()
    {
        SayBox box = DialogueManager.Instance!.SayBox;
        int count = 0;
        foreach (List<Statement> block in Flowchart.All[Name].Blocks.Values)
        {
            foreach ((int index, Statement statement) in block.Index())
            {
                if (statement is not Statement.Line line)
                    continue;
                box.Portrait.Show(
                    line.Speaker == null ? null : DialogueHelper.Character(line.Name),
                    DialogueHelper.EraOf(line.Speaker ?? 0)
                );
                box.Say(line.Text, line.Motion);
                Until(() => box.IsLineComplete);
                if (block.ElementAtOrDefault(index + 1) is Statement.Menu menu)
                    box.Ask([.. menu.Choices.Select(a_Choice => a_Choice.Text)]);
                Wait();
                Picture($"{++count:00}");
            }
        }
    }
}

/// <summary>Every speaker in the say box, in the middle of a line.</summary>
sealed class Speakers : GameExhibit
{
    protected override void Run()
    {
        SayBox box = DialogueManager.Instance!.SayBox;
        box.SetSkip(box.Hide);
        IEnumerable<Statement.Line> lines = Flowchart.All.Values.SelectMany(a_Flowchart => a_Flowchart.Lines);
        foreach (Statement.Line line in lines.Where(a_Line => a_Line.Speaker != null).DistinctBy(a_Line => a_Line.Name))
        {
            Character character = DialogueHelper.Character(line.Name);
            box.Portrait.Show(character);
            box.Say(line.Text, line.Motion);
            Wait(.8f);
            Picture(character.Model + character.Shade);
        }
    }
}
