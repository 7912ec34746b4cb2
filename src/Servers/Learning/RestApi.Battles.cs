namespace Pobbles.Servers;

// The invasion schedule and battle results.
sealed partial class RestApi
{
    /// <summary>No invasions in an account's first days; after that, one every DAYS_BETWEEN days.</summary>
    const int PEACEFUL_DAYS = 3,
        DAYS_BETWEEN = 3,
        DAYS_OPEN = 2;

    const int POINTS_PER_STAR = 10;

    /// <summary>Even a victory with one star must pay for the repairs after it.</summary>
    internal const int COINS_PER_STAR = 100;

    /// <summary>A report has a score but no stars. These limits are those of the game's Invasion table.</summary>
    const int ONE_STAR_SCORE = 40,
        TWO_STAR_SCORE = 70,
        THREE_STAR_SCORE = 90;

    static readonly string[][] s_Armies =
    [
        ["Quad1_basic"],
        ["Quad1_basic", "Biped1_basic"],
        ["Quad1_basic", "Quad1_special", "Quad1_boss"],
        ["Biped1_basic", "Biped1_special", "Dragon1_basic"],
        ["Dragon1_basic", "Dragon1_special", "Biped1_boss", "Dragon1_boss"],
    ];

    IEnumerable<(string Path, Operation Operation)> BattleOperations() =>
        [("/multiplayer/show", ScheduleBattles), ("/multiplayer/results", SaveBattle)];

    /// <summary>Returns the current invasion, or the next one if the current one is over or has been fought.</summary>
    object ScheduleBattles(Form a_Form)
    {
        Account child = Child(a_Form);
        DateTime first = HomeTime.FromUtc(FirstSeen(child)).Date;
        int days = (HomeTime.Now.Date - first).Days;
        if (child.Type != AccountType.Child || days < PEACEFUL_DAYS)
            return Array.Empty<object>();
        HashSet<string> fought = a_Database
            .Query<string>("select Code from Battles where AccountId = @Id", new { child.Id })
            .ToHashSet();
        int round = days / DAYS_BETWEEN;
        if (days % DAYS_BETWEEN >= DAYS_OPEN || fought.Contains(CodeOf(round)))
            round++;
        DateTime start = first.AddDays(round * DAYS_BETWEEN);
        // Only a battle in which the island held makes the next army stronger; skipping or being overrun does not.
        int held = a_Database.One<int>(
            "select count(*) from Battles where AccountId = @Id and Score >= @Least",
            new { child.Id, Least = ONE_STAR_SCORE }
        );
        int strength = Math.Min(held, 10);
        return new[]
        {
            new
            {
                _id = CodeOf(round),
                code = CodeOf(round),
                skippable = true,
                difficulty = .25 + .075 * strength,
                monsterType = s_Armies[Math.Min(strength / 2, s_Armies.Length - 1)],
                startDate = Date(HomeTime.ToUtc(start)),
                endDate = Date(HomeTime.ToUtc(start.AddDays(DAYS_OPEN))),
                rewards = Enumerable
                    .Range(1, 3)
                    .Select(a_Star => new
                    {
                        _id = $"{CodeOf(round)}-{a_Star}",
                        points = a_Star * POINTS_PER_STAR,
                        star = a_Star,
                        items = new[]
                        {
                            Reward("wisdom", 3 * a_Star, "Wisdom"),
                            Reward("currentAgeCurrency", COINS_PER_STAR * a_Star, "Coins"),
                            Reward("glimraPoints", a_Star * POINTS_PER_STAR, "Glimra points"),
                        },
                    }),
            },
        };
    }

    /// <summary>When the account was made, or first used since if the computer's clock was ahead then.</summary>
    DateTime FirstSeen(Account a_Child)
    {
        DateTime now = ServerClock.UtcNow;
        if (a_Child.Created <= now)
            return a_Child.Created;
        return a_Database.One<DateTime?>(
                "select min(At) from Statements where AccountId = @Id and At <= @now",
                new { a_Child.Id, now }
            ) ?? now;
    }

    static int StarsOfVictory(double a_Score) =>
        a_Score switch
        {
            >= THREE_STAR_SCORE => 3,
            >= TWO_STAR_SCORE => 2,
            _ => 1,
        };

    static string CodeOf(int a_Round) => $"BATTLE{a_Round}";

    static object Reward(string a_Code, int a_Amount, string a_Name) =>
        new
        {
            code = a_Code,
            _id = a_Code,
            amount = a_Amount,
            name = a_Name,
        };

    object SaveBattle(Form a_Form)
    {
        Account child = Child(a_Form);
        int inserted = a_Database.Execute(
            "insert or ignore into Battles values (@Id, @Code, @Score, @Enemies, @Buildings, @Towers, @Now)",
            new
            {
                child.Id,
                Code = a_Form["code"],
                Score = a_Form.Number("score"),
                Enemies = a_Form.Number("enemiesKilled"),
                Buildings = a_Form.Number("buildingsDestroyed"),
                Towers = a_Form.Number("friendsTowers"),
                Now = ServerClock.UtcNow,
            }
        );
        if (inserted > 0 && a_Form["results"] == "victory")
            GivePoints(child.Id, a_Form["code"], StarsOfVictory(a_Form.Number("score")) * POINTS_PER_STAR);
        return s_EmptyReply;
    }
}
