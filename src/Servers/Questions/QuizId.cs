using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>Why questions are given.</summary>
enum QuizKind
{
    /// <summary>The next step of a child's learning journey, from one subtopic.</summary>
    Journey = 'J',

    /// <summary>A look at a whole topic.</summary>
    Assessment = 'A',

    /// <summary>A mixture of topics to practise.</summary>
    Exercise = 'E',
    Tournament = 'T',

    /// <summary>Not a quiz but a lesson: questions of a subtopic with their answers worked out.</summary>
    Lesson = 'L',
}

/// <summary>
/// Names a quiz completely: the same id always gives the same questions, so no quiz has to be kept.
/// </summary>
/// <param name="Code">The subtopic, topic, exercise or grade.</param>
/// <param name="Number">Another number gives other questions.</param>
sealed partial record QuizId(QuizKind Kind, string Code, int Number)
{
    public static QuizId? Parse(string a_Text)
    {
        Match match = Form().Match(a_Text);
        return match.Success
            ? new(
                (QuizKind)match.Groups["kind"].Value[0],
                match.Groups["code"].Value,
                int.Parse(match.Groups["number"].Value, CultureInfo.InvariantCulture)
            )
            : null;
    }

    public override string ToString() => $"{(char)Kind}-{Code}-{Number}";

    /// <summary>The game hands ids of content on with braces around them.</summary>
    public string InBraces => $"{{{this}}}";

    public Random Chance => new(BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(ToString()))));

    [GeneratedRegex(@"^\{?(?<kind>[JAETL])-(?<code>[\w.]{1,16})-(?<number>\d{1,9})\}?$")]
    private static partial Regex Form();
}
