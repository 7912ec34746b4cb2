namespace Pobbles.Game;

/// <summary>A screen of the quiz player.</summary>
public abstract class QuizUIScreenBase : ScolaContentUIScreenBase
{
    protected QuizManager Player => Owner.Above<QuizManager>()!;
}
