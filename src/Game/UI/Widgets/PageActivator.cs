namespace Pobbles.Game;

/// <summary>One page of a help screen: the key that turns to another shows that one and hides its own.</summary>
public sealed class PageActivator : Component
{
    public void SetActive(bool a_Active) => Owner.SetActive(a_Active);
}
