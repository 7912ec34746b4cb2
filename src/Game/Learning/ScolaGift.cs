namespace Pobbles.Game;

/// <summary>A present from the learning platform; the game pays out what is in it.</summary>
public sealed record ScolaGift(
    string id, string createdDate, string updatedDate, string userName, string name, string status, string message, string description,
    string title, ScolaGiftItem[] items)
{
    public const string STATUS_UNCLAIMED = "Unclaimed";
    public const string STATUS_CLAIMED = "Claimed";

    public ScolaGift CloneAsClaimedGift() => this with { status = STATUS_CLAIMED };

    internal static ScolaGift FromJSONDict(ReplyObject a_Gift) => new(
        a_Gift.Text("_id"), a_Gift.Text("createDate"), a_Gift.Text("updateDate"), a_Gift.Text("userName"), a_Gift.Text("name"),
        a_Gift.Text("status"), a_Gift.Text("message"), a_Gift.Text("description"), a_Gift.Text("title"),
        [.. (a_Gift.GetValueOrDefault("items") as List<object?> ?? []).ReadEach(ScolaGiftItem.FromJSONDict)]);
}

/// <param name="item">The code of a currency.</param>
public sealed record ScolaGiftItem(string item, int amount)
{
    const string CURRENCY_OF_THE_ERA = "currentAgeCurrency";

    /// <summary>The currency of the era that is being played; none before there is one. The island sets it.</summary>
    public static Func<string?> CurrencyOfCurrentEra { get; set; } = () => null;

    public string itemCodeToAward => item == CURRENCY_OF_THE_ERA ? CurrencyOfCurrentEra() ?? item : item;
    public string itemNameToDisplay => $"{amount} {itemCodeToAward}";

    internal static ScolaGiftItem FromJSONDict(ReplyObject a_Item) => new(a_Item.Text("item"), a_Item.Optional("amount", 1));
}
