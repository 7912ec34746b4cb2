namespace Pobbles.Game;

/// <summary>A page of a help screen. Navigation buttons call <see cref="SetActive"/> to switch pages.</summary>
public sealed class PageActivator : Component
{
    public void SetActive(bool a_Active) => Owner.SetActive(a_Active);
}
