namespace Pobbles.Game;

/// <summary>The picture above a message: the tome, currency or thing that its words mention. Hidden if there is none.</summary>
public sealed class MessageSubject : Component
{
    /// <summary>The first entry that occurs in a message gives its picture, so a price comes before what is paid for.</summary>
    static readonly (string Words, string Sprite)[] s_Things =
    [
        .. new[]
        {
            Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET,
            Constants.CURRENCY_TYPE_KQ_CREDIT,
            Constants.CURRENCY_TYPE_WISDOM,
            Constants.CURRENCY_TYPE_ENERGY,
        }
            .Concat(EraCurrency.Eras.Select(EraCurrency.Currency))
            .Select(a_Currency => (a_Currency, CurrencyTypeDataManager.GetCurrencyIcon(a_Currency))),
        ("monsters", "Battle/Monster"),
        ("explor", "Icons/boat"),
        ("clear obstacles", "Icons/axe"),
        ("new age", "Icons/compass"),
    ];

    Image m_Picture;
    TomeCover m_Tome;

    public void Show(string a_Message)
    {
        DBData_Tome? tome = FindTome(a_Message);
        string? sprite = s_Things.FirstOrDefault(a_Thing => Mentions(a_Message, a_Thing.Words)).Sprite;
        Owner.SetActive(tome != null || sprite != null);
        m_Tome.Owner.SetActive(tome != null);
        m_Picture.Owner.SetActive(tome == null);
        if (tome != null)
            m_Tome.Show(tome, Shade.Normal);
        else
            m_Picture.Sprite = sprite ?? "";
    }

    /// <summary>Tomes of different eras share names, so only those of the scene's era count.</summary>
    static DBData_Tome? FindTome(string a_Message) =>
        TomesDatabase
            .Instance?.AllTomes.GetValueOrDefault(SceneEraHelper.CurrentEra)
            ?.Select(TomesDatabase.Instance.GetData)
            .Where(a_Tome => Mentions(a_Message, a_Tome!.m_TomeName))
            .MaxBy(a_Tome => a_Tome!.m_TomeName.Length);

    static bool Mentions(string a_Message, string a_Words) => a_Message.Contains(a_Words, StringComparison.OrdinalIgnoreCase);
}
