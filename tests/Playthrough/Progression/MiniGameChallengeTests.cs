/*
 * Plays a good round of each mini-game and checks that it pays both the challenge tied to that
 * game and the general Playtime challenge, and that the popup follows on the island.
 */
namespace Pobbles.Playthrough;

public sealed class MiniGameChallengeTests : MiniGamePlayer
{
    protected override bool PlaysChallenges => true;

    [Theory]
    [MemberData(nameof(Games))]
    public void AGoodRoundCompletesTheGamesChallengeAndTheIslandSaysSo(string a_Tab, Era a_Era)
    {
        Enter(a_Tab, a_Era);
        string game = Running.MinigameCompleteGameEventString;
        // Single throws unless exactly one challenge in the pool has this game's completion event
        // as its first requirement.
        DailyChallenge own = DailyChallengeManager
            .Pool.OfType<DailyChallenge_TrackGameEvent>()
            .Single(a_Challenge => a_Challenge.Requirements[0].m_GameEventID == game);
        DailyChallengeData data = DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData;
        data.Records.ForEach(a_Record => data.ClearDailyChallengeData(a_Record.m_DailyChallengeID));
        data.StartDailyChallenge(own.ID);
        data.StartDailyChallenge("Challenge.Playtime");

        Play(new(.5f, .8f));
        Assert.Equal([true, true], data.Records.Select(a_Record => a_Record.RewardClaimed));
        Press("Island");
        WaitFor(() => UIPopup_DailyChallenges.Instance is { Active: true });
    }
}
