/*
 * Mirrors three stored currencies in m_Rewards and turns them into real rewards on a tap. A change
 * of any of them arrives through the currency event and leads to UpdateStoredCurrency, which
 * rebuilds m_Rewards and shows or hides the chest with its bubble. CollectRewards relies on that
 * path: it only sets the stored amounts to 0 and leaves the hiding to the event.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The chest that holds what study mode has earned. It shows while anything is stored, and pays it out when tapped.</summary>
public sealed class GameEntity_Lockbox : GameEntity
{
    const string GOLD = Constants.CURRENCY_TYPE_LOCKBOX_GOLD,
        WISDOM = Constants.CURRENCY_TYPE_LOCKBOX_WISDOM,
        XP = Constants.CURRENCY_TYPE_LOCKBOX_XP;

    [Authored]
    Vector3 m_AlertBubbleOffset;

    QuizRewards m_Rewards = new();

    public bool HasRewardsToCollect => !m_Rewards.IsEmpty;

    /// <summary>Null where the box stays hidden: on a visited island and during an invasion.</summary>
    CurrencyManager? Currencies { get; set; }

    protected override void OnCreated() => RegisterOnClickCallback(_ => CollectRewards());

    protected override void OnFirstFrame()
    {
        // Returns before subscribing, so Currencies stays null and OnDestroyed has nothing to
        // unsubscribe.
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || InvasionManager.IsDoingInvasion)
        {
            Owner.SetActive(false);
            return;
        }
        Currencies = CurrencyManager.LocalPlayerInstance!;
        Currencies.OnAnyCurrencyChangedE += OnAnyCurrencyChanged;
        // The event reports changes only, so amounts stored earlier have to be read once here.
        UpdateStoredCurrency();
    }

    protected override void OnDestroyed()
    {
        Currencies?.OnAnyCurrencyChangedE -= OnAnyCurrencyChanged;
        base.OnDestroyed();
    }

    public void CollectRewards()
    {
        if (!HasRewardsToCollect)
            return;
        // Emptying the stored currencies replaces the field, and finally hides the box.
        QuizRewards rewards = m_Rewards;
        Log.Info($"Collecting rewards from Lock Box. [XP: {rewards.xp}, Gold: {rewards.gold}, Wisdom: {rewards.wisdom}]");
        if (rewards.wisdom > 0)
        {
            Currencies!.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, rewards.wisdom, a_AllowOvercap: true);
            Currencies.SetCurrency(WISDOM, 0);
            PlayHere(ParticleFactory.SpawnParticles_CollectWisdom(null));
        }
        if (rewards.gold > 0)
        {
            // The stored gold belongs to no age; the currency it is paid in is looked up at the
            // moment of collecting.
            Currencies!.AddCurrency(CurrencyTypeDataManager.GetCurrencyTypeForAge(), rewards.gold, a_AllowOvercap: true);
            Currencies.SetCurrency(GOLD, 0);
            PlayHere(ParticleFactory.SpawnParticles_CollectGold(null));
        }
        if (rewards.xp > 0)
        {
            Currencies!.SetCurrency(XP, 0);
            FlimboManager roster = FlimboManager.Instance!;
            // Rounded up, so a small total still gives everyone something: 10 XP among 4 creatures
            // passes on 3. Math.Max keeps the divisor at 1 when the roster is empty.
            roster.GrantExpToAllFlimbos((int)Math.Ceiling((double)rewards.xp / Math.Max(1, roster.ActiveFlimbos.Count)));
            PlayHere(ParticleFactory.SpawnParticles_CollectXP(null));
        }
        PlayHere(ParticleFactory.SpawnParticles_SmokePuffDisappear(null));
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Voyage_Reward"));
    }

    public void AddRandomContents()
    {
        foreach (string currency in (string[])[GOLD, WISDOM, XP])
            Currencies?.AddCurrency(currency, Chance.Below(100));
    }

    void OnAnyCurrencyChanged(string a_Currency, int a_Old, int a_New)
    {
        if (a_Currency is GOLD or WISDOM or XP)
            UpdateStoredCurrency();
    }

    void UpdateStoredCurrency()
    {
        m_Rewards = new(Currencies!.GetCurrency(GOLD), Currencies.GetCurrency(WISDOM), Currencies.GetCurrency(XP));
        Owner.SetActive(HasRewardsToCollect);
        // Keeps a bubble that is already there, so further changes while something is stored do
        // not spawn another.
        AlertBubble = HasRewardsToCollect ? AlertBubble ?? this.SpawnStoryBubble(m_AlertBubbleOffset) : null;
    }

    void PlayHere(ParticleController a_Effect)
    {
        a_Effect.Owner.Position = Owner.Position;
        a_Effect.Play();
    }
}
