/*
 * Builds small scenes from markup and checks the components that react to their surroundings:
 * messages sent by name, objects that give way on computers or on a shared screen, nested
 * templates and stretched rectangles. Make turns the markup into a scene, frames are run where a
 * component needs them, and the resulting state is compared. Listener is the target that the
 * markup names.
 */
namespace Pobbles.Game.Tests;

/// <summary>Records the messages that a scene's components send.</summary>
public sealed class Listener : Component
{
    public List<string> Heard { get; } = [];

    /// <summary>
    /// Called by name through messages such as "Listener.Hear A", where the word after the method
    /// becomes the argument. Renaming the class or the method breaks the markup below.
    /// </summary>
    void Hear(string a_Text) => Heard.Add(a_Text);
}

[Collection("Engine")]
public sealed class SceneComponentTests : EngineTest
{
    static SceneObject Make(string a_Content)
    {
        // Each call defines the template anew under the same name, so one test can build several
        // scenes.
        Templates.Define("TestScene", $"<Object>{a_Content}</Object>");
        return Templates.Make("TestScene");
    }

    public override void Dispose()
    {
        // The split-screen check is static and would otherwise stay in force for later tests.
        SplitScreen.m_IsInSplitScreenMode = null;
        base.Dispose();
    }

    /// <summary>
    /// A sends while it is made and again when it is disabled. B has a delay of two seconds, so it
    /// is silent after 1.5 seconds and has sent after 2.5.
    /// </summary>
    [Fact]
    public void MessagesAreSentAtTheirMoments()
    {
        SceneObject scene = Make(
            """
            <Listener/>
            <Object name="A" with="SendMessageHelper" message="Listener.Hear A" sendOnAwake="true" sendOnDisable="true"/>
            <Object name="B" with="SendMessageHelper" message="Listener.Hear B" sendOnStart="true" sendOnStartDelay="2"/>
            """
        );
        List<string> heard = scene.Below<Listener>()!.Heard;
        FrameLoop.Run(1.5f);
        Assert.Equal(["A"], heard);
        FrameLoop.Run(1);
        scene.Find("A")!.SetActive(false);
        Assert.Equal(["A", "B", "A"], heard);
    }

    /// <summary>
    /// If One has to go, Other is shown in its place, and One is disabled or, with destroy,
    /// removed. If One may stay, Other remains hidden, and with destroy it is Other that is
    /// removed, as the last row shows.
    /// </summary>
    [Theory]
    [InlineData("hideOnPC='true'", false, true, true)]
    [InlineData("hideOnSplitScreen='true'", true, false, true)]
    [InlineData("hideOnPC='true' disable='false' destroy='true'", false, true, true)]
    [InlineData("destroy='true'", true, false, false)]
    public void WhatIsNotForComputersGivesWayToAnother(
        string a_Settings,
        bool a_IsThere,
        bool a_IsOtherShown,
        bool a_IsOtherThere
    )
    {
        SceneObject scene = Make(
            $"<Object name='Other' active='false'/><Object name='One' with='DisableGameObject' alternateObject='Other' {a_Settings}/>"
        );
        SceneObject one = scene.Find("One")!,
            other = scene.Find("Other")!;
        FrameLoop.Step();
        // IsAlive is asked first because One may already be destroyed.
        Assert.Equal((a_IsThere, a_IsOtherShown, a_IsOtherThere), (one.IsAlive() && one.Active, other.Active, other.IsAlive()));
    }

    [Fact]
    public void ASharedScreenBringsTheOtherComponentsIn()
    {
        // The last case throws from the split-screen check on purpose.
        ExpectException<InvalidOperationException>();
        (bool, bool) Switched(Func<bool>? a_IsShared)
        {
            SplitScreen.m_IsInSplitScreenMode = a_IsShared;
            SceneObject scene = Make(
                """
                <Object name="One" with="Listener"/><Object name="Two" with="Listener"/>
                <Object with="PlatformComponentStateHandler" hideOnPC="true" hideOnSplitScreen="true" primaryBehaviours="One" alternateBehaviours="Two"/>
                """
            );
            return (scene.Find<Listener>("One")!.Enabled, scene.Find<Listener>("Two")!.Enabled);
        }

        // The primary component stays on although hideOnPC is set, so here only the shared screen
        // decides. No check, or one that throws, counts as a screen that is not shared.
        Assert.Equal((true, false), Switched(null));
        Assert.Equal((false, true), Switched(() => true));
        Assert.Equal((true, false), Switched(() => throw new InvalidOperationException()));
    }

    [Fact]
    public void ANestedTemplateHoldsNothingButWhatItPicked()
    {
        Templates.Define("TestShell", "<Object/>");
        // Stray stands for something left inside the nest; it has to be gone after one frame, with
        // only the picked template remaining.
        SceneObject nest = Make("<Object name='Nest' with='PLXNestedPrefab' prefabs='TestShell'><Object name='Stray'/></Object>")
            .Find("Nest")!;
        FrameLoop.Step();
        Assert.Equal("TestShell", Assert.Single(nest.Children).Name);
    }

    [Fact]
    public void ARectangleTakesASizeWhateverItsAnchorsAre()
    {
        Templates.Define("TestBoard", "<Object place='fill' with='Canvas'><Object name='Part' place='fill 40 30'/></Object>");
        Rect part = Templates.Make("TestBoard").Find("Part")!.Rect!;
        // The size of a stretched part depends on its parent, which gets its own from this first
        // arrangement. SetSize then has to reach 100 by 50 in spite of the margins of 40 and 30.
        Interface.Arrange();
        part.SetSize(new(100, 50));
        Interface.Arrange();
        Assert.Equal((100f, 50f), (part.GetWidth(), part.GetHeight()));
    }
}
