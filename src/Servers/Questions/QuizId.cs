using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Pobbles.Servers;

/// <summary>The purpose of a quiz; the value is the first letter of its id.</summary>
enum QuizKind
{
    /// <summary>The next step of a child's learning journey, from one subtopic.</summary>
    Journey = 'J',

    /// <summary>A test of a whole topic.</summary>
    Assessment = 'A',

    /// <summary>A mixture of topics to practise.</summary>
    Exercise = 'E',
    Tournament = 'T',

    /// <summary>The lesson of a subtopic.</summary>
    Lesson = 'L',
}

/// <summary>
/// Identifies a quiz. The same id and tables always give the same questions, so quizzes are not stored.
/// </summary>
/// <param name="Code">The subtopic, topic, exercise or grade.</param>
/// <param name="Number">Selects the questions. Journey quizzes with consecutive numbers avoid each other's questions.</param>
sealed partial record QuizId(QuizKind Kind, string Code, int Number)
{
    public static QuizId? Parse(string a_Text)
    {
        Match match = IdPattern().Match(a_Text);
        return match.Success
            ? new(
                (QuizKind)match.Groups["kind"].Value[0],
                match.Groups["code"].Value,
                int.Parse(match.Groups["number"].Value, CultureInfo.InvariantCulture)
            )
            : null;
    }

    public override string ToString() => $"{(char)Kind}-{Code}-{Number}";

    /// <summary>The form in which the game passes content ids.</summary>
    public string InBraces => $"{{{this}}}";

    /// <summary>A random generator seeded with this id.</summary>
    public Random NewRandom() => new(BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(ToString()))));

    [GeneratedRegex(@"^\{?(?<kind>[JAETL])-(?<code>[\w.]{1,16})-(?<number>\d{1,9})\}?$")]
    private static partial Regex IdPattern();
}
