namespace Pobbles.Game;

/// <summary>Base class for a popup or screen: a per-scene singleton with one <see cref="UIGroup"/>.</summary>
public abstract class UIPopup<T> : BehaviourSingleton<T>
    where T : UIPopup<T>
{
    protected UIGroup m_UIGroup;

    public UIGroup UIGroup => m_UIGroup;
    public bool Active => m_UIGroup.Active;

    public abstract void Open();
    public abstract void Close();
}
