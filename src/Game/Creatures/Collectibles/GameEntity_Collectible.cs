namespace Pobbles.Game;

/// <summary>Something that lies on the island until the child taps it.</summary>
public abstract class GameEntity_Collectible : GameEntity
{
    protected Model m_Model;
    bool m_IsCollected;

    /// <summary>Null until it is initialised.</summary>
    public SingleCollectibleData? SingleCollectibleData { get; private set; }

    /// <summary>The name of the sprite that stands for it in the interface.</summary>
    public abstract string Sprite { get; }

    protected override void OnCreated()
    {
        base.OnCreated();
        RegisterOnClickCallback(OnClicked);
    }

    /// <summary>Gives the reward and removes the collectible. Further calls do nothing.</summary>
    public void CollectReward()
    {
        if (SingleCollectibleData == null || m_IsCollected)
            return;
        m_IsCollected = true;
        CollectibleManager.Instance!.DeregisterCollectible(this);
        GiveReward();
        Owner.Destroy();
    }

    protected abstract void GiveReward();

    /// <summary>What a tap does on the player's own island.</summary>
    protected abstract void PickUp();

    protected void Place(SingleCollectibleData a_Record, bool a_AutoRegister)
    {
        SingleCollectibleData = a_Record;
        Owner.Position = a_Record.Position;
        if (a_AutoRegister)
            CollectibleManager.Instance!.RegisterCollectible(this);
    }

    void OnClicked(Component? a_Source)
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        Log.Info($"[{Owner.Name}] Loot drop clicked");
        if (SingleCollectibleData != null)
            PickUp();
    }
}
