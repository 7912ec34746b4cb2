/*
 * Shows a popup for browsing creatures, with a row of heads and the details of the chosen one. The
 * fixed table in Creature.All supplies the data, and m_Chosen, an index into it, is the popup's
 * only state. A click on a head changes that index and calls Show, which refills the details and
 * all the heads together. HeadTile draws one creature as met or unknown, chosen or not.
 */
namespace Pobbles.Gallery;

sealed record Creature(
    string Name,
    int Level,
    string Saying,
    float Experience,
    float Skill,
    float Food,
    float Love,
    bool Met = true,
    string Wish = ""
)
{
    /// <summary>
    /// Experience, skill, food and love are fractions from 0 to 1. The last two creatures are
    /// unmet, and Dreamy alone has a wish, so the table covers the locked and wishing tiles too.
    /// </summary>
    public static readonly Creature[] All =
    [
        new("Zippy", 4, "“Race you to the big tree and back!”", 1, .82f, .46f, .95f),
        new("Treeny", 2, "“Shh. The seeds are sleeping.”", .3f, .4f, .7f, .6f),
        new("Braver", 3, "“It did not hurt. Much.”", .55f, .6f, .35f, .8f),
        new("Blossom", 5, "“I picked this one for you.”", .8f, .9f, .5f, 1),
        new("Dreamy", 1, "“That cloud looks like soup.”", .1f, .2f, .1f, .7f, true, "food"),
        new("Jolly", 4, "“Knock knock!”", .4f, .5f, .8f, .9f),
        new("Breezy", 2, "“Feel that? West wind.”", .6f, .3f, .6f, .4f),
        new("Specky", 3, "“Technically, it is a shrub.”", .2f, 1, .4f, .5f),
        new("Smarty", 1, "", 0, 0, 0, 0, false),
        new("Glamy", 1, "", 0, 0, 0, 0, false),
    ];
}

sealed class HeadTile : Button
{
    Image m_Head,
        m_Lock,
        m_Wish,
        m_Pointer,
        m_WishIcon;

    public void Show(Creature a_Creature, bool a_Chosen)
    {
        // An unmet creature gets the neutral "Unknown" colour and a silhouette, but its sprite is
        // still looked up by its real name.
        Colour = a_Creature.Met ? a_Creature.Name : "Unknown";
        m_Head.Sprite = "Heads/" + a_Creature.Name;
        m_Head.Shade = a_Creature.Met ? Shade.Normal : Shade.Silhouette;
        m_Lock.Owner.SetActive(!a_Creature.Met);
        m_Wish.Owner.SetActive(a_Creature.Wish != "");
        // The icon is named after the wish, so it is set only if there is one; an empty wish would
        // ask for the bare path "Icons/".
        if (a_Creature.Wish != "")
            m_WishIcon.Sprite = "Icons/" + a_Creature.Wish;
        // Keeps unmet creatures from being chosen, so their empty sayings and zero values don't
        // reach the details.
        Interactable = a_Creature.Met;
        Why = "You have not met this one yet";
        Chosen = a_Chosen;
        m_Pointer.Owner.SetActive(a_Chosen);
    }
}

sealed class UIPopup_Creature : SamplePopup<UIPopup_Creature>
{
    Text m_CreatureName,
        m_LevelText,
        m_Saying;
    Price m_Price;
    Badge m_Level;
    Gauge m_Experience;
    Stat m_Skill,
        m_Food,
        m_Love;
    Row m_Heads;
    Button m_LevelUp;
    /// <summary>
    /// Starts at 0, so the popup opens on Zippy, whose full experience enables the level-up button.
    /// </summary>
    int m_Chosen;

    protected override void OnCreated() => Show();

    void Show()
    {
        Creature creature = Creature.All[m_Chosen];
        m_CreatureName.Value = creature.Name;
        m_Level.Value = creature.Level;
        m_LevelText.Value = $"Level {creature.Level}";
        m_Saying.Value = creature.Saying;
        m_Experience.Value = creature.Experience;
        // The fraction is scaled to 500 points: Treeny's .3 reads "150 / 500", while 1 or more
        // reads "Ready to level up!". The button below uses the same limit.
        m_Experience.Text = creature.Experience >= 1 ? "Ready to level up!" : $"{creature.Experience * 500:0} / 500";
        m_Skill.Value = creature.Skill;
        m_Food.Value = creature.Food;
        m_Love.Value = creature.Love;
        m_Price.Show(creature.Level + 1, 5);
        m_LevelUp.Interactable = creature.Experience >= 1;
        int at = 0;
        m_Heads.Fill<Creature, HeadTile>(
            Creature.All,
            (a_Tile, a_Creature) =>
            {
                // Copies the position for this tile alone. The click handlers run after the loop,
                // when the shared counter has already reached 10.
                int own = at++;
                a_Tile.Show(a_Creature, own == m_Chosen);
                // Show runs again after each choice, so the handler is replaced rather than added;
                // otherwise a reused tile would collect handlers.
                a_Tile.Clicked.Replace(() =>
                {
                    m_Chosen = own;
                    Show();
                });
            }
        );
    }

    /// <summary>
    /// Changes only the displayed line; the next call of Show puts the creature's own saying back.
    /// </summary>
    void Train() => m_Saying.Value = "“Ready? Set? <b>Go!</b>”";

    void LevelUp() => UIPopup_Message.Ask("Well done!", "Your Pobble has grown.");
}
