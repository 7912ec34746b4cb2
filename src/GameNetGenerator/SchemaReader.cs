/*
 * Turns the text of one .proto file into MessageSchema and EnumSchema objects, which it adds to
 * the ProtocolSchema it was given. The text is cut into tokens at construction, and Read walks
 * them once, with all methods sharing one position that only moves forward. Field types are kept
 * as written for ProtocolSchema.Resolve to look up, so a field may name a type that is declared
 * further down.
 */
using System.Linq;
using System.Text.RegularExpressions;

namespace Pobbles.GameNetGenerator;

/// <summary>
/// Parses the subset of the .proto language that the game server's protocol uses: packages, messages and enums.
/// </summary>
internal sealed class SchemaReader(string a_Path, string a_Text, ProtocolSchema a_Schema)
{
    /// <summary>
    /// The order of the alternatives matters: comments and strings come first, so "//" inside a
    /// string does not begin a comment. The final \S turns any other character into a token of its
    /// own, so that it is reported instead of skipped.
    /// </summary>
    static readonly Regex s_Token = new(@"//[^\n]*|""[^""]*""|[\w.]+|[{}=;]|\S", RegexOptions.Compiled);

    readonly string[] m_Tokens = s_Token
        .Matches(a_Text)
        .Cast<Match>()
        .Select(a_Match => a_Match.Value)
        .Where(a_Token => !a_Token.StartsWith("//"))
        .ToArray();
    int m_Next;
    string m_Package = "";

    public void Read()
    {
        while (m_Next < m_Tokens.Length)
        {
            string word = Next();
            switch (word)
            {
                case "syntax":
                    Expect("=");
                    Next();
                    Expect(";");
                    break;
                case "import":
                    Next();
                    Expect(";");
                    break;
                case "package":
                    // Applies only to the types that follow, because each schema takes the package
                    // when it is created.
                    m_Package = Next();
                    Expect(";");
                    break;
                case "message":
                    ReadMessage("");
                    break;
                case "enum":
                    ReadEnum("");
                    break;
                default:
                    throw Unexpected(word);
            }
        }
    }

    void ReadMessage(string a_Outer)
    {
        // The name carries its outer messages: B inside A becomes "A.B", the form that Resolve and
        // IsIn compare.
        MessageSchema message = new(m_Package, a_Outer + Next());
        a_Schema.Messages.Add(message);
        Expect("{");
        for (string word = Next(); word != "}"; word = Next())
        {
            switch (word)
            {
                case "message":
                    ReadMessage(message.Name + ".");
                    break;
                case "enum":
                    ReadEnum(message.Name + ".");
                    break;
                case "required":
                    ReadField(message, FieldRule.Required);
                    break;
                case "optional":
                    ReadField(message, FieldRule.Optional);
                    break;
                case "repeated":
                    ReadField(message, FieldRule.Repeated);
                    break;
                default:
                    throw Unexpected(word);
            }
        }
        // Fields end up in ascending order of number, whatever their order in the text.
        message.Fields.Sort((a_One, a_Other) => a_One.Number.CompareTo(a_Other.Number));
    }

    void ReadField(MessageSchema a_Message, FieldRule a_Rule)
    {
        string type = Next();
        (string name, int number) = ReadNumbered();
        a_Message.Fields.Add(new FieldSchema(a_Rule, type, name, number));
    }

    void ReadEnum(string a_Outer)
    {
        EnumSchema schema = new(m_Package, a_Outer + Next());
        a_Schema.Enums.Add(schema);
        Expect("{");
        while (m_Tokens[m_Next] != "}")
            schema.Members.Add(ReadNumbered());
        Expect("}");
    }

    (string Name, int Number) ReadNumbered()
    {
        // Accepts exactly "name = number ;". A field option in brackets before the semicolon is
        // refused.
        string name = Next();
        Expect("=");
        string number = Next();
        Expect(";");
        return int.TryParse(number, out int value) ? (name, value) : throw Unexpected(number);
    }

    string Next() => m_Next < m_Tokens.Length ? m_Tokens[m_Next++] : throw Unexpected("the end of the file");

    void Expect(string a_Token)
    {
        string found = Next();
        if (found != a_Token)
            throw Unexpected(found);
    }

    /// <summary>
    /// The token just read is dropped and up to four before it are shown: in "message A { foo", the
    /// error names foo after "message A {".
    /// </summary>
    SchemaException Unexpected(string a_Found) =>
        new(
            $"{a_Path}: unexpected {a_Found} after {string.Join(" ", m_Tokens.Take(m_Next).Reverse().Skip(1).Take(4).Reverse())}"
        );
}
