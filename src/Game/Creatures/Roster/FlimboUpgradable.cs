namespace Pobbles.Game;

/// <summary>One creature's own state: who it is, its level and experience, and its care meters.</summary>
public sealed partial class FlimboUpgradable : Component
{
    int m_CurrentLevel = 1,
        m_CurrentExp;

    /// <summary>Raised when any creature's level or experience has changed.</summary>
    public static event Action<FlimboUpgradable>? OnAnyFlimboUpgradableChangedE;

    /// <summary>Raised with the change of experience.</summary>
    public event Action<int>? m_OnExpGainedEvent;

    public string FlimboTypeID { get; set; } = "";

    /// <summary>The number among the creatures of its type; -1 until set. It can be set only once.</summary>
    public int UniqueID
    {
        get;
        set => field = field < 0 ? value : field;
    } = -1;

    /// <summary>Can be set only while it is empty.</summary>
    public string FlimboName
    {
        get;
        set => field = field == "" ? value : field;
    } = "";

    /// <summary>Such as "StoneAge.Flimbo.Vodorav:1". Empty until the creature has a type and a number.</summary>
    public string EntityUniqueID => UniqueID < 0 || FlimboTypeID == "" ? "" : $"{FlimboTypeID}:{UniqueID}";

    /// <summary>The type's table row.</summary>
    public DBData_Flimbo? DBData => field ??= FlimbosDatabase.Instance?.GetData(FlimboTypeID);

    /// <summary>The individual's table row. Null for a creature beyond those that the table lists.</summary>
    public DBData_FlimboInfo? Info => FlimboInfoDatabase.Instance?.GetData(EntityUniqueID);

    public int CurrentLevel
    {
        get => m_CurrentLevel;
        set
        {
            if (m_CurrentLevel == value)
                return;
            m_CurrentLevel = value;
            OnAnyFlimboUpgradableChangedE.Raise(this);
        }
    }

    /// <summary>Cumulative over all levels.</summary>
    public int CurrentXP
    {
        get => m_CurrentExp;
        set
        {
            int change = value - m_CurrentExp;
            if (change == 0)
                return;
            m_CurrentExp = value;
            m_OnExpGainedEvent.Raise(change);
            OnAnyFlimboUpgradableChangedE.Raise(this);
        }
    }

    public DBData_Flimbo.SingleUpgrade? GetUpgradeAtIndex(int a_Level) => DBData?.GetUpgradeData(a_Level);

    public DBData_Flimbo.SingleUpgrade? GetCurrentUpgrade() => GetUpgradeAtIndex(m_CurrentLevel);

    public DBData_Flimbo.SingleUpgrade? GetNextUpgrade() => GetUpgradeAtIndex(m_CurrentLevel + 1);

    public bool HasUpgradesAvailable() => GetNextUpgrade() != null;

    public bool HasExpRequiredToLevel() => m_CurrentExp >= GetNextUpgrade()?.m_TotalExpRequired;

    /// <param name="a_Progress">The experience earned within the current level, up to the span.</param>
    /// <param name="a_Span">The experience between this level and the next; 0 at the top level.</param>
    public bool HasExpRequiredToLevel(out int a_Progress, out int a_Span)
    {
        a_Progress = 0;
        a_Span = 0;
        if (GetCurrentUpgrade() is not { } current || GetNextUpgrade() is not { } next)
            return false;
        a_Span = Math.Max(0, next.m_TotalExpRequired - current.m_TotalExpRequired);
        a_Progress = Math.Clamp(m_CurrentExp - current.m_TotalExpRequired, 0, a_Span);
        return a_Progress >= a_Span;
    }

    public bool HasCurrencyRequiredToLevel() => GetCurrentUpgrade() != null && Wisdom >= GetNextUpgrade()?.m_WisdomCost;

    static int Wisdom => CurrencyManager.LocalPlayerInstance?.GetCurrency(Constants.CURRENCY_TYPE_WISDOM) ?? 0;

    /// <summary>Experience may run ahead by several levels. At the top level it stays at that level's total.</summary>
    public void AddExp(int a_Amount)
    {
        if (a_Amount <= 0)
            return;
        if (HasUpgradesAvailable())
            CurrentXP = (int)Math.Min(int.MaxValue, (long)m_CurrentExp + a_Amount);
        else if (GetCurrentUpgrade() is { } top)
            CurrentXP = top.m_TotalExpRequired;
    }

    /// <summary>Takes over a saved state without raising events.</summary>
    public void InitializeFromSerializedFlimboData(SingleFlimboData a_Record)
    {
        m_CurrentLevel = a_Record.CurrentLevel;
        m_CurrentExp = a_Record.CurrentExp;
        UniqueID = a_Record.UniqueID;
        skillTimeStamp = a_Record.skillTimeStamp;
        hungerTimeStamp = a_Record.hungerTimeStamp;
        affectionTimeStamp = a_Record.affectionTimeStamp;
        m_LastClaimTimeStamp = a_Record.lastClaimTimeStamp;
        SetName(a_Record.FlimboName);
    }

    /// <summary>Uses the individual's name from the table, if it has one.</summary>
    public void SetName(string a_Fallback) => FlimboName = Info?.m_FlimboName is { Length: > 0 } name ? name : a_Fallback;

    public SingleFlimboData ToRecord() =>
        new(FlimboTypeID, FlimboName)
        {
            CurrentLevel = m_CurrentLevel,
            CurrentExp = m_CurrentExp,
            UniqueID = UniqueID,
            skillTimeStamp = skillTimeStamp,
            hungerTimeStamp = hungerTimeStamp,
            affectionTimeStamp = affectionTimeStamp,
            lastClaimTimeStamp = m_LastClaimTimeStamp,
        };

    static FlimboUpgradable() => Statics.OnReset(() => OnAnyFlimboUpgradableChangedE = null);
}
