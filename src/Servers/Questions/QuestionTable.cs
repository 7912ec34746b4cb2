/*
 * Parses a line-based table from an embedded resource into topics, their subtopics and their
 * question templates. The first word of a line is its keyword, and each line belongs to the topic,
 * subtopic or question most recently begun, so the order of lines matters. Read handles the two
 * outer levels and AddLine everything inside a subtopic.
 */
using System.Reflection;

namespace Pobbles.Servers;

/// <summary>Reads an embedded question table. Tables/README.md describes the format.</summary>
static class QuestionTable
{
    public static List<Topic> Read(string a_File, int a_Grade)
    {
        List<Topic> topics = [];
        using StreamReader reader = new(Assembly.GetExecutingAssembly().GetManifestResourceStream(a_File)!);
        // Blank lines and comments are counted too, so the number matches the line in the table
        // when it appears in an error message.
        for (int number = 1; reader.ReadLine()?.Trim() is { } line; number++)
        {
            if (line == "" || line.StartsWith('#'))
                continue;
            (string keyword, string text) = SplitFirstWord(line);
            (string id, string name) = SplitFirstWord(text);
            if (keyword == "topic")
                topics.Add(new(id, name, a_Grade));
            else if (keyword == "subtopic")
                topics[^1].Subtopics.Add(new(id, name, topics[^1]));
            else
                AddLine(topics[^1].Subtopics[^1], keyword, text, $"{a_File}, line {number}");
        }
        return topics;
    }

    static void AddLine(Subtopic a_Subtopic, string a_Keyword, string a_Text, string a_Place)
    {
        switch (a_Keyword)
        {
            case "aim":
                a_Subtopic.Aim = a_Text;
                break;
            case "standards":
                a_Subtopic.Standards = a_Text.Split(' ');
                break;
            case "idea":
                a_Subtopic.Idea = a_Text;
                break;
            case "show":
                a_Subtopic.IdeaPicture = a_Text;
                break;
            default:
                // "ask" begins a new question and is then stored in it like any other line. It
                // therefore has to come before the question's other lines.
                if (a_Keyword == "ask")
                    a_Subtopic.Questions.Add(new(a_Place));
                a_Subtopic.Questions[^1].Add(a_Keyword, a_Text);
                break;
        }
    }

    static (string Word, string Text) SplitFirstWord(string a_Text)
    {
        string[] parts = a_Text.Split(' ', 2, StringSplitOptions.TrimEntries);
        // A keyword alone on its line gets an empty text, not null.
        return (parts[0], parts.ElementAtOrDefault(1) ?? "");
    }
}
