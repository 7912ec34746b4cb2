namespace Pobbles.Engine;

public abstract partial class Layout
{
    /// <summary>
    /// Shows one row per item: reuses existing rows, creates missing ones and destroys the rest.
    /// New rows are made from <paramref name="a_Template"/>, or by default from the template named after the row's class.
    /// </summary>
    public void Fill<TItem, TRow>(IEnumerable<TItem> a_Items, Action<TRow, TItem> a_Show, string? a_Template = null)
        where TRow : Component
    {
        int at = 0;
        foreach (TItem item in a_Items)
        {
            if (at == Owner.Children.Count)
                Templates.Make(a_Template ?? typeof(TRow).Name, Owner);
            a_Show(Owner.Children[at++].Get<TRow>()!, item);
        }
        while (Owner.Children.Count > at)
            Owner.Children[^1].DestroyNow();
    }

    /// <summary>The component of the given type from each row, in order.</summary>
    public IEnumerable<T> Rows<T>()
        where T : Component => Owner.Children.Select(o => o.Get<T>()).OfType<T>();

    /// <summary>Removes all rows.</summary>
    public void Clear()
    {
        while (Owner.Children.Count > 0)
            Owner.Children[^1].DestroyNow();
    }
}
