/*
 * Opens on one general, whose model waves in an overlay while a line of text gives his orders.
 * OrdersOf picks that line from whose island it is, the general's target and the manager's spare
 * generals; it is worked out once at opening and does not follow later changes.
 */
namespace Pobbles.Game;

/// <summary>Shows a tapped army general and tells what he is for.</summary>
public sealed class UIPopup_DynastyGeneralFlimboInfo : UIPopup<UIPopup_DynastyGeneralFlimboInfo>
{
    EntityOverlayCameraHelper m_EntityOverlayHelper;
    Text m_Orders;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The overlay's target is kept until the closing sequence has ended, so the general does
        // not vanish from a popup that is still visible.
        m_UIGroup.m_OnEndCloseSequenceE += m_EntityOverlayHelper.DestroyTarget;
    }

    public override void Open() => m_UIGroup.Open();

    public void Open(GameEntity_FlimboDynastyGeneral a_General)
    {
        Open();
        m_EntityOverlayHelper.Initialise(a_General.ModelAnimator!).PlayAnimationTrigger(EAnimTrigger.Wave);
        m_Orders.Value = OrdersOf(a_General);
    }

    public override void Close() => m_UIGroup.Close();

    static string OrdersOf(GameEntity_FlimboDynastyGeneral a_General)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return "I help to look after the towers of this island.";
        // An idle general sets out for a free tower within seconds.
        if (a_General.TargetTower != null || DynastyIslandTowerManager.Instance!.SpareGenerals <= 0)
            return "I am on my way to a tower. When I get there, tap my yellow bubble to capture it!";
        // Reached only by an idle general when idle ones outnumber exposed towers: 3 idle and 1
        // exposed leave 2 spare, so a way must be cleared first.
        string start = UIPopup_DynastyTowerInfo.ClearTheWay(QuestTargets.BarrierOfNextTower());
        return $"{start} to a tower, and I will march there. Then tap my yellow bubble to capture it!";
    }
}
