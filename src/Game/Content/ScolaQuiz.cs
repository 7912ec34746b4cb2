using System.Text;
using System.Xml.Linq;

namespace Pobbles.Game;

/// <summary>A quiz read from a question package: its questions and the child's progress through them.</summary>
public sealed partial class ScolaQuiz : ScolaContentBase
{
    OrderedDictionary<string, byte[]> m_ContentFiles = [];
    readonly List<ScolaQuestion> m_AvailableQuestions = [];
    readonly List<ScolaQuestion> m_AnsweredQuestions = [];

    /// <summary>The root's "ask" attribute: how many questions a guide draws from a pool. Null if the package is no pool.</summary>
    readonly int? m_QuestionsAskedOfPool;

    /// <param name="a_Text">The XML of the package's .qti file.</param>
    public ScolaQuiz(string a_Text, string a_Id, string a_Address)
        : base(a_Address, a_Id)
    {
        XElement root = QuestionXml.Parse(a_Text).Root!;
        if (int.TryParse((string?)root.Attribute("ask"), out int asked) && asked > 0)
            m_QuestionsAskedOfPool = asked;
        foreach (XElement section in root.DescendantsAndSelf("section"))
        {
            ScolaQuestionDifficulty difficulty = DifficultyOf(section.Value("title"));
            foreach (XElement item in section.Elements("item"))
            {
                ScolaQuestion question = ScolaQuestion.CreateFromXML(item, difficulty);
                // A question without choices would block the quiz, because the child cannot skip it.
                if (question is ScolaQuestionMC { mcAnswerData.Length: 0 })
                    Log.Error($"Question [{question.identifier}] has no answers to choose from and is left out.");
                else
                    m_AvailableQuestions.Add(question);
            }
        }
        Log.Info("Total quiz questions = " + m_AvailableQuestions.Count);
    }

    /// <summary>The question being shown.</summary>
    public ScolaQuestion? currentQuestion { get; private set; }

    /// <summary>
    /// Returns null if the package has no .qti file. Throws <see cref="InvalidDataException"/> if it is unreadable.
    /// </summary>
    public static ScolaQuiz? CreateFromZip(byte[] a_Package, string a_Id)
    {
        OrderedDictionary<string, byte[]> files = WithoutSharedFolder(ZipPackage.UnZipToMemory(a_Package));
        if (files.FirstOrDefault(a_File => a_File.Key.EndsWith(".qti")) is not { Key: { } name, Value: { } text })
        {
            Log.Error("Cannot find the .qti file in the quiz zip file!");
            return null;
        }
        ScolaQuiz quiz = new(Encoding.UTF8.GetString(text), a_Id, name) { m_ContentFiles = files };
        Log.Info($"Unzipped quiz! Quiz Id: {a_Id}.  Total files: {files.Count}.");
        return quiz;
    }

    static ScolaQuestionDifficulty DifficultyOf(string a_Title)
    {
        switch (a_Title.ToUpperInvariant())
        {
            case "LA":
                return ScolaQuestionDifficulty.Easy;
            case "MA":
                return ScolaQuestionDifficulty.Medium;
            case "HA":
                return ScolaQuestionDifficulty.Hard;
            default:
                Log.Error("Unable to determine section difficulty from section.title attribute");
                return ScolaQuestionDifficulty.Unknown;
        }
    }
}
