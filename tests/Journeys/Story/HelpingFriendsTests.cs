/*
 * Lets two children on one game befriend each other and then, era by era, ask for help, give it
 * and start the building that needed it. SwitchTo changes who is playing, so each helper method
 * acts for the child whose turn it is. A round starts and ends with Ben, and its order matters: a
 * request must be sent before the friend can answer it, and the help must arrive before
 * StartBuilding.
 */
namespace Pobbles.Journeys;

[Collection("Engine")]
public sealed class HelpingFriendsTests : EraPlayer
{
    const string ANN = "AnnLee";
    const string BEN = "BenFox";

    /// <summary>A building of each era whose first level needs a friend, in the order in which the eras are played.</summary>
    static readonly (Era Era, string Building)[] s_Builds =
    [
        (Era.StoneAge, "AppleHut"),
        (Era.BronzeAge, "Apothecary"),
        (Era.DynastyAge, "TeaHouse"),
        (Era.RenaissanceAge, "Blacksmith"),
    ];

    [Fact]
    public void TwoChildrenWithTheStoryOnHelpEachOtherToBuildInEveryEra()
    {
        StartOnIsland(BEN);
        Register(ANN);
        SwitchTo(ANN);
        SearchForFriend(BEN);
        PressInRow(BEN, "AddFriend");
        Press("Yes Please!");
        WaitFor(() => Shows("Request sent") && InputWorks);
        SwitchTo(BEN);
        Press("Friends");
        Press("Requests");
        PressInRow(ANN, "Accept");
        CloseLastPopup();

        foreach ((Era era, string building) in s_Builds)
        {
            // Ben asks first. Ann helps him and then asks in turn, so Ben finds two records from
            // her, her help to thank for and her own request. Ann's last visit to the inbox holds
            // only Ben's help.
            AskForHelp(era, building, ANN);
            SwitchTo(ANN);
            AnswerInInbox(BEN);
            AskForHelp(era, building, BEN);
            SwitchTo(BEN);
            AnswerInInbox(ANN, ANN);
            StartBuilding(building);
            SwitchTo(ANN);
            AnswerInInbox(BEN);
            StartBuilding(building);
            SwitchTo(BEN);
        }
        AssertHasBadge();
        SwitchTo(ANN);
        AssertHasBadge();
    }

    void AskForHelp(Era a_Era, string a_Building, string a_Friend)
    {
        // Each child arrives separately, because the other one's turn does not play the intro for
        // them. For BronzeAge the parsed point is BronzeAge_Intro; a new era in s_Builds needs a
        // point named in the same way, or Parse throws.
        if (SceneEraHelper.CurrentEra != a_Era)
        {
            PlayerProgressManager.LocalPlayerInstance!.UnlockAge(a_Era);
            GameManager.Instance!.LoadIntoEraScene(a_Era);
            WaitForIsland(a_Era);
            PlayBeat(Enum.Parse<EProgressionPoint>($"{a_Era}_Intro"));
        }
        PlayerProgressManager.LocalPlayerInstance!.SetPlayerExpInAge(a_Era, 100_000, true);
        UnlockBuilding(a_Building);
        ReturnToIsland();
        CurrencyManager.LocalPlayerInstance!.SetCurrency(a_Era.Currency(), 5000, true);
        TapBubbleOf(PlaceBuilding(a_Building));
        Press("Ask friends");
        PressInRow(a_Friend, "OverlayButton");
        Press("Send");
        Press("Okay");
        WaitFor(() => IsOnIsland);
    }

    /// <summary>Presses "Help" or "Thanks" in the row of each record.</summary>
    void AnswerInInbox(params string[] a_Senders)
    {
        OpenInbox("From friends");
        foreach (string sender in a_Senders)
            PressInRow(sender, "AcceptButton");
        WaitFor(() => Shows("When a friend needs help"));
        CloseLastPopup();
    }

    void StartBuilding(string a_Building)
    {
        // Found by name, since AskForHelp placed it in an earlier turn and hands nothing back.
        GameEntity_Building building = BuildingNamed(a_Building);
        TapBubbleOf(building);
        Press("Build!");
        // The work only has to begin; the journey moves on without waiting for its end.
        WaitFor(() => building.UpgradeComponent.IsUpgrading);
    }

    void AssertHasBadge()
    {
        const string BADGE = BadgesManager.BADGE_ID_HELP_FRIENDS;
        // One round per era gives each child a progress of 4 with the present four entries.
        Assert.Equal(s_Builds.Length, BadgesManager.LocalPlayerInstance!.GetProgressForBadge(BADGE));
        Press("Menu");
        Press("Awards");
        WaitFor(() => Shows("Best Friend"));
        CloseLastPopup();
    }
}
