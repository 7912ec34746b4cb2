/*
 * Plays the scripted part of an era, turning recorded events into new friends, tomes and further
 * events. BeginStory runs once from the constructor, and Record calls ContinueStory after counting
 * each event. ContinueStory may call Record again, so these methods are re-entrant and must update
 * m_IdleGenerals before recording.
 */
namespace Pobbles.Economy;

public sealed partial class Island
{
    static readonly string[] s_Masterpieces = ["DavidStatue", "Column", "Painting"];

    /// <summary>
    /// Rises by one for each barracks event and falls by one for each tower captured.
    /// </summary>
    int m_IdleGenerals;

    /// <summary>True when the guide's quiz is due, in which all answers must be right.</summary>
    public bool IsQuizDue =>
        Count(Story.Of(Era).QuizWhen) >= Story.Of(Era).QuizCount
        && !m_FoundTomes.Contains($"{Era}.Tome.{Story.Of(Era).WonderTome}");

    public void PassQuiz()
    {
        // Record ignores the empty string, so an era without a quiz event only gets its tome.
        Record(Story.Of(Era).QuizEvent ?? "");
        FindTome($"{Era}.Tome.{Story.Of(Era).WonderTome}");
    }

    void BeginStory()
    {
        Story story = Story.Of(Era);
        for (int i = 0; i < story.Friends; i++)
        {
            Welcome(Vodorav);
        }
        // The purse must have its caps by now, or these coins would count as lost. The constructor
        // therefore calls SetCaps before BeginStory.
        m_Purse.AddCoins(story.FirstCoins);
        FindTome($"{Era}.Tome.{story.FirstTome}");
    }

    void ContinueStory(string a_Event)
    {
        switch (a_Event)
        {
            // The event has already been counted, so 1 means that this is its first time.
            case "EventID.StoneAge.BuildingConstructed.StrawHut.1" when Count(a_Event) == 1:
                FindTome("StoneAge.Tome.Workshop");
                break;
            case "EventID.StoneAge.UnlockBuilding.VillageEldersHut":
                Welcome(Vodorav);
                break;
            case "EventID.StoneAge.BuildingConstructed.YetiCave.1":
                Welcome("StoneAge.Flimbo.Yeti");
                break;
            case "EventID.BronzeAge.BuildingConstructed.Palace.1":
                Welcome("BronzeAge.Flimbo.Cleopatra");
                break;
            case "EventID.RenaissanceAge.BuildingConstructed.InventorsWorkshop.1":
                Welcome(Constants.GREAT_ARTIST_ID);
                break;
            case "EventID.DynastyAge.BuildingConstructed.BarracksSky.1":
                Record(Constants.EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX + 1);
                break;
        }
        if (a_Event.StartsWith("EventID.DynastyAge.BuildingConstructed.Barracks", StringComparison.Ordinal))
        {
            m_IdleGenerals++;
        }
        if (
            Era == Era.RenaissanceAge
            && s_Masterpieces.Any(a_Name => a_Event == $"EventID.RenaissanceAge.BuildingConstructed.{a_Name}.1")
        )
        {
            // Story.Of(Era.RenaissanceAge) waits for three events of exactly this name before the
            // quiz is due.
            Record("Masterpiece");
        }
        CaptureTowers();
    }

    void CaptureTowers()
    {
        // Counts distinct event names, so exposing the same tower twice adds nothing.
        int exposed = m_Events.Keys.Count(a_Event =>
            a_Event.StartsWith(Constants.EVENT_STR_DYNASTY_TOWER_EXPOSED_PREFIX, StringComparison.Ordinal)
        );
        while (m_IdleGenerals > 0 && Count(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED) < exposed)
        {
            // Record comes back here through ContinueStory, so the general must be spent first or
            // the nested call would use it again. With 2 idle generals, 3 towers exposed and 1
            // captured, both are spent and 3 are captured.
            m_IdleGenerals--;
            Record(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED);
        }
    }
}
