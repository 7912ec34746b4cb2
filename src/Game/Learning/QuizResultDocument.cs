/*
 * Extracts the score and chosen answers of each quiz item from result XML. Read walks to the items
 * and passes each one to ConditionOf, which returns null for an item it cannot use, so one bad
 * item does not discard the others.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>Parses the XML in which the learning server stores the answers of a quiz attempt.</summary>
static class QuizResultDocument
{
    /// <summary>
    /// Returns the answers by question ID, or null if there are none or the XML is malformed. Throws if the text is empty.
    /// </summary>
    public static Dictionary<string, ScolaQuestionResponseCondition>? Read(string a_Text)
    {
        // Empty text throws, whereas malformed XML is logged and returns null, so callers must
        // handle both outcomes.
        if (a_Text == "")
            throw new UnreadableReply("The attempt has no results.");
        Dictionary<string, ScolaQuestionResponseCondition> conditions = [];
        try
        {
            // Only the first section of the first assessment is read.
            IEnumerable<XElement> items = QuestionXml
                .Parse(a_Text)
                .Elements("questestinterop")
                .Elements("assessment")
                .Take(1)
                .Elements("section")
                .Take(1)
                .Elements("item");
            foreach (XElement item in items)
            {
                if (item.Attribute("ident")?.Value is { } id && ConditionOf(item, id) is { } condition)
                {
                    // If an ident occurs twice, the first usable item wins.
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
        // A missing score, or one that is no whole number such as "7.5", drops the item.
        if (!int.TryParse(a_Item.Attribute("ld_score")?.Value, CultureInfo.InvariantCulture, out int score))
            return null;
        if (a_Item.Element("response") == null)
            return null;
        Dictionary<string, string> answers = [];
        foreach (XElement response in a_Item.Elements("response"))
        {
            XElement? choice = response.Element("choice");
            string id = response.Attribute("id")?.Value ?? "";
            string choiceId = choice?.Attribute("id")?.Value ?? "";
            string answer = choice?.Element("text")?.Value ?? "";
            // An incomplete response is skipped, but its item is still returned, possibly with no
            // answers. For a repeated response ID the first answer stays.
            if (id != "" && choiceId != "" && answer != "")
                answers.TryAdd(id, answer);
        }
        return new("<unknown title>", a_Id, [.. answers], score, answers);
    }
}
