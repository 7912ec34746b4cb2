namespace Pobbles.Game;

/// <summary>A screen of the game: there is one of its kind in a scene, and it has one layer.</summary>
public abstract class UIPopup<T> : BehaviourSingleton<T>
    where T : UIPopup<T>
{
    protected UIGroup m_UIGroup;

    public UIGroup UIGroup => m_UIGroup;
    public bool Active => m_UIGroup.Active;

    public abstract void Open();
    public abstract void Close();
}
