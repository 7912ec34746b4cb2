/*
 * Fills one leaderboard row from a server entry and animates its trophy. Show must run before the
 * row's first frame, because OnFirstFrame reads the rank that Show stores to decide whether to
 * start PopIn. Show leaves the trophy hidden, and PopIn reveals it.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>A row of the tournament's leaderboard. The trophies of the first three places pop in one after another.</summary>
public sealed class TournamentRankRow : Component
{
    const int PLACES_WITH_TROPHY = 3;
    const float SECONDS_BETWEEN_TROPHIES = .2f;

    Text m_RankText,
        m_NameText,
        m_ScoreText,
        m_PointsText,
        m_TimeText;
    Image m_Trophy;
    UIParticleController m_TrophyParticles;
    int m_Rank;

    bool HasTrophy => m_Rank <= PLACES_WITH_TROPHY;

    /// <summary>
    /// A missing, negative or unreadable rank counts as 1, since Number turns it into 0 and Max
    /// lifts that.
    /// </summary>
    public static int RankOf(ReplyObject a_Entry) => Math.Max(1, (int)TournamentStatus.Number(a_Entry, "rank"));

    public static string TrophyOf(int a_Place) =>
        a_Place switch
        {
            1 => "Icons/trophy",
            2 => "Social/TrophySilver",
            _ => "Social/TrophyBronze",
        };

    public void Show(ReplyObject a_Entry)
    {
        m_Rank = RankOf(a_Entry);
        m_RankText.Value = $"{m_Rank}";
        m_NameText.Value = a_Entry.Text("name");
        m_ScoreText.Value = a_Entry.Text("score");
        m_PointsText.Value = a_Entry.Text("point", "--");
        m_TimeText.Value = TournamentTime.formatTime(TournamentStatus.Number(a_Entry, "time"), true);
        m_Trophy.Sprite = TrophyOf(m_Rank);
        m_Trophy.Owner.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        if (HasTrophy)
            StartRoutine(PopIn());
    }

    /// <summary>Scales the trophy up from nothing with a wobble that dies away.</summary>
    IEnumerator PopIn()
    {
        const float RADIANS_PER_SECOND = 20;
        const float SIZE_LEFT_AFTER_A_SECOND = .01f;
        const float SECONDS = 1.15f;

        // Rank 1 starts at once, rank 2 after 0.2 seconds and rank 3 after 0.4.
        yield return Wait.Seconds((m_Rank - 1) * SECONDS_BETWEEN_TROPHIES);
        m_Trophy.Owner.SetActive(true);
        m_TrophyParticles.Play();
        for (float time = 0; time < SECONDS; time += Clock.Delta)
        {
            // At time 0 the wobble is 1 and the scale is (0, 1). By 1.15 seconds the wobble is
            // about 0.005, and setting the scale to 1 after the loop removes that remainder.
            float wobble = MathF.Pow(SIZE_LEFT_AFTER_A_SECOND, time);
            (float sin, float cos) = MathF.SinCos(time * RADIANS_PER_SECOND);
            m_Trophy.Owner.LocalScale = new(1 - cos * wobble, 1 - sin * wobble, 1);
            yield return null;
        }
        m_Trophy.Owner.LocalScale = new(1);
    }
}
