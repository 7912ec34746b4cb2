namespace Pobbles.Game;

/// <summary>How a key shows that it is in use: a creature's from the moment it is taken until it is dropped.</summary>
public abstract class UIButtonAnimationComponent : Component
{
    public void Activate() => OnActivatedE();

    public void Deactivate() => OnDeactivatedE();

    protected abstract void OnActivatedE();
    protected abstract void OnDeactivatedE();
}

/// <summary>Shows a picture grey, or as a silhouette, while its key is in use.</summary>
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
