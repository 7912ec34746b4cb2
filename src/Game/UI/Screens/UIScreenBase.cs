namespace Pobbles.Game;

/// <summary>A page of a screen, shown and hidden as a whole.</summary>
public abstract class UIScreenBase : Component
{
    protected SceneObject? m_Root;

    public virtual void Open() => m_Root.OrNone()?.SetActive(true);

    public virtual void Close() => m_Root.OrNone()?.SetActive(false);

    public virtual bool IsOpen() => m_Root.IsAlive() && m_Root.Active;
}
