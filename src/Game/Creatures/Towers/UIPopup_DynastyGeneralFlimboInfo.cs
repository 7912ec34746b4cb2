namespace Pobbles.Game;

/// <summary>Shows a tapped army general and tells what he is for.</summary>
public sealed class UIPopup_DynastyGeneralFlimboInfo : UIPopup<UIPopup_DynastyGeneralFlimboInfo>
{
    EntityOverlayCameraHelper m_EntityOverlayHelper;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_UIGroup.m_OnEndCloseSequenceE += m_EntityOverlayHelper.DestroyTarget;
    }

    public override void Open() => m_UIGroup.Open();

    public void Open(GameEntity_FlimboDynastyGeneral a_General)
    {
        Open();
        m_EntityOverlayHelper.Initialise(a_General.ModelAnimator!).PlayAnimationTrigger(EAnimTrigger.Wave);
    }

    public override void Close() => m_UIGroup.Close();
}
