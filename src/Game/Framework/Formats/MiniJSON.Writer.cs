/*
 * Turns a value tree into JSON text. A Writer holds one StringBuilder, and TrySerializeValue picks
 * the output by runtime type, calling the object and array methods, which call it back one level
 * deeper. A false result at any level is passed straight up and leaves partial text in the
 * builder, so ToString is meaningful only after the outermost call returned true. String escaping
 * sits outside the struct in AppendText, which works on any builder it is given.
 */
using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Text;

namespace Pobbles.Game;

public static partial class MiniJSON
{
    // Characters that need no escape: printable ASCII except the quote and the backslash.
    static readonly SearchValues<char> s_Plain = SearchValues.Create(
        string.Concat(Enumerable.Range(' ', '~' - ' ' + 1).Select(a_Unit => (char)a_Unit).Except("\"\\"))
    );

    /// <summary>
    /// The builder is never cleared, so use a new Writer for each document. Copies of the struct
    /// share the same builder.
    /// </summary>
    readonly struct Writer(bool a_Pretty, bool a_ExcludeEditorOnly)
    {
        /// <summary>
        /// Only the starting size; the builder grows beyond it as needed.
        /// </summary>
        const int BUILDER_CAPACITY = 2000;

        readonly StringBuilder m_Json = new(BUILDER_CAPACITY);
        readonly bool m_Pretty = a_Pretty;
        readonly bool m_ExcludeEditorOnly = a_ExcludeEditorOnly;

        public override string ToString() => m_Json.ToString();

        public bool TrySerializeValue(object? a_Value, int a_Depth)
        {
            switch (a_Value)
            {
                case null:
                    m_Json.Append("null");
                    return true;
                case string text:
                    SerializeString(text);
                    return true;
                case char character:
                    SerializeString(character.ToString());
                    return true;
                case IDictionary members:
                    // Containers are written at depths 0 to 511. One at depth 512 fails the whole
                    // encoding, which also ends the recursion for a structure that contains
                    // itself.
                    return a_Depth < MAX_DEPTH && TrySerializeObject(members, a_Depth);
                case IList elements:
                    return a_Depth < MAX_DEPTH && TrySerializeArray(elements, a_Depth);
                case bool flag:
                    m_Json.Append(flag ? "true" : "false");
                    return true;
                case Enum or IConvertible and not DateTime:
                    SerializeNumber(Convert.ToDouble(a_Value, CultureInfo.InvariantCulture));
                    return true;
                // The attribute is looked up without inheritance, so a subclass must carry it
                // itself to be written.
                case not null when a_Value.GetType().IsDefined(typeof(PLXSerializableClassAttribute), false):
                    return a_Depth < MAX_DEPTH && TrySerializeObject(ToDictionary(a_Value, m_ExcludeEditorOnly), a_Depth);
                default:
                    return false;
            }
        }

        bool TrySerializeObject(IDictionary a_Members, int a_Depth)
        {
            m_Json.Append('{');
            bool isFirst = true;
            foreach (DictionaryEntry member in a_Members)
            {
                Separate(isFirst);
                LineBreak();
                Indent(a_Depth + 1);
                if (!TrySerializeValue(member.Key, a_Depth + 1))
                    return false;
                m_Json.Append(':');
                if (!TrySerializeValue(member.Value, a_Depth + 1))
                    return false;
                isFirst = false;
            }
            LineBreak();
            Indent(a_Depth);
            m_Json.Append('}');
            return true;
        }

        bool TrySerializeArray(IList a_Elements, int a_Depth)
        {
            // A nested array starts on its own line, while a root array must not begin the text
            // with a line break. In pretty mode a root array of 1 and 2 gives the bracket, then
            // each number on its own line after one tab, then the closing bracket unindented.
            LineBreak(a_Depth > 0);
            Indent(a_Depth);
            m_Json.Append('[');
            bool isFirst = true;
            foreach (object? element in a_Elements)
            {
                Separate(isFirst);
                // A nested array writes its own break before its bracket, so a second one here
                // would leave an extra line.
                LineBreak(element is not (IDictionary or IList));
                Indent(a_Depth + 1);
                if (!TrySerializeValue(element, a_Depth + 1))
                    return false;
                isFirst = false;
            }
            LineBreak();
            Indent(a_Depth);
            m_Json.Append(']');
            return true;
        }

        void Separate(bool a_IsFirst)
        {
            if (!a_IsFirst)
                m_Json.Append(',');
        }

        void LineBreak(bool a_IsWanted = true)
        {
            if (m_Pretty && a_IsWanted)
                m_Json.Append('\n');
        }

        void Indent(int a_Depth)
        {
            if (m_Pretty)
                m_Json.Append('\t', a_Depth);
        }

        // Only 15 significant digits are kept, so long ids must be sent as strings.
        void SerializeNumber(double a_Value) =>
            m_Json.Append(double.IsFinite(a_Value) ? a_Value.ToString("G15", CultureInfo.InvariantCulture) : "null");

        void SerializeString(string a_Text) => AppendText(m_Json, a_Text);
    }

    /// <summary>Appends a quoted JSON string, escaping everything outside printable ASCII.</summary>
    internal static void AppendText(StringBuilder a_Json, string a_Text, string a_NumberFormat = "x4")
    {
        a_Json.Append('"');
        ReadOnlySpan<char> rest = a_Text;
        while (!rest.IsEmpty)
        {
            // The result is -1 when the rest needs no escape. For a"b it is first 1, so a is
            // copied, the quote is escaped and the loop goes on with b, where -1 ends it.
            int length = rest.IndexOfAnyExcept(s_Plain);
            a_Json.Append(length < 0 ? rest : rest[..length]);
            if (length < 0)
                break;
            _ = rest[length] switch
            {
                '"' => a_Json.Append("\\\""),
                '\\' => a_Json.Append(@"\\"),
                '\b' => a_Json.Append(@"\b"),
                '\f' => a_Json.Append(@"\f"),
                '\n' => a_Json.Append(@"\n"),
                '\r' => a_Json.Append(@"\r"),
                '\t' => a_Json.Append(@"\t"),
                char other => a_Json.Append(@"\u").Append(((int)other).ToString(a_NumberFormat)),
            };
            rest = rest[(length + 1)..];
        }
        a_Json.Append('"');
    }
}
