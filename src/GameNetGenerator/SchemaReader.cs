using System.Linq;
using System.Text.RegularExpressions;

namespace Pobbles.GameNetGenerator;

/// <summary>Reads the part of the .proto language that the game server's catalogue uses: packages, messages, enums.</summary>
internal sealed class SchemaReader(string a_path, string a_text, ProtocolSchema a_schema)
{
    private static readonly Regex s_token = new(@"//[^\n]*|""[^""]*""|[\w.]+|[{}=;]|\S", RegexOptions.Compiled);

    private readonly string[] m_tokens = s_token.Matches(a_text).Cast<Match>()
        .Select(a_match => a_match.Value).Where(a_token => !a_token.StartsWith("//")).ToArray();
    private int m_next;
    private string m_package = "";

    public void Read()
    {
        while (m_next < m_tokens.Length)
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
                    m_package = Next();
                    Expect(";");
                    break;
                case "message": ReadMessage(""); break;
                case "enum": ReadEnum(""); break;
                default: throw Unexpected(word);
            }
        }
    }

    private void ReadMessage(string a_outer)
    {
        MessageSchema message = new(m_package, a_outer + Next());
        a_schema.Messages.Add(message);
        Expect("{");
        for (string word = Next(); word != "}"; word = Next())
        {
            switch (word)
            {
                case "message": ReadMessage(message.Name + "."); break;
                case "enum": ReadEnum(message.Name + "."); break;
                case "required": ReadField(message, FieldRule.Required); break;
                case "optional": ReadField(message, FieldRule.Optional); break;
                case "repeated": ReadField(message, FieldRule.Repeated); break;
                default: throw Unexpected(word);
            }
        }
        message.Fields.Sort((a_one, a_other) => a_one.Number.CompareTo(a_other.Number));
    }

    private void ReadField(MessageSchema a_message, FieldRule a_rule)
    {
        string type = Next();
        (string name, int number) = ReadNumbered();
        a_message.Fields.Add(new FieldSchema(a_rule, type, name, number));
    }

    private void ReadEnum(string a_outer)
    {
        EnumSchema schema = new(m_package, a_outer + Next());
        a_schema.Enums.Add(schema);
        Expect("{");
        while (m_tokens[m_next] != "}") schema.Members.Add(ReadNumbered());
        Expect("}");
    }

    private (string Name, int Number) ReadNumbered()
    {
        string name = Next();
        Expect("=");
        string number = Next();
        Expect(";");
        return int.TryParse(number, out int value) ? (name, value) : throw Unexpected(number);
    }

    private string Next() => m_next < m_tokens.Length ? m_tokens[m_next++] : throw Unexpected("the end of the file");

    private void Expect(string a_token)
    {
        string found = Next();
        if (found != a_token) throw Unexpected(found);
    }

    private SchemaException Unexpected(string a_found) => new($"{a_path}: unexpected {a_found} after {string.Join(" ", m_tokens.Take(m_next).Reverse().Skip(1).Take(4).Reverse())}");
}
