/*
 * Holds two exhibits about guidance for the player. EraPopup opens the same popup first for
 * visiting an era and then for choosing a new one. Pointers builds a small screen from a template
 * of its own, shows all pointers together with the tutorial's arrow and caption, clears them away,
 * and then goes through the help pages to the parents' presenter.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The era popup in both of its forms.</summary>
sealed class EraPopup : GameExhibit
{
    protected override Era StartEra => Era.BronzeAge;

    protected override void Run()
    {
        UIPopup_SelectAgePopup popup = UIPopup_SelectAgePopup.Instance!;
        popup.OpenAsVisitAge();
        // Waits until each view holds exactly one model and its shape is there; otherwise the
        // picture could show empty views.
        Until(() => popup.Owner.AllBelow<ModelView>().All(a_View => a_View.Models is [{ Shape: not null }]));
        Wait();
        Picture("visit");
        Click("BronzeAge");
        Picture("stay");
        Click("PanelClose");
        // The callback does nothing, so a choice made here has no effect through it.
        popup.OpenAsSelectNewAge(_ => { }, null);
        Click("DynastyAge");
        Picture("new");
    }
}

/// <summary>The pointers, the tutorial's arrow and caption, the help pages and the parents' presenter.</summary>
sealed class Pointers : GameExhibit
{
    /// <summary>
    /// The code below finds Plain by name, and the presenter's arrow list refers to Top. The bars
    /// separate entries, so the second speech goes with the arrow to Top and the first has none.
    /// </summary>
    const string SCREEN = """
        <Canvas sortingOrder="800">
          <Button name="Top" place="top-left 300 16" with="HintTarget" bypassStaticReference="true">Top</Button>
          <Button name="Side" place="right 16 0 90 90" with="HintTarget" bypassStaticReference="true">Side</Button>
          <Button name="Tab" place="bottom-left 130 30" with="HintTarget" hintPointerPrefab="HintPointer_PressAndHold" bypassStaticReference="true">Drag</Button>
          <Button name="Plain" place="bottom 100 130">Arrow</Button>
          <HelpOverlayHelper>
            <Panel place="centre 0 0" title="Page 1"/>
            <Panel place="centre 0 0" title="Page 2"/>
          </HelpOverlayHelper>
          <UIParentsTutorial speechTexts="Good day! Let me show you round.|This button opens your child's report." arrowObjects="-|Top"/>
        </Canvas>
        """;

    protected override void Run()
    {
        Templates.Define("PointerScreen", SCREEN);
        SceneObject screen = Templates.Make("PointerScreen");
        // This target stands in the world, unlike those on the canvas, so it can be moved out of
        // view later.
        HintTarget near = new SceneObject("Near") { Position = new(4, 2, 0) }.Add<HintTarget>();
        HintTarget[] targets = [near, .. screen.AllBelow<HintTarget>()];
        foreach (HintTarget target in targets)
            target.ActivatePointer(int.MaxValue);
        TutorialManager tutorial = TutorialManager.Instance!;
        tutorial.TutorialText.ShowText("Drag the building onto an empty spot of the island, then let go.");
        tutorial.TutorialArrow.ShowArrowAt2DTarget(screen.Find("Plain")!.Rect!, TutorialArrow.Rotation.Right, -170);
        Wait(1);
        Picture("pointers");
        // Moves the target far away while its pointer is still active, to picture how the pointer
        // deals with a target off the screen.
        near.Owner.Position = new(-90, 0, 40);
        Wait(.3f);
        Picture("offscreen");

        // Everything shown so far is taken down, so that it does not cover the help pages.
        Array.ForEach(targets, a_Target => a_Target.DeactivatePointer());
        tutorial.TutorialText.Hide();
        tutorial.TutorialArrow.HideArrow();
        UIParentsTutorial presenter = screen.Below<UIParentsTutorial>()!;
        // The presenter's first intro is handed over as a callback. The help has two pages, so the
        // second click on NextButton leaves the last one, and the presenter is expected from then
        // on.
        screen.Below<HelpOverlayHelper>()!.StartHelp(presenter.startFirstIntro);
        Wait();
        Click("NextButton");
        Picture("help");
        Click("NextButton");
        Wait(1);
        Click("Advance");
        Wait(1);
        Picture("presenter");
    }
}
