namespace Pobbles.Servers;

/// <summary>Run by the build to generate the story quizzes from the question tables.</summary>
static class Program
{
    static void Main(string[] a_Arguments) => StoryQuizzes.Write(a_Arguments[0]);
}
