/*
 * Checks how InputLock objects together decide what the player may use: the static Blocked joins
 * the areas of the current holders, and UIManager.DisableInput follows its Screens part. The tests
 * block through one or two locks, let time pass or remove the holder, and then read both values.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class InputLockTests : GameTest
{
    sealed class Holder : Component;

    readonly UIManager m_Screens;
    readonly SceneObject m_Holder;
    readonly InputLock m_Lock;
    int m_Timeouts;

    public InputLockTests()
    {
        m_Screens = new SceneObject("UIManager").Add<UIManager>();
        m_Holder = new("Holder");
        m_Lock = new(m_Holder.Add<Holder>(), () => m_Timeouts++);
    }

    [Fact]
    public void InputReturnsWhenTheLastHolderHasLetGo()
    {
        InputLock other = new(m_Holder.Get<Holder>()!);
        m_Lock.Block(InputAreas.All);
        other.Block(InputAreas.Screens | InputAreas.Picking);
        m_Lock.Release();
        // A second release of the same lock must not take away what the other one still holds.
        m_Lock.Release();
        Assert.Equal((true, InputAreas.Screens | InputAreas.Picking), (m_Screens.DisableInput, InputLock.Blocked));
        // Blocking again replaces the lock's earlier areas, so Screens and Picking become free and
        // only World remains.
        other.Block(InputAreas.World);
        Assert.Equal((false, InputAreas.World), (m_Screens.DisableInput, InputLock.Blocked));
    }

    [Theory]
    [InlineData("destroyed", 0)]
    [InlineData("scene load", 0)]
    [InlineData("forgotten", 1)]
    public void NobodyIsLockedOutForEver(string a_Holder, int a_Timeouts)
    {
        // Gives the loaded scene its own UIManager, which the last assert reaches through
        // Instance.
        SceneComponents["Next"] = [typeof(UIManager)];
        m_Lock.Block(InputAreas.All);
        // One second short of the limit the lock must still hold; "forgotten" then runs two more
        // seconds and passes it.
        FrameLoop.Run(InputLock.TIMEOUT_SECONDS - 1);
        Assert.True(m_Screens.DisableInput);
        if (a_Holder == "destroyed")
            m_Holder.Destroy();
        else if (a_Holder == "scene load")
            Load("Next");
        else
            FrameLoop.Run(2);
        FrameLoop.Run(.1f);
        Assert.Equal((InputAreas.None, a_Timeouts), (InputLock.Blocked, m_Timeouts));
        Assert.False(UIManager.Instance!.DisableInput);
    }

    [Fact]
    public void AMessageIsAnsweredInItsOwnTimeAndThenTheWaitGoesOn()
    {
        UIPopup_GenericPopup message = Templates.Make<UIPopup_GenericPopup>();
        m_Lock.Block(InputAreas.All);
        message.Show1ButtonPopup("Oops", "The internet is away.", "Okay");
        // Twice the limit passes without a timeout, because the waiting time stands still while
        // the message is open.
        FrameLoop.Run(2 * InputLock.TIMEOUT_SECONDS);
        Assert.False(m_Screens.DisableInput);
        message.Close();
        FrameLoop.Run(1);
        Assert.Equal((true, 0), (m_Screens.DisableInput, m_Timeouts));
    }
}
