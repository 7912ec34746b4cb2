/*
 * Checks how objects are written to JSON and filled from it by way of the serialization
 * attributes. Boat mixes private and public members, short names, an editor-only field, nested
 * objects and members without the attribute, so one round trip covers the rules together.
 */
namespace Pobbles.Game.Tests;

public sealed class JsonClassTests
{
    [PLXSerializableClass]
    sealed class Boat
    {
        [PLXSerializable]
        string m_Name = "";

        [PLXSerializable(ShortName = "e")]
        public Era Era { get; set; }

        [PLXSerializable(ShortName = "c")]
        public List<int> m_Cargo = [];

        /// <summary>
        /// Left out of the text encoded with the flags used below, but included by ToJSON, which is
        /// why the copy gets \"leaks\".
        /// </summary>
        [PLXSerializable(EditorOnly = true)]
        public string m_Notes = "";

        [PLXSerializable]
        public Boat[]? m_Tows;
        /// <summary>
        /// Without the attribute it is not written, yet it is filled when the text names it.
        /// </summary>
        public Dictionary<string, float> m_Prices = [];
        public string Name
        {
            get => m_Name;
            set => m_Name = value;
        }
        public int Length => 7;
    }

    [Fact]
    public void ObjectsComeBackFromTheirText()
    {
        Boat boat = new()
        {
            Name = "Ada",
            Era = Era.BronzeAge,
            m_Cargo = [1, 2],
            m_Notes = "leaks",
            m_Tows = [new() { Name = "Tub" }],
        };
        // The era is written as its number, 2, and follows the fields because it is a property.
        // The empty list and the null array are still written.
        Assert.Equal(
            """{"m_Name":"Ada","c":[1,2],"m_Tows":[{"m_Name":"Tub","c":[],"m_Tows":null,"e":0}],"e":2}""",
            MiniJSON.jsonEncode(boat, false, true)
        );
        Boat copy = new();
        MiniJSON.jsonDecodeClass(boat.ToJSON(), copy);
        Assert.Equal(("Ada", Era.BronzeAge, "leaks", "Tub"), (copy.Name, copy.Era, copy.m_Notes, copy.m_Tows![0].Name));
        Assert.Equal([1, 2], copy.m_Cargo);
        // The text \"4\" is converted to a number and the new list replaces the old one, so Single
        // holds. The read-only Length and the unknown sail are skipped without an error.
        MiniJSON.jsonDecodeClass("""{"e":3,"c":["4"],"m_Prices":{"oar":1.5},"Length":9,"sail":true}""", copy);
        Assert.Equal((Era.RenaissanceAge, 4, 1.5f), (copy.Era, copy.m_Cargo.Single(), copy.m_Prices["oar"]));
        // Text that cannot be converted to the element type throws instead of leaving a default.
        Assert.Throws<FormatException>(() => MiniJSON.jsonDecodeClass("""{"c":["four"]}""", copy));
    }
}
