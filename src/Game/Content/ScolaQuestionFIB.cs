/*
 * Turns the XML of a fill-in-the-blanks item into a run of texts and input fields, and keeps what
 * is typed into each blank. The constructor enters each usable blank twice: as a field in the
 * materials and as an empty answer in the dictionary. SetAnswer overwrites those answers; the
 * check before confirming, the scoring and the response JSON read them. Field sizes and keyboards
 * can depend on the response conditions, which the base constructor has read by then.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>A fill-in-the-blanks question.</summary>
public sealed class ScolaQuestionFIB : ScolaQuestion
{
    /// <summary>
    /// Five characters fill the minimum width (5 * 36 = 180), so shorter answers do not make a
    /// field narrower. The limit of 100 characters caps it at 3600.
    /// </summary>
    const float CHARACTER_WIDTH = 36;
    const float MIN_WIDTH = 180;
    const int MAX_CHARACTERS = 100;

    // The typed text by blank id, in reading order.
    OrderedDictionary<string, string> m_AnswersDict = [];

    public ScolaQuestionFIB(XElement a_Item, ScolaQuestionDifficulty a_Difficulty)
        : base(a_Item, a_Difficulty)
    {
        List<ScolaQuestionMaterial> materials = [];
        foreach (XElement blank in a_Item.Child("presentation").Elements("response_str"))
        {
            XElement rendering = blank.Child("render_fib");
            // The text goes in before its field, so the materials stay in reading order.
            materials.AddRange(QuestionXml.CreateMaterialListFromNode(rendering.Element("material")) ?? []);
            string id = blank.Value("ident");
            // Such an element adds only its text. It gets no field and no answer, so it cannot
            // hold up CanConfirmAnswer.
            if (id is "" or "#")
                continue;
            // The empty entry is what keeps the question unconfirmable until the blank is filled.
            // A repeated id throws, because both fields would write to one entry.
            if (!m_AnswersDict.TryAdd(id, ""))
                throw new InvalidDataException($"Two blanks have the id [{id}].");
            materials.Add(CreateInputField(id, rendering));
        }
        questionMaterials = [.. materials];
    }

    public ScolaQuestionMaterial[] questionMaterials { get; }

    public IReadOnlyDictionary<string, string> Answers => m_AnswersDict;

    /// <summary>
    /// An id that is not in the dictionary adds an entry, which then counts in the scoring and the
    /// JSON too.
    /// </summary>
    public void SetAnswer(string a_BlankId, string a_Answer) => m_AnswersDict[a_BlankId] = a_Answer;

    /// <summary>
    /// Spaces alone count as an answer. Without any blanks this is true, but no condition passes
    /// then.
    /// </summary>
    public override bool CanConfirmAnswer() => m_AnswersDict.Values.All(a_Answer => a_Answer != "");

    /// <summary>
    /// Values and ids are joined in the same order, so the parts match by position: "3~4" belongs
    /// to "a~b".
    /// </summary>
    public override string GetResponseJsonString() =>
        ResponseJson(string.Join('~', m_AnswersDict.Values), string.Join('~', m_AnswersDict.Keys));

    public override ScolaQuestionMaterial[]? GetExplanationMaterial() => null;

    public override void InjectQuestionResponseData(ScolaQuestionResponseCondition a_Stored)
    {
        // Replaces all answers. Without stored ones the dictionary is empty, so no condition
        // passes and the score is 0.
        m_AnswersDict = new(a_Stored.AnswersDict ?? []);
        CalculateScoreAndResponse();
    }

    protected override bool DoesPass(ScolaQuestionResponseCondition a_Condition) => a_Condition.DoesConditionsPass(m_AnswersDict);

    ScolaQuestionInputFieldMaterial CreateInputField(string a_Id, XElement a_Rendering)
    {
        CharacterValidation validation = ((string?)a_Rendering.Attribute("fibtype"))?.ToLowerInvariant() switch
        {
            "integer" => CharacterValidation.Integer,
            "decimal" => CharacterValidation.Decimal,
            "boolean" => CharacterValidation.Name,
            _ => CharacterValidation.None,
        };
        float characters;
        TouchScreenKeyboardType keyboard = TouchScreenKeyboardType.Default;
        if (a_Rendering.Attribute("maxchars") is { } declared)
        {
            // Text that is not a number leaves 0 here, which the check below raises to 1.
            _ = float.TryParse(declared.Value, NumberStyles.Float, CultureInfo.InvariantCulture, out characters);
        }
        else
        {
            string[] expected =
            [
                .. m_ResponseConditions.SelectMany(a_Condition => a_Condition.valuesToEqual).Select(a_Pair => a_Pair.Value),
            ];
            // The longest expected value of the whole question counts, not only this blank's.
            // DefaultIfEmpty keeps Max from throwing when there are no values.
            characters = expected.Select(a_Text => a_Text.Length).DefaultIfEmpty(0).Max();
            keyboard = KeyboardFor(string.Concat(expected));
        }
        // Written as a negation so that NaN, for which every comparison is false, is caught as
        // well.
        if (!(characters >= 1))
        {
            Log.Error(
                "No attribute [maxchars] found and could not calculate input field width from the correct answer. Using default input field width"
            );
            characters = 1;
        }
        // A format without "?" has no place to type, so it is replaced by a single field.
        string format = QuestionXml.getAnsFracRepString(a_Rendering.Element("material"));
        return new(
            a_Id,
            validation,
            Math.Max(MIN_WIDTH, Math.Min(characters, MAX_CHARACTERS) * CHARACTER_WIDTH),
            keyboard,
            format.Contains('?') ? format : "?"
        );
    }

    /// <summary>
    /// The order of the checks matters: "-1.5" gets the default keyboard for its minus sign, "1.5"
    /// the one with punctuation and "15" the number pad. Text with none of these characters gets
    /// the default.
    /// </summary>
    static TouchScreenKeyboardType KeyboardFor(string a_Expected)
    {
        if (a_Expected.Any(a_Character => char.IsAsciiLetter(a_Character) || a_Character == '-'))
            return TouchScreenKeyboardType.Default;
        if (a_Expected.AsSpan().ContainsAny('.', ','))
            return TouchScreenKeyboardType.NumbersAndPunctuation;
        return a_Expected.Any(char.IsAsciiDigit) ? TouchScreenKeyboardType.NumberPad : TouchScreenKeyboardType.Default;
    }
}
