using System.Globalization;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>The answers of an attempt at a quiz, as the learning server keeps them: an XML text.</summary>
static class QuizResultDocument
{
    /// <summary>By the question's id; none when the text records none or is damaged, an error when there is no text.</summary>
    public static Dictionary<string, ScolaQuestionResponseCondition>? Read(string a_Text)
    {
        if (a_Text == "")
            throw new UnreadableReply("The attempt has no results.");
        Dictionary<string, ScolaQuestionResponseCondition> conditions = [];
        try
        {
            foreach (
                XElement item in QuestionXml
                    .Parse(a_Text)
                    .Elements("questestinterop")
                    .Elements("assessment")
                    .Take(1)
                    .Elements("section")
                    .Take(1)
                    .Elements("item")
            )
            {
                if (item.Attribute("ident")?.Value is { } id && ConditionOf(item, id) is { } condition)
                {
                    conditions.TryAdd(id, condition);
                }
            }
        }
        catch (InvalidDataException reason)
        {
            Log.Error($"The answers of an attempt cannot be read: {reason.Message}");
        }
        return conditions.Count == 0 ? null : conditions;
    }

    static ScolaQuestionResponseCondition? ConditionOf(XElement a_Item, string a_Id)
    {
        if (
            !int.TryParse(a_Item.Attribute("ld_score")?.Value, CultureInfo.InvariantCulture, out int score)
            || a_Item.Element("response") == null
        )
        {
            return null;
        }
        Dictionary<string, string> answers = [];
        foreach (XElement response in a_Item.Elements("response"))
        {
            XElement? choice = response.Element("choice");
            if (
                response.Attribute("id")?.Value is { Length: > 0 } id
                && choice?.Attribute("id")?.Value is { Length: > 0 }
                && choice.Element("text")?.Value is { Length: > 0 } answer
            )
            {
                answers.TryAdd(id, answer);
            }
        }
        return new("<unknown title>", a_Id, [.. answers], score, answers);
    }
}
