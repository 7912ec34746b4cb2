namespace Pobbles.Servers;

/// <summary>The build runs this library to write the story quizzes from the question tables.</summary>
static class Program
{
    static void Main(string[] a_Arguments) => StoryQuizzes.Write(a_Arguments[0]);
}
