/*
 * Drives the parents' menu from the first visit to a child's island, and separately opens screens
 * that the menu doesn't lead to. Arrive creates the learning data and signs in as the parent
 * before Run looks for children and results. Run passes the spoken introduction, then mostly
 * alternates between clicks and Show, which settles the screen and takes a picture. The clicks
 * form one continuous path, so each depends on the screen that the previous one left open.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The parents' menu and the screens that it leads to, after a month of learning.</summary>
sealed class Parents : GameExhibit
{
    protected override void Arrive()
    {
        new LearningFamily(Viewer.Current.Servers.Http.Address).Learn();
        LearningFamily.SignIn(LearningFamily.PARENT);
    }

    protected override void Run()
    {
        PassIntroduction(a_Line => Picture($"introduction-{a_Line}"));
        Show("menu");
        Show("tips", "Tips");
        Click("PanelClose");
        Show("help", "Help");
        Click("Next");
        Show("help-end", "Next");
        Click("Done");
        Click("About the game");
        Show("about", "Next");
        Click("CloseHelp");
        Show("account", "My profile");
        Show("avatars", "New picture");
        Click("Header_BackButton");
        UseLongNames();
        // The index ^1 picks the last child, so the signed-in user must have at least one.
        ChildrenPopup.Instance!.Open(ScolaServerManager.GetCurrentUser()!.children![^1]);
        Show("children");
        Show("add-child", "Add a child");
        Show("control-panel", "Control panel");
        Show("topics", "Topics");
        // ElementAt(4) is the fifth topic in the order of the search; another order or a shorter
        // list would open a different topic or throw.
        DashboardTopicInfo fractions = Scenes.FindAll<DashboardTopicInfo>().ElementAt(4);
        fractions.Owner.Below<Button>()!.Click();
        Show("subtopics");
        Show("results", "Results");
        Click("BackButtonParent");
        Show("advice", "Advice");
        Click("Children");
        Click("Visit island");
        Click("Okay");
        // Leaving the menu changes the scene, so the picture waits until an age scene is loaded
        // and the transition has finished covering it.
        Until(() => HelperFunctions.IsInAgeScene() && TransitionOverlay.Instance is { Active: false });
        Show("island");
    }

    /// <summary>Listens to what a parent hears on the first visit.</summary>
    public static void PassIntroduction(Action<int>? a_OnLine = null)
    {
        // The tutorial is looked up only once the menu is active and the loading screen has gone,
        // because the loop condition doesn't allow for its absence.
        Until(() => UIParentalMenu.Instance is { Active: true } && UIPopup_LoadingScreen.Instance is { Active: false });
        // Lines count from 1 and the callback runs before "Advance", so a picture shows the line
        // that it is numbered after.
        for (int line = 1; Scenes.Find<UIParentsTutorial>()!.IsPresenting; line++)
        {
            Wait(4);
            a_OnLine?.Invoke(line);
            Click("Advance");
            Wait(1.5f);
        }
    }

    /// <summary>
    /// Changes the profiles in memory for the children and the parent, then redraws both parts of
    /// the menu, as they were filled with the earlier names.
    /// </summary>
    static void UseLongNames()
    {
        ScolaUser parent = ScolaServerManager.GetCurrentUser()!;
        foreach (ScolaUser user in parent.children!.Append(parent))
        {
            // The added text alone has 20 characters, so the cut at 20 can't run past the end,
            // even for an empty user name.
            user.profile!.firstName = $"{user.userName}-Wilhelmina Wolfgang"[..20];
            user.profile.lastName = "Wolfeschlegelsteinha";
        }
        UIParentalMenu.Instance!.DisplayParentInfo();
        UIParentalMenu.Instance!.DisplayChildren();
        Show("long-names");
    }

    static void Show(string a_Label, string? a_Button = null)
    {
        if (a_Button != null)
            Click(a_Button);
        // Takes the pointer off the button just clicked, so that hovering doesn't affect the
        // picture.
        Input.MoveTo(default);
        Wait(1);
        Picture(a_Label);
    }
}

/// <summary>The screens for parents that nothing in the game opens.</summary>
sealed class ParentsUnopened : GameExhibit
{
    protected override void Run()
    {
        UIPopup_UserAccessGateway gate = Templates.Make<UIPopup_UserAccessGateway>();
        gate.Open(a_Passed => Log.Info($"Passed: {a_Passed}"), true);
        Wait();
        // The item reacts to being held, so the press lasts through the wait and the picture and
        // ends only with Release.
        Press(Scenes.FindAll<UserAccessGateway_PointHoldItem>().First().Owner.Rect!.ScreenCentre);
        Wait(2);
        Picture("gate");
        Release();
        Click("Header_CloseButtonNode");

        Templates.Make<TEMP_ReportsPanelMockup>().Open();
        Click("Next");
        Picture("mock-up");
        Click("PanelClose");

        UIParentsAds retired = Templates.Make<UIParentsAds>();
        retired.Open();
        Click("Okay");
    }
}
