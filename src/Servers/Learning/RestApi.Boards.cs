namespace Pobbles.Servers;

// The leaderboards: correct answers this week, battle scores and points.
sealed partial class RestApi
{
    const int MAX_BOARD_ROWS = 50;

    sealed class Place
    {
        public string AccountId { get; init; } = "";
        public int Score { get; init; }
        public double Seconds { get; init; }
        public DateTime At { get; init; }
        public int Enemies { get; init; }
        public int Buildings { get; init; }
        public int Towers { get; init; }
    }

    IEnumerable<(string Path, Operation Operation)> BoardOperations() =>
        [
            ("/leaderboard/weekly/show", a_Form => Board(a_Form, QuizPlaces(), Week.Now.End)),
            ("/leaderboard/b2b/show", ShowSchoolBoard),
            ("/multiplayer/leaderboard/show", ShowBattleBoard),
            ("/point/glimra/show", ShowPointBoard),
            (
                "/tournament/accumulator/user/show",
                a_Form => new { point = PointsOf(Child(a_Form).Id), now = Milliseconds(ServerClock.UtcNow) }
            ),
        ];

    /// <summary>Ranked by correct answers this week. Ties go to the shorter total time.</summary>
    Place[] QuizPlaces() =>
        [
            .. a_Database.Query<Place>(
                """
                select AccountId, sum(Correct) as Score, sum(Seconds) as Seconds, max(At) as At from Answers where At >= @Start group by AccountId order by Score desc, Seconds
                """,
                new { Week.Now.Start }
            ),
        ];

    object ShowSchoolBoard(Form a_Form)
    {
        string school = Child(a_Form).School;
        bool IsInSameSchoolAndGrade(Place a_Place)
        {
            Account account = a_Accounts.Get(a_Place.AccountId);
            return account.School == school && account.Grade == a_Form["grade"];
        }
        return Board(a_Form, [.. QuizPlaces().Where(IsInSameSchoolAndGrade)], Week.Now.End);
    }

    object ShowBattleBoard(Form a_Form) =>
        Board(
            a_Form,
            [
                .. a_Database.Query<Place>(
                    """
                    select AccountId, sum(Score) as Score, max(At) as At, sum(Enemies) as Enemies, sum(Buildings) as Buildings, sum(Towers) as Towers
                    from Battles where At >= @Start group by AccountId order by Score desc
                    """,
                    new { Week.Now.Start }
                ),
            ],
            Week.Now.End,
            a_IsBattle: true
        );

    object ShowPointBoard(Form a_Form)
    {
        DateTime now = ServerClock.UtcNow;
        int months = Math.Clamp(a_Form.Number("period"), 1, 12);
        // Divide the year into periods of that many months, and take the one that contains today.
        DateTime start = new(now.Year, (now.Month - 1) / months * months + 1, 1, 0, 0, 0, DateTimeKind.Utc);
        return Board(
            a_Form,
            [
                .. a_Database.Query<Place>(
                    """
                    select AccountId, sum(Points) as Score, max(At) as At from Points join Accounts on AccountId = Id where At >= @start and Grade = @Grade group by AccountId order by Score desc
                    """,
                    new { start, Grade = a_Form["grade"] }
                ),
            ],
            start.AddMonths(months)
        );
    }

    int PointsOf(string a_AccountId) =>
        a_Database.One<int>("select coalesce(sum(Points), 0) from Points where AccountId = @a_AccountId", new { a_AccountId });

    /// <summary>Awards points once for each reason. Returns the points awarded, or 0 for a repeated reason.</summary>
    int GivePoints(string a_AccountId, string a_Reason, int a_Points)
    {
        int inserted = a_Database.Execute(
            "insert or ignore into Points values (@a_AccountId, @a_Reason, @a_Points, @Now)",
            new
            {
                a_AccountId,
                a_Reason,
                a_Points,
                Now = ServerClock.UtcNow,
            }
        );
        return inserted == 0 ? 0 : a_Points;
    }

    object Board(Form a_Form, Place[] a_Places, DateTime a_End, bool a_IsBattle = false)
    {
        (string AccountId, Dictionary<string, object> Row)[] rows = a_Places
            .Select((a_Place, a_Index) => (a_Place.AccountId, Row: RowOf(a_Place, a_Index + 1, a_IsBattle)))
            .ToArray();
        return new
        {
            leaderboard = rows.Take(MAX_BOARD_ROWS).Select(a_Row => a_Row.Row),
            user = rows.FirstOrDefault(a_Row => a_Row.AccountId == a_Form["userName"]).Row,
            now = Milliseconds(ServerClock.UtcNow),
            lastDay = Milliseconds(a_End),
        };
    }

    Dictionary<string, object> RowOf(Place a_Place, int a_Rank, bool a_IsBattle)
    {
        Dictionary<string, object> row = new()
        {
            ["userName"] = a_Place.AccountId,
            ["name"] = a_Accounts.Get(a_Place.AccountId).FullName,
            ["rank"] = a_Rank,
            ["score"] = a_Place.Score,
            ["time"] = (int)a_Place.Seconds,
            ["createDate"] = Milliseconds(a_Place.At),
        };
        if (a_IsBattle)
        {
            row["enemiesKilled"] = a_Place.Enemies;
            row["buildingsDestroyed"] = a_Place.Buildings;
            row["friendsTowers"] = a_Place.Towers;
        }

        return row;
    }
}
