namespace Pobbles.Game;

/// <summary>A row of a list from which a learning objective can be started.</summary>
public sealed class UIContent_LearningObjectiveBrowserItem : UIContent
{
    Text m_LearningObjectiveDescriptionText;
    Text m_LearningObjectiveIDText;
    ScolaLearningObjective? m_ScolaLearningObjective;

    public event Action<ScolaLearningObjective?>? OnSelected;

    public ScolaLearningObjective? ScolaLearningObjective
    {
        set
        {
            m_ScolaLearningObjective = value;
            m_LearningObjectiveDescriptionText.Value = value?.description ?? "<none>";
            m_LearningObjectiveIDText.Value = value?.id ?? "<empty>";
        }
    }

    public string LearningObjectiveDescription => m_ScolaLearningObjective?.description ?? "";
    public string LearningObjectiveID => m_ScolaLearningObjective?.id ?? "";

    /// <summary>Shades the row, for lists that shade every other one.</summary>
    public bool BackgroundImageFade
    {
        set => Get<Button>()!.Colour = value ? "Sand" : "White";
    }

    void OnButtonPressed() => OnSelected.Raise(m_ScolaLearningObjective);
}
