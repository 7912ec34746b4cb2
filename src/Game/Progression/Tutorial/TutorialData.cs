using System.Collections;

namespace Pobbles.Game;

public enum ETutorial
{
    StartingTutorial,
    Last,
}

/// <summary>The sections of the starting tutorial in playing order. The value is the index of the section's bit in the save.</summary>
public enum ETutorialSection
{
    StartTutorial_Part1_CollectTomeAndCompleteQuiz,
    StartTutorial_Part2_LevelUpFlimboAndBuildStrawHut,
    StartTutorial_Part3_VisitFromFriends,
    StartTutorial_Part4_ReturnHomeAndCompleteQuiz,
    StartTutorial_Part5_LevelUpFlimboAndUnlockTomeOWorkshop,
    StartTutorial_Part6_AskForUserGrade,
    Last,
}

/// <summary>The save section that holds the completed tutorials and sections. Each setter stores it in the local save.</summary>
public sealed class TutorialData : BaseSerializedData
{
    /// <summary>Players with a save up to this version have played everything but the grade section.</summary>
    const int LAST_VERSION_OF_OLD_TUTORIAL = 15;

    readonly BitArray m_TutorialProgress,
        m_TutorialSectionProgress;

    public TutorialData(EngineSerializer? a_Reader, int a_Version)
    {
        m_TutorialProgress = ReadBits(a_Reader, (int)ETutorial.Last);
        m_TutorialSectionProgress = ReadBits(a_Reader, (int)ETutorialSection.Last);
        if (a_Reader == null || a_Version > LAST_VERSION_OF_OLD_TUTORIAL)
            return;
        for (int section = 0; section < (int)ETutorialSection.StartTutorial_Part6_AskForUserGrade; section++)
            m_TutorialSectionProgress[section] = true;
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_TutorialProgress);
        writer.Serialize(m_TutorialSectionProgress);
        return writer;
    }

    public bool IsTutorialCompleted(ETutorial a_Tutorial) => m_TutorialProgress[(int)a_Tutorial];

    public bool IsTutorialSectionCompleted(ETutorialSection a_Section) => m_TutorialSectionProgress[(int)a_Section];

    public void SetTutorialCompleted(ETutorial a_Tutorial)
    {
        m_TutorialProgress[(int)a_Tutorial] = true;
        SaveData();
    }

    public void SetTutorialSectionCompleted(ETutorialSection a_Section)
    {
        m_TutorialSectionProgress[(int)a_Section] = true;
        SaveData();
    }

    public void SaveData()
    {
        Log.Info("Saving tutorial data");
        ServerSaveDataManager.LocalPlayerInstance!.TutorialData = this;
    }

    /// <summary>A missing or short array is filled up with clear bits; a longer one is kept.</summary>
    static BitArray ReadBits(EngineSerializer? a_Reader, int a_Count)
    {
        BitArray bits = a_Reader?.DeserializeBitArray() ?? new(a_Count);
        bits.Length = Math.Max(bits.Length, a_Count);
        return bits;
    }
}

public sealed partial class ServerSaveDataManager
{
    public TutorialData TutorialData
    {
        get => Read(SaveDataType.TutorialData, static (a_Reader, a_Version) => new TutorialData(a_Reader, a_Version));
        set => Store(SaveDataType.TutorialData, value);
    }
}
