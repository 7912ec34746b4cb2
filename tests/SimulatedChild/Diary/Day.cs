namespace Pobbles.SimulatedChild;

/// <summary>One day in one era. Balances are those of the evening.</summary>
sealed class Day(Era a_Era, DateTime a_Date)
{
    public Era Era => a_Era;
    public DateTime Date => a_Date;
    public int Level { get; set; }
    public int Coins { get; set; }
    public int Wisdom { get; set; }
    public int Energy { get; set; }
    public int Buildings { get; set; }
    public int Creatures { get; set; }
    public int Quests { get; set; }
    public int Challenges { get; set; }

    /// <summary>Actions that moved the game on; collecting, quizzes and mini-games do not count.</summary>
    public int Steps { get; set; }
    public double PlayedSeconds { get; set; }
    public double IdleSeconds { get; set; }
    public double LongestIdle { get; set; }

    /// <summary>How often the child did each thing, by its verb.</summary>
    public Dictionary<string, int> Actions { get; } = [];

    /// <summary>The seconds that each thing took, with all that followed from it.</summary>
    public Dictionary<string, int> SecondsBy { get; } = [];

    /// <summary>The coins and the wisdom gained, by the verb of the action that brought them.</summary>
    public Dictionary<string, int> CoinsBy { get; } = [];
    public Dictionary<string, int> WisdomBy { get; } = [];
}
