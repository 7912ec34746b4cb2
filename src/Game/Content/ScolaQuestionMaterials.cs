namespace Pobbles.Game;

/// <summary>A word, image, video or input field. A question's content is a list of these.</summary>
public abstract class ScolaQuestionMaterial
{
    public abstract string toString();

    public override string ToString() => toString();
}

public sealed class ScolaQuestionTextMaterial(
    string a_Text,
    bool a_IsBold,
    bool a_IsItalic = false,
    bool a_IsSubscript = false,
    bool a_IsSuperscript = false
) : ScolaQuestionMaterial
{
    public string text { get; } = a_Text;
    public bool isBold { get; } = a_IsBold;
    public bool isItalic { get; } = a_IsItalic;
    public bool isSubscript { get; } = a_IsSubscript;
    public bool isSuperscript { get; } = a_IsSuperscript;

    public override string toString() => text;
}

public sealed class ScolaQuestionImageMaterial(string a_Uri, int a_Width, int a_Height) : ScolaQuestionMaterial
{
    /// <summary>The picture's name inside the package.</summary>
    public string uri { get; } = a_Uri;
    public int width { get; } = a_Width;
    public int height { get; } = a_Height;

    public override string toString() => $"{uri}:{width}x{height}";
}

/// <summary>Which characters an input field accepts.</summary>
public enum CharacterValidation
{
    None,
    Integer,
    Decimal,
    Alphanumeric,
    Name,
}

/// <summary>The on-screen keyboard to show for an input field.</summary>
public enum TouchScreenKeyboardType
{
    Default = 0,
    NumbersAndPunctuation = 2,
    NumberPad = 4,
}

public sealed class ScolaQuestionInputFieldMaterial(
    string a_Id,
    CharacterValidation a_CharacterValidation,
    float a_Width,
    TouchScreenKeyboardType a_KeyboardType,
    string a_InputFormat
) : ScolaQuestionMaterial
{
    public string id { get; } = a_Id;
    public float width { get; } = a_Width;
    public CharacterValidation characterValidation { get; } = a_CharacterValidation;
    public TouchScreenKeyboardType touchScreenKeyboardType { get; } = a_KeyboardType;

    /// <summary>"?" marks where the child types: "?/?" is a fraction of two fields.</summary>
    public string inputFormat { get; } = a_InputFormat == "" ? "?" : a_InputFormat;

    public override string toString() => $"[{inputFormat}]";
}

public sealed class ScolaQuestionMaterial_Video(string a_VideoURL) : ScolaQuestionMaterial
{
    public string VideoURL { get; } = a_VideoURL;

    public override string toString() => $"[VideoURL:{VideoURL}]";
}

/// <summary>A worked solution. A response condition refers to it by its id.</summary>
public sealed record ScolaSolutionMaterial(string id, ScolaQuestionMaterial[]? solutionMaterials);

/// <summary>One choice of a multiple-choice question, and the explanation shown if it is chosen and wrong.</summary>
public sealed record ScolaQuestionMCAnswerData(
    string id,
    ScolaQuestionMaterial[]? answerMaterials,
    ScolaQuestionMaterial[]? explanationMaterials
);
