/*
 * Models a gift and its items as read from the server's JSON. ScolaGift.FromJSONDict builds the
 * gift and has ScolaGiftItem.FromJSONDict read each entry of "items"; an item then works out which
 * currency to award and how to describe it.
 */
namespace Pobbles.Game;

/// <summary>A gift from the learning platform, whose items the game awards.</summary>
public sealed record ScolaGift(
    string id,
    string createdDate,
    string updatedDate,
    string userName,
    string name,
    string status,
    string message,
    string description,
    string title,
    ScolaGiftItem[] items
)
{
    public const string STATUS_UNCLAIMED = "Unclaimed";
    public const string STATUS_CLAIMED = "Claimed";

    /// <summary>
    /// Changes only a copy in memory; the gift it is called on keeps its status. Both share the
    /// same items array.
    /// </summary>
    public ScolaGift CloneAsClaimedGift() => this with { status = STATUS_CLAIMED };

    internal static ScolaGift FromJSONDict(ReplyObject a_Gift) =>
        new(
            a_Gift.Text("_id"),
            a_Gift.Text("createDate"),
            a_Gift.Text("updateDate"),
            a_Gift.Text("userName"),
            a_Gift.Text("name"),
            a_Gift.Text("status"),
            a_Gift.Text("message"),
            a_Gift.Text("description"),
            a_Gift.Text("title"),
            [.. (a_Gift.GetValueOrDefault("items") as List<object?> ?? []).ReadEach(ScolaGiftItem.FromJSONDict)]
        );
}

/// <param name="item">A currency code.</param>
public sealed record ScolaGiftItem(string item, int amount)
{
    /// <summary>The item's code, with the "current era" placeholder replaced by that era's currency.</summary>
    public string itemCodeToAward =>
        item == Constants.CURRENCY_TYPE_CURRENT_AGE && SceneEraHelper.CurrentEra.Currency() is { Length: > 0 } currency
            ? currency
            : item;
    /// <summary>
    /// Built from itemCodeToAward, not item, so the text names the currency that is awarded, and it
    /// can change with the current era.
    /// </summary>
    public string itemNameToDisplay => CurrencyTypeDataManager.Describe(amount, itemCodeToAward);

    /// <summary>
    /// An item without an "amount" counts as one.
    /// </summary>
    internal static ScolaGiftItem FromJSONDict(ReplyObject a_Item) => new(a_Item.Text("item"), a_Item.Optional("amount", 1));
}
