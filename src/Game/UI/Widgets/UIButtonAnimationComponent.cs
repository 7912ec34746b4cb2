namespace Pobbles.Game;

/// <summary>
/// Base class for the look of a button that is in use, such as a creature's button while the creature is dragged.
/// </summary>
public abstract class UIButtonAnimationComponent : Component
{
    public void Activate() => OnActivatedE();

    public void Deactivate() => OnDeactivatedE();

    protected abstract void OnActivatedE();
    protected abstract void OnDeactivatedE();
}

/// <summary>Draws an image grey or as a silhouette while its button is in use.</summary>
public sealed class UIButtonAnimation_MaterialSwitch : UIButtonAnimationComponent
{
    Image? m_TargetGraphic;

    [Authored]
    Shade m_Material;

    protected override void OnActivatedE() => Show(m_Material);

    protected override void OnDeactivatedE() => Show(Shade.Normal);

    void Show(Shade a_Shade)
    {
        if (m_TargetGraphic != null)
            m_TargetGraphic.Shade = a_Shade;
    }
}
