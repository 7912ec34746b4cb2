/*
 * Parses JSON text by recursive descent into dictionaries, lists, strings, doubles, booleans and
 * null. TryParseValue peeks at the next token and hands over to the parser for that kind, which
 * consumes the text itself; objects and arrays call back into TryParseValue for their contents.
 * All of them share one cursor, m_Index, and one nesting count, m_Depth. A false result means
 * malformed text and passes straight up to the caller, with the cursor left where parsing stopped.
 */
using System.Globalization;
using System.Text;

namespace Pobbles.Game;

public static partial class MiniJSON
{
    enum Token
    {
        /// <summary>
        /// Stands for both the end of the text and a character that starts no token.
        /// </summary>
        None,
        CurlyOpen,
        CurlyClose,
        SquaredOpen,
        SquaredClose,
        Colon,
        Comma,
        String,
        Number,
        True,
        False,
        Null,
    }

    /// <summary>
    /// The cursor is part of this struct, so pass it by reference: a copy would advance on its own.
    /// </summary>
    ref struct Reader(ReadOnlySpan<char> a_Json)
    {
        readonly ReadOnlySpan<char> m_Json = a_Json;
        int m_Index;
        int m_Depth;

        /// <summary>
        /// Only peeks, so the value can still be parsed afterwards. The literal null counts as a
        /// value.
        /// </summary>
        public bool StartsValue =>
            LookAhead() is not (Token.None or Token.CurlyClose or Token.SquaredClose or Token.Colon or Token.Comma);

        /// <summary>
        /// Test the returned bool and not a_Value: the literal null succeeds with a null value, and
        /// a failed object or array leaves its partly filled container there.
        /// </summary>
        public bool TryParseValue(out object? a_Value)
        {
            a_Value = null;
            switch (LookAhead())
            {
                case Token.CurlyOpen:
                    return TryParseObject(out a_Value);
                case Token.SquaredOpen:
                    return TryParseArray(out a_Value);
                case Token.String:
                    bool isText = TryParseString(out string text);
                    a_Value = text;
                    return isText;
                case Token.Number:
                    return TryParseNumber(out a_Value);
                case Token.True:
                    NextToken();
                    a_Value = true;
                    return true;
                case Token.False:
                    NextToken();
                    a_Value = false;
                    return true;
                case Token.Null:
                    NextToken();
                    return true;
                default:
                    return false;
            }
        }

        bool TryParseObject(out object? a_Value)
        {
            Dictionary<string, object?> members = [];
            a_Value = members;
            if (!TryEnter())
                return false;
            // SkipCommas only peeks at the closing brace; Leave consumes it. At the end of the
            // text the token is None, which ends the loop with a failure.
            for (Token next = SkipCommas(); next != Token.CurlyClose; next = SkipCommas())
            {
                // The order of these calls is the grammar: name, colon, value. Each one moves the
                // cursor for the next.
                if (
                    next == Token.None
                    || !TryParseString(out string name)
                    || NextToken() != Token.Colon
                    || !TryParseValue(out object? value)
                )
                {
                    return false;
                }
                // If a name occurs twice, the last value wins.
                members[name] = value;
            }
            Leave();
            return true;
        }

        bool TryParseArray(out object? a_Value)
        {
            List<object?> elements = [];
            a_Value = elements;
            if (!TryEnter())
                return false;
            while (SkipCommas() != Token.SquaredClose)
            {
                // Also ends the loop for unterminated text, because None starts no value.
                if (!TryParseValue(out object? element))
                    return false;
                elements.Add(element);
            }
            Leave();
            return true;
        }

        /// <summary>
        /// Consumes the opening bracket and counts the level. Without the limit, deeply nested text
        /// could exhaust the stack, since each level is a recursive call.
        /// </summary>
        bool TryEnter()
        {
            NextToken();
            return ++m_Depth <= MAX_DEPTH;
        }

        /// <summary>
        /// Called only after the closing bracket has been seen. The depth therefore counts open
        /// containers, not all containers so far.
        /// </summary>
        void Leave()
        {
            NextToken();
            m_Depth--;
        }

        /// <summary>Missing and extra commas are tolerated.</summary>
        Token SkipCommas()
        {
            Token next;
            while ((next = LookAhead()) == Token.Comma)
                NextToken();
            return next;
        }

        bool TryParseString(out string a_Text)
        {
            a_Text = "";
            // Allocated only if the string contains an escape.
            StringBuilder? escaped = null;
            SkipWhitespace();
            // Steps over the opening quote.
            m_Index++;
            while (m_Index < m_Json.Length)
            {
                // Jumps to the next quote or backslash; finding neither means that the string is
                // not closed.
                int length = m_Json[m_Index..].IndexOfAny('"', '\\');
                if (length < 0)
                    return false;
                ReadOnlySpan<char> plain = m_Json.Slice(m_Index, length);
                m_Index += length + 1;
                if (m_Json[m_Index - 1] == '"')
                {
                    // A string without escapes is made directly from the text. With escapes, the
                    // builder already holds everything up to the last one: for a\tb it has "a" and
                    // a tab, and "b" is added here.
                    a_Text = escaped == null ? plain.ToString() : escaped.Append(plain).ToString();
                    return true;
                }
                escaped = (escaped ?? new StringBuilder()).Append(plain);
                if (!TryParseEscape(escaped))
                    return false;
            }
            // Reached when the text ends right after the opening quote or after an escape.
            return false;
        }

        /// <summary>
        /// Expects the cursor just after the backslash and leaves it after the escape. An unknown
        /// letter adds nothing, and parsing continues.
        /// </summary>
        bool TryParseEscape(StringBuilder a_Text)
        {
            if (m_Index == m_Json.Length)
                return false;

            char escaped = m_Json[m_Index++];
            switch (escaped)
            {
                case '"' or '\\' or '/':
                    a_Text.Append(escaped);
                    break;
                case 'b':
                    a_Text.Append('\b');
                    break;
                case 'f':
                    a_Text.Append('\f');
                    break;
                case 'n':
                    a_Text.Append('\n');
                    break;
                case 'r':
                    a_Text.Append('\r');
                    break;
                case 't':
                    a_Text.Append('\t');
                    break;
                case 'u':
                    // One UTF-16 code unit; a surrogate pair arrives as two escapes.
                    if (m_Json.Length - m_Index < 4)
                        return false;
                    ReadOnlySpan<char> digits = m_Json.Slice(m_Index, 4);
                    // The style admits hex digits only, without sign or spaces, so 0041 gives the
                    // letter A.
                    if (!ushort.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out ushort unit))
                        return false;
                    a_Text.Append((char)unit);
                    m_Index += 4;
                    break;
            }
            return true;
        }

        bool TryParseNumber(out object? a_Value)
        {
            SkipWhitespace();
            ReadOnlySpan<char> rest = m_Json[m_Index..];
            // Takes the longest run of characters that can occur in a number and leaves the
            // grammar to double.TryParse. From "1.5e3," it takes 1.5e3 and yields 1500, while
            // "1-2" is taken whole and fails.
            int length = rest.IndexOfAnyExcept("0123456789+-.eE");
            ReadOnlySpan<char> digits = length < 0 ? rest : rest[..length];
            m_Index += digits.Length;
            bool isNumber = double.TryParse(digits, NumberStyles.Float, CultureInfo.InvariantCulture, out double number);
            // Whole numbers become double too, so code that wants an int has to convert.
            a_Value = number;
            return isNumber;
        }

        Token LookAhead()
        {
            int index = m_Index;
            Token token = NextToken();
            m_Index = index;
            return token;
        }

        /// <summary>
        /// Consumes only the first character of a string or number. TryParseValue therefore uses
        /// LookAhead, which puts the cursor back so that the value's own parser starts at the
        /// beginning.
        /// </summary>
        Token NextToken()
        {
            SkipWhitespace();
            ReadOnlySpan<char> rest = m_Json[m_Index..];
            if (rest.IsEmpty)
                return Token.None;

            (Token token, int length) = rest[0] switch
            {
                '{' => (Token.CurlyOpen, 1),
                '}' => (Token.CurlyClose, 1),
                '[' => (Token.SquaredOpen, 1),
                ']' => (Token.SquaredClose, 1),
                ':' => (Token.Colon, 1),
                ',' => (Token.Comma, 1),
                '"' => (Token.String, 1),
                '-' or (>= '0' and <= '9') => (Token.Number, 1),
                'f' when rest.StartsWith("false") => (Token.False, 5),
                't' when rest.StartsWith("true") => (Token.True, 4),
                'n' when rest.StartsWith("null") => (Token.Null, 4),
                _ => (Token.None, 0),
            };
            // An unknown character has length 0, so the cursor stays on it and the next call gives
            // None again.
            m_Index += length;
            return token;
        }

        void SkipWhitespace()
        {
            int skipped = m_Json[m_Index..].IndexOfAnyExcept(" \t\n\r");
            // A negative result means that only whitespace is left, so the cursor goes to the end.
            m_Index = skipped < 0 ? m_Json.Length : m_Index + skipped;
        }
    }
}
