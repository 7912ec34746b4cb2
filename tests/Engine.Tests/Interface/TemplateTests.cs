/*
 * Checks how XML templates become objects: how names and attributes fill the fields of a
 * component, what faults report, which of several files wins, and how objects of the world are
 * placed. The constructor defines Card and, built on it, ShopRow, whose name matches the component
 * class that receives the values. Tests then create objects through Show or Templates.Make and
 * read them back through the properties of ShopRow. Templates is static, so a test that changes
 * its settings has to put them back.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

/// <summary>
/// Receives what the template provides. Nothing in the class assigns the fields; they are matched
/// by name without the m_ prefix, so m_Title takes the Text named Title and m_Keys the buttons
/// inside the Row named Keys. Renaming a field therefore breaks the markup.
/// </summary>
public sealed class ShopRow : Component
{
    Text m_Title;
    /// <summary>
    /// Nullable, so a template without an Image named Picture is accepted. The lack of m_Title,
    /// which is not nullable, is a fault.
    /// </summary>
    Image? m_Picture;
    Button[] m_Keys;

    [Authored]
    Vector2 m_Range;

    [Authored]
    int? m_Count;

    [Authored]
    EngineEvent<int> m_Buy = new();
    SceneObject m_Elsewhere;

    public Text Title => m_Title;
    public Image? Picture => m_Picture;
    public Button[] Keys => m_Keys;
    public (Vector2, int?) Numbers => (m_Range, m_Count);
    public SceneObject Elsewhere => m_Elsewhere;
    public EngineEvent<int> Bought => m_Buy;
    public List<int> Sold { get; } = [];

    /// <summary>
    /// Called only through its name in the markup. In buy="Sell; Sell 7" the first entry passes on
    /// the raised number and the second its own 7.
    /// </summary>
    void Sell(int a_Count) => Sold.Add(a_Count);
}

[Collection("Engine")]
public class TemplateTests : InterfaceTest
{
    public TemplateTests()
    {
        Templates.Define(
            "Card",
            """<Image colour="White" title="Nothing" picture=""> <Text name="Title">{title}</Text> <Image name="Picture" if="{picture}" sprite="Icons/{picture}"/> <Slot/> </Image>"""
        );
        // The Row goes where Card has its Slot. The range stands here and the count where the
        // template is used, so m_Range and m_Count are filled from two different levels. No
        // picture is passed, and the test expects that Image to be left out.
        Templates.Define("ShopRow", """<Card title="Hut" range="2 5"> <Row name="Keys"> <Button/> <Button/> </Row> </Card>""");
    }

    [Fact]
    public void AFileFillsTheFieldsOfItsClassByName()
    {
        ShopRow row = Show(
                """<Object place="fill"> <Object name="Island"/> <ShopRow count="3" elsewhere="Island" buy="Sell; Sell 7">  </ShopRow> </Object>"""
            )
            .Below<ShopRow>()!;
        row.Bought.Raise(4);
        Assert.Equal("Hut", row.Title.Value);
        Assert.Null(row.Picture);
        Assert.Equal(2, row.Keys.Length);
        Assert.Equal((new Vector2(2, 5), 3), row.Numbers);
        Assert.Equal("Island", row.Elsewhere.Name);
        Assert.Equal([4, 7], row.Sold);

        // The event of the copy must call Sell on the copy: raising 1 gives it 1 and 7, while the
        // first row keeps its two entries. Its Title must likewise be the Text below the copy.
        ShopRow copy = row.Owner.Copy(Screen).Get<ShopRow>()!;
        copy.Bought.Raise(1);
        Assert.Equal([1, 7], copy.Sold);
        Assert.Equal(2, row.Sold.Count);
        Assert.Same(copy.Owner, copy.Title.Owner.Parent);
    }

    [Theory]
    [InlineData("<Card titel=\"Hello\"/>", "Piece.xml(1): Piece has no 'titel' (did you mean 'title'?)")]
    [InlineData("<Card>\n  <Buton/>\n</Card>", "Piece.xml(2): no component and no template 'Buton' (did you mean 'Button'?)")]
    [InlineData("<Card>\n  <Text place=\"middle 0 0\"/>\n</Card>", "Piece.xml(2): place=\"middle 0 0\": expected")]
    [InlineData(
        "<Card>\n  <Text style=\"Titel\">Hi</Text>\n</Card>",
        "Piece.xml(2): style=\"Titel\": no style 'Titel' (did you mean 'Title'?)"
    )]
    [InlineData("<Card>\n  <Button click=\"Sumbit\"/>\n</Card>", "Piece.xml(2): click: no method 'Sumbit'")]
    [InlineData(
        "<Card>\n  <Image sprite=\"Icons/sta\"/>\n</Card>",
        "Piece.xml(2): sprite=\"Icons/sta\": no sprite Icons/sta.svg (did you mean 'Icons/star'?)"
    )]
    [InlineData("<Card>\n  <Row gap=\"wide\"/>\n</Card>", "Piece.xml(2): gap=\"wide\": expected one or two numbers")]
    [InlineData("<Card>\n  <Text>\n</Card>", "Piece.xml(3): ")]
    [InlineData("<Card>\n  <Text>{tittle}</Text>\n</Card>", "Piece.xml(2): no parameter '{tittle}'")]
    [InlineData("<Tip>\n  <Text name=\"Lable\"/>\n</Tip>", null)]
    public void FaultsNameThePlaceAndGuessWhatWasMeant(string a_Xml, string? a_Message)
    {
        Exception fault = Record.Exception(() => Show(a_Xml));
        if (a_Message == null)
            Assert.Null(fault);
        else
            Assert.StartsWith(a_Message, Assert.IsType<AssetException>(fault).Message);
    }

    [Fact]
    public void WhatMustBeThereIsAskedForAndAGameGoesOnWithoutIt()
    {
        // Replaces the definition from the constructor by one whose only Text is misspelt, so the
        // required Title is missing.
        Templates.Define("ShopRow", """<Object>  <Text name="Titel"/> <Object name="Elsewhere"/> </Object>""");
        Assert.StartsWith(
            "ShopRow.xml(1): ShopRow.m_Title needs a Text named 'Title' in here (did you mean 'Titel'?)",
            Assert.Throws<AssetException>(() => Templates.Make<ShopRow>(Screen)).Message
        );
        // Without Strict the same gap is logged as one error and the object is made all the same.
        // The setting is static, so the finally block restores it even if the assertion fails.
        Templates.Strict = false;
        try
        {
            Assert.NotNull(Templates.Make<ShopRow>(Screen));
        }
        finally
        {
            Templates.Strict = true;
        }
        Assert.Single(Lines, l => l.StartsWith("Error: ShopRow.xml(1)"));
    }

    [Fact]
    public void OfFilesWithTheSameNameTheNewestIsUsed()
    {
        // The newest file lies in the middle folder, so taking simply the first or the last one
        // found would fail. The dates are set by hand because the files are written within moments
        // of each other.
        foreach ((string folder, int year) in new[] { ("A", 2024), ("B", 2026), ("C", 2025) })
        {
            string file = Directory.CreateDirectory($"{Folders.UserData}/Templates/{folder}").FullName + "/Moved.xml";
            File.WriteAllText(file, $"<Text>{folder}</Text>");
            File.SetLastWriteTimeUtc(file, new(year, 1, 1));
        }
        Templates.AddFolder(Folders.UserData);
        Assert.Equal("B", Templates.Make("Moved", Screen).Get<Text>()!.Value);
    }

    [Fact]
    public void ThingsOfTheWorldAreWrittenTheSameWay()
    {
        Templates.Define(
            "Hut",
            """<Object at="1 2 3" turn="90" scale="2" layer="Things"> <Object name="Door" at="0 0 1"/> </Object>"""
        );
        SceneObject hut = Templates.Make("Hut");
        Assert.Null(hut.Rect);
        Assert.Equal("Things", hut.Layer);
        Vector3 door = hut.Find("Door")!.Position;
        // The door's own (0, 0, 1) becomes (0, 0, 2) by the scale and (2, 0, 0) by the quarter
        // turn, which added to (1, 2, 3) gives (3, 2, 3). Rounding removes the small error of the
        // turn.
        Assert.Equal((3f, 2f, 3f), (MathF.Round(door.X, 3), door.Y, MathF.Round(door.Z, 3)));
    }
}
