/*
 * Shows one badge of the local player. Show combines the design from the database with the
 * player's record in BadgesManager, and must run before a click can find that record, since it
 * sets BadgeID. A click on a badge with a new level clears the alert and saves it.
 */
namespace Pobbles.Game;

/// <summary>One badge in the awards popup: its picture, its level and what the next level needs.</summary>
public sealed class UIBadgeTab : Component
{
    const string ID_PREFIX = "Badge.";
    const int HIGHEST_FRAME = 5;

    Image m_BadgeFrame;
    Image m_BadgeIcon;
    Text m_BadgeLevelNameText;
    Text m_BadgeLevelHintText;
    Gauge m_BadgeProgress;
    Row m_Stars;
    SceneObject m_ActivityAlert;
    UIParticleController m_Sparkles;

    public string BadgeID { get; private set; } = "";

    static BadgesManager Badges => BadgesManager.LocalPlayerInstance!;
    /// <summary>
    /// Null until the player has made progress on this badge.
    /// </summary>
    SingleBadgeData? Record => Badges.BadgesData.GetValueOrDefault(BadgeID);

    public void Show(DBData_Badge a_Badge)
    {
        BadgeID = a_Badge.m_ID;
        int level = Badges.GetLevelForBadge(BadgeID);
        DBData_Badge.SingleLevel? current = a_Badge.GetLevelData(level);
        DBData_Badge.SingleLevel? next = a_Badge.GetLevelData(level + 1);
        // At level 0 there is no current level, so the title of the first one is shown.
        m_BadgeLevelNameText.Value = (current ?? next)?.m_Title ?? "Unknown badge";
        m_BadgeLevelHintText.Value = next?.m_CompletionHint ?? "Complete!";
        m_ActivityAlert.SetActive(Record is { m_AlertUser: true });
        ShowPicture(level, a_Badge);

        int required = next?.m_ProgressRequired ?? 0;
        int progress = Badges.GetProgressForBadge(BadgeID);
        // A bar is of use only if the next level is at least 2 steps away: from 10 to 11 it is
        // hidden. At the last level required is 0, which hides it too.
        bool hasSteps = required - (current?.m_ProgressRequired ?? 0) >= 2;
        m_BadgeProgress.Owner.SetActive(a_Badge.m_ShowProgressInBadgesWindow && hasSteps);
        m_BadgeProgress.Maximum = required;
        m_BadgeProgress.Value = progress;
        m_BadgeProgress.Text = $"{progress}/{required}";
    }

    /// <summary>Marks a new level as seen.</summary>
    public void OnEvent_Click()
    {
        m_BadgeFrame.Get<UIPopIn>()!.Play();
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || Record is not { m_AlertUser: true } record)
            return;
        // The record is the very object held in the badge data, so saving the whole data stores
        // this change.
        record.m_AlertUser = false;
        Badges.SaveData();
        m_ActivityAlert.SetActive(false);
        m_Sparkles.Play();
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
    }

    void ShowPicture(int a_Level, DBData_Badge a_Badge)
    {
        // Badge.HelpFriends becomes Badges/HelpFriends. If there is no such sprite, a star stands
        // in.
        string emblem = "Badges/" + BadgeID.Replace(ID_PREFIX, "");
        // Levels above the highest frame share it, so level 7 shows frame 5.
        m_BadgeFrame.Sprite = $"Badges/Level{Math.Clamp(a_Level, 0, HIGHEST_FRAME)}";
        m_BadgeIcon.Sprite = Sprites.Has(emblem) ? emblem : "Icons/star";
        m_BadgeIcon.Shade = a_Level > 0 ? Shade.Normal : Shade.Grey;
        m_Stars.Fill<DBData_Badge.SingleLevel, Image>(
            a_Badge.Levels,
            (a_Star, a_Step) => a_Star.Shade = a_Step.m_Level <= a_Level ? Shade.Normal : Shade.Grey,
            "BadgeStar"
        );
    }
}
