namespace Pobbles.Playthrough;

public abstract partial class Computer
{
    /// <summary>Whether daily challenges are drawn. They pay wisdom and open their popup in the middle of other play.</summary>
    protected virtual bool PlaysChallenges => false;

    void ApplyChallengeMode(string a_Scene, int a_Number, bool a_Added)
    {
        if (PlaysChallenges || !HelperFunctions.IsInAgeScene())
            return;
        DailyChallengeData challenges = DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData;
        challenges.Records.ForEach(a_Record => challenges.ClearDailyChallengeData(a_Record.m_DailyChallengeID));
        challenges.ResetTimeStamp();
    }
}
