namespace Pobbles.Servers;

// The leaderboards: correct answers this week, battle scores and points.
sealed partial class RestApi
{
    const int MAX_BOARD_ROWS = 50;
    const int MONTHS_PER_YEAR = 12;

    /// <summary>The first places of a finished year are paid these credits.</summary>
    const int YEARLY_WINNERS = 3;
    const int YEARLY_CREDITS = 8000;

    /// <summary>
    /// The points needed for a place on the board of a finished period, for each of its months. Otherwise the only child of a
    /// family would win the year with a single point. Four won challenges, or four victories with three stars, are enough for a
    /// month.
    /// </summary>
    const int MIN_POINTS_PER_MONTH = 100;

    sealed class Place
    {
        public string AccountId { get; init; } = "";
        public int Score { get; init; }
        public double Seconds { get; init; }
        public DateTime At { get; set; }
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
                select AccountId, sum(Correct) as Score, sum(Seconds) as Seconds, max(At) as At from Answers where At >= @Start and At < @End group by AccountId order by Score desc, Seconds
                """,
                new { Week.Now.Start, Week.Now.End }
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
                    from Battles where At >= @Start and At < @End group by AccountId order by Score desc
                    """,
                    new { Week.Now.Start, Week.Now.End }
                ),
            ],
            Week.Now.End,
            a_IsBattle: true
        );

    object ShowPointBoard(Form a_Form)
    {
        int months = Math.Clamp(a_Form.Number("period"), 1, MONTHS_PER_YEAR);
        (DateTime start, DateTime end) = PeriodOf(ServerClock.UtcNow, months);
        return a_Form.Flag("finished")
            ? ShowFinishedPointBoard(a_Form, months, start)
            : Board(a_Form, PointPlaces(a_Form["grade"], start, end), end);
    }

    /// <summary>
    /// The latest finished period in which the child earned points, and the grade in which it earned most of them, so that neither
    /// a long absence nor a new grade loses a prize.
    /// </summary>
    object ShowFinishedPointBoard(Form a_Form, int a_Months, DateTime a_RunningSince)
    {
        Account child = Child(a_Form);
        DateTime[] earned =
        [
            .. a_Database.Query<DateTime>(
                "select At from Points where AccountId = @Id and At < @a_RunningSince order by At desc limit 1",
                new { child.Id, a_RunningSince }
            ),
        ];
        if (earned.Length == 0)
            return Board(a_Form, [], a_RunningSince);

        (DateTime start, DateTime end) = PeriodOf(earned[0], a_Months);
        string grade = a_Database.One<string>(
            """
            select Grade from Points where AccountId = @Id and At >= @start and At < @end group by Grade order by sum(Points) desc
            """,
            new
            {
                child.Id,
                start,
                end,
            }
        )!;
        // The points of all grades count, because most children change the grade during a year.
        string[] withEnoughPoints =
        [
            .. a_Database.Query<string>(
                """
                select AccountId from Points where At >= @start and At < @end group by AccountId having sum(Points) >= @Needed
                """,
                new
                {
                    start,
                    end,
                    Needed = MIN_POINTS_PER_MONTH * a_Months,
                }
            ),
        ];
        Place[] places = [.. PointPlaces(grade, start, end).Where(a_Place => withEnoughPoints.Contains(a_Place.AccountId))];
        // The game pays once for each date. So it must be the same in all time zones, and differ between December and its year.
        DateTime date = DateTime.SpecifyKind(HomeTime.FromUtc(end).Date, DateTimeKind.Utc).AddSeconds(-a_Months);
        foreach (Place place in places)
            place.At = date;
        if (a_Months == MONTHS_PER_YEAR && places.Take(YEARLY_WINNERS).Any(a_Place => a_Place.AccountId == child.Id))
            PayYearlyCredits(child, HomeTime.FromUtc(start).Year);
        return Board(a_Form, places, end);
    }

    void PayYearlyCredits(Account a_Child, int a_Year)
    {
        object award = new
        {
            a_Child.Id,
            Reason = $"year {a_Year}",
            Credit = YEARLY_CREDITS,
            Now = ServerClock.UtcNow,
        };
        if (a_Database.One<int>("select count(*) from Awards where AccountId = @Id and Reason = @Reason", award) > 0)
            return;
        a_Database.Execute(
            """
            insert into Awards values (@Id, @Reason, @Credit, @Now);
            update Accounts set Credit = Credit + @Credit where Id = @Id
            """,
            award
        );
    }

    /// <summary>Divides the year into periods of that many months, and takes the one that contains the time.</summary>
    static (DateTime Start, DateTime End) PeriodOf(DateTime a_Time, int a_Months)
    {
        DateTime time = HomeTime.FromUtc(a_Time);
        DateTime start = new(time.Year, (time.Month - 1) / a_Months * a_Months + 1, 1);
        return (HomeTime.ToUtc(start), HomeTime.ToUtc(start.AddMonths(a_Months)));
    }

    /// <summary>Ties go to whoever had the points first.</summary>
    Place[] PointPlaces(string a_Grade, DateTime a_Start, DateTime a_End) =>
        [
            .. a_Database.Query<Place>(
                """
                select AccountId, sum(Points) as Score, max(At) as At from Points
                where At >= @a_Start and At < @a_End and Grade = @a_Grade group by AccountId order by Score desc, max(At)
                """,
                new
                {
                    a_Grade,
                    a_Start,
                    a_End,
                }
            ),
        ];

    int PointsOf(string a_AccountId) =>
        a_Database.One<int>("select coalesce(sum(Points), 0) from Points where AccountId = @a_AccountId", new { a_AccountId });

    /// <summary>Awards points once for each reason. Returns the points awarded, or 0 for a repeated reason.</summary>
    int GivePoints(string a_AccountId, string a_Reason, int a_Points)
    {
        int inserted = a_Database.Execute(
            "insert or ignore into Points select Id, @a_Reason, @a_Points, @Now, Grade from Accounts where Id = @a_AccountId",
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
