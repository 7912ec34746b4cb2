namespace Pobbles.Game;

/// <summary>Marks the colliders on its object as the shape of the nearest <see cref="Game.PickableEntity"/> on or above it.</summary>
public sealed class PickVolume : Component
{
    [Authored]
    bool m_Interactable = true;

    public PickableEntity? PickableEntity => Owner.Above<PickableEntity>();

    /// <summary>Also enables or disables the colliders.</summary>
    public bool Interactable
    {
        get => m_Interactable;
        set
        {
            if (m_Interactable == value)
                return;
            m_Interactable = value;
            foreach (Collider collider in Owner.GetAll<Collider>())
                collider.Enabled = value;
        }
    }
}
