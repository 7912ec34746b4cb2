using System.Globalization;

namespace Pobbles.Servers;

// Each week has a challenge: the same questions for all children of a grade, from Tuesday to Sunday.
sealed partial class RestApi
{
    const int FEE = 50;

    /// <summary>Without competitors, one right answer would win.</summary>
    const int MIN_CORRECT_ANSWERS_FOR_PRIZE = 5;

    /// <summary>The prizes for the first three places. The bonus is added if every answer was correct.</summary>
    static readonly ((int Prize, int Bonus) Coin, (int Prize, int Bonus) Wisdom, (int Prize, int Bonus) Glimra)[] s_Prizes =
    [
        ((500, 250), (30, 10), (30, 10)),
        ((300, 150), (20, 10), (20, 10)),
        ((200, 100), (10, 10), (10, 10)),
    ];

    IEnumerable<(string Path, Operation Operation)> TournamentOperations() =>
        [
            ("/tournament/show", ShowTournament),
            ("/tournament/leaderboard/show", ShowTournamentBoard),
            ("/tournament/glimra/linked-parents", RewardLinkedParent),
        ];

    /// <summary>That week's challenge for the child's grade, or the one that the child began before a change of grade.</summary>
    QuizId TournamentOf(Account a_Child, Week a_Week) =>
        TournamentsOf(a_Child).FirstOrDefault(a_Quiz => a_Quiz.Number == a_Week.Number)
        ?? new(QuizKind.Tournament, GradeOf(a_Child), a_Week.Number);

    /// <summary>The challenges in which the child has answered.</summary>
    QuizId[] TournamentsOf(Account a_Child) =>
        [
            .. a_Database
                .Query<string>(
                    "select distinct Quiz from Answers where AccountId = @Id and Quiz like @Pattern",
                    new { a_Child.Id, Pattern = $"{(char)QuizKind.Tournament}-%" }
                )
                .Select(a_Quiz => QuizId.Parse(a_Quiz)!),
        ];

    object ShowTournament(Form a_Form)
    {
        Account child = Child(a_Form);
        Week week = Week.Now;
        QuizId id = TournamentOf(child, week);
        Answer[] answers = [.. a_Records.AnswersOf(child.Id).Where(a_Answer => a_Answer.Quiz == id.ToString())];
        return new
        {
            previewDate = Milliseconds(week.Start),
            startDate = Milliseconds(week.Start.AddDays(1)),
            endDate = Milliseconds(week.End),
            now = Milliseconds(ServerClock.UtcNow),
            title = "Zippy's Challenge",
            message = "Ten questions, one try. Five right can win!",
            tips = "A bit of everything from your grade",
            cost = FEE,
            total = Quizzes.LengthOf(QuizKind.Tournament),
            count = new Attempt(id, answers).Answered,
            score = answers.Count(a_Answer => a_Answer.Correct),
            time = answers.Sum(a_Answer => a_Answer.Seconds),
            data = LearningFiles.AddressOf(a_Form.Host, id),
            id = id.InBraces,
            grade = $"Grade {id.Code}",
            qti = id.ToString(),
            prizes = s_Prizes.Select(a_Prize => new
            {
                coin = Text(a_Prize.Coin),
                wisdom = Text(a_Prize.Wisdom),
                glimra = Text(a_Prize.Glimra),
            }),
        };
    }

    static string Text((int Prize, int Bonus) a_Prize) => $"{a_Prize.Prize}+{a_Prize.Bonus}";

    /// <summary>The leaderboard of this week's challenge, or of last week's until this one starts on Tuesday.</summary>
    object ShowTournamentBoard(Form a_Form)
    {
        Week week = ServerClock.UtcNow < Week.Now.Start.AddDays(1) ? Week.Now.Previous : Week.Now;
        return TournamentPlaces(TournamentOf(Child(a_Form), week))
            .Select(
                (a_Place, a_Index) =>
                    new
                    {
                        rank = a_Index + 1,
                        name = a_Accounts.Get(a_Place.AccountId).FullName,
                        score = a_Place.Score,
                        time = a_Place.Seconds.ToString("0.###", CultureInfo.InvariantCulture),
                        point = a_Place.Score * 10,
                        createDate = Date(a_Place.At),
                    }
            )
            // The names must be looked up now, inside the operation's transaction.
            .ToArray();
    }

    Place[] TournamentPlaces(QuizId a_Tournament) =>
        [
            .. a_Database.Query<Place>(
                """
                select AccountId, sum(Correct) as Score, sum(Seconds) as Seconds, max(At) as At from Answers where Quiz = @Quiz group by AccountId order by Score desc, Seconds
                """,
                new { Quiz = a_Tournament.ToString() }
            ),
        ];

    /// <summary>Adds the prizes of all challenges that have ended, however long the child has been away.</summary>
    void GivePrizes(Account a_Child)
    {
        foreach (QuizId tournament in TournamentsOf(a_Child).Where(a_Quiz => a_Quiz.Number < Week.Now.Number))
            GivePrize(a_Child, tournament);
    }

    /// <summary>Adds the prize as a gift for a place in the top three of a challenge, once.</summary>
    void GivePrize(Account a_Child, QuizId a_Tournament)
    {
        string reason = $"challenge {a_Tournament.Number}";
        const string GIVEN = "select count(*) from Gifts where AccountId = @Id and Reason = @reason";
        if (a_Database.One<int>(GIVEN, new { a_Child.Id, reason }) > 0)
            return;
        Place[] places = TournamentPlaces(a_Tournament);
        int place = Array.FindIndex(places, a_Place => a_Place.AccountId == a_Child.Id);
        if (place < 0 || place >= s_Prizes.Length || places[place].Score < MIN_CORRECT_ANSWERS_FOR_PRIZE)
            return;
        bool isPerfect = places[place].Score == Quizzes.LengthOf(QuizKind.Tournament);
        int Sum((int Prize, int Bonus) a_Prize) => a_Prize.Prize + (isPerfect ? a_Prize.Bonus : 0);
        ((int Prize, int Bonus) coin, (int Prize, int Bonus) wisdom, (int Prize, int Bonus) glimra) = s_Prizes[place];
        GivePoints(a_Child.Id, reason, Sum(glimra));
        AddGift(
            a_Child.Id,
            reason,
            $"Place {place + 1}!",
            "You were among the best in Zippy's Challenge.",
            ("currentAgeCurrency", Sum(coin)),
            ("wisdom", Sum(wisdom))
        );
    }

    const int LINKED_PARENT_POINTS = 50;

    object RewardLinkedParent(Form a_Form)
    {
        Account child = Child(a_Form);
        return new
        {
            results = new { point = $"{(child.ParentId == null ? 0 : GivePoints(child.Id, "parent", LINKED_PARENT_POINTS))}" },
        };
    }
}
