namespace Pobbles.Game;

/// <summary>Replaces what a tap on the finished building does.</summary>
public abstract class GenericActivator : Component
{
    public abstract void OnEvent_Activate();
}

/// <summary>Makes a building open the chooser of mini-games.</summary>
public sealed class MiniGameActivator : GenericActivator
{
    public override void OnEvent_Activate() => UIPopup_MiniGame.Instance!.Open();
}
