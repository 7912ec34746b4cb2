/*
 * Shows a tome with the model from its table row and, once tapped, collects it at once by way of
 * CollectReward in the base class, which calls back GiveReward.
 */
namespace Pobbles.Game;

/// <summary>A tome that has not been picked up yet.</summary>
public sealed class GameEntity_CollectibleTome : GameEntity_Collectible
{
    /// <summary>
    /// Null until Initialise has run, so TomeID must not be read earlier.
    /// </summary>
    public DBData_Tome DBData { get; private set; } = null!;
    public string TomeID => DBData.m_ID;
    public override string Sprite => "Icons/tomes";

    internal void Initialise(SingleCollectibleTomeData a_Record, DBData_Tome a_Row, bool a_AutoRegister)
    {
        // Set first, since UpdateHintTargetID reads TomeID from the row.
        DBData = a_Row;
        m_Model.Name = a_Row.m_Prefab;
        UpdateHintTargetID();
        Place(a_Record, a_AutoRegister);
    }

    public override void UpdateHintTargetID() => SetHintTargetID(TomeID);

    protected override void PickUp() => CollectReward();

    protected override void GiveReward()
    {
        if (DBData.m_WorldEventTriggeredID == "")
            return;
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Tome_Found"));
        UIPopup_TomeInfo.Instance!.PlayCollectTomeEffect(this, null);
        TomesManager.Instance!.AddNewTome(TomeID);
    }
}
