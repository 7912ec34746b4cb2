namespace Pobbles.Game;

/// <summary>The contents of one box: food in the order of the era's list, and an amount of the era's currency.</summary>
public sealed record HappinessPrize(IReadOnlyList<(PobbleItemDefn Item, int Count)> Food, int Currency)
{
    /// <param name="a_Tickets">The box's price. Dearer boxes hold more.</param>
    public static HappinessPrize Draw(int a_Tickets, Era a_Era)
    {
        IReadOnlyList<PobbleItemDefn> items = PobbleItemDefn.OfferedIn(a_Era);
        int[] counts = new int[items.Count];
        for (int draws = Chance.HalfOpen(a_Tickets, 2 * a_Tickets); draws > 0; draws--)
            counts[Chance.Below(items.Count)]++;
        float luck = Chance.Between(a_Tickets, 2.6f * a_Tickets);
        int currency = Math.Max(10 * a_Tickets, (int)(luck * luck * luck));
        return new([.. items.Zip(counts).Where(a_Entry => a_Entry.Second > 0)], currency);
    }
}
