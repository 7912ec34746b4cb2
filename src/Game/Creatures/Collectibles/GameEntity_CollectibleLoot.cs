/*
 * Holds the currency of one pouch; a tap only opens a popup, and the reward is paid when
 * CollectReward of the base class calls GiveReward.
 */
namespace Pobbles.Game;

/// <summary>A pouch with currency in it.</summary>
public sealed class GameEntity_CollectibleLoot : GameEntity_Collectible
{
    public string CurrencyType { get; private set; } = "";
    public int CurrencyValue { get; private set; }
    public override string Sprite => SceneEraHelper.CurrentEra.CurrencyIcon();

    internal void Initialise(SingleCollectibleLootData a_Record, bool a_AutoRegister)
    {
        CurrencyType = a_Record.CurrencyType;
        CurrencyValue = a_Record.CurrencyValue;
        // Comes last because it may register the pouch in the save.
        Place(a_Record, a_AutoRegister);
    }

    protected override void PickUp() => UIPopup_CollectibleInfo.Instance!.Open(this);

    protected override void GiveReward()
    {
        // An empty pouch pays nothing, but CollectReward still removes it.
        if (CurrencyType == "" || CurrencyValue == 0)
            return;
        CurrencyManager.LocalPlayerInstance!.AddCurrency(CurrencyType, CurrencyValue, a_AllowOvercap: true);
        Particles.Once("CollectGold", Owner.Position);
    }
}
