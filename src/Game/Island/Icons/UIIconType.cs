namespace Pobbles.Game;

/// <summary>The pictures that a bubble above an entity can show.</summary>
public enum UIIconType
{
    eInvalid,
    eGold,
    eWisdom,
    eExclamationMark_Red,
    eExclamationMark_Yellow,
    eExclamationMark_Green,
    eQuestionMark,
    eBuildIcon,
    eMinionLevelUp,
    eCompetitionAlert,
    eCollaboration,
    eRepair,
    eRepairFinished,
    eFood,
    eHappy,
    eLearn,
    eLove,
    eSad,
}
