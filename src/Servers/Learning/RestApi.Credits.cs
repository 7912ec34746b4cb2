namespace Pobbles.Servers;

// Credits belong to the account, not to the island. Every operation requires the credit token from the account's settings.
sealed partial class RestApi
{
    const string QUIZ = "quiz",
        VOYAGE = "voyage";

    /// <summary>For each reason: the credits awarded, the maximum awards in 24 hours, and the minimum time between two.</summary>
    static readonly Dictionary<string, (int Credit, int MaxPerDay, TimeSpan Cooldown)> s_Awards = new()
    {
        [QUIZ] = (2, 10, TimeSpan.FromSeconds(20)),
        // Credits replace the coins or the wisdom that a voyage would have brought, so they must be the exception.
        [VOYAGE] = (5, 1, TimeSpan.FromSeconds(20)),
    };

    IEnumerable<(string Path, Operation Operation)> CreditOperations() =>
        [
            ("/credit/show", ShowCredit),
            ("/credit/consume/{id}", SpendCredit),
            ("/credit/award/quiz", a_Form => AwardCredit(a_Form, QUIZ)),
            ("/credit/award/explore", a_Form => AwardCredit(a_Form, VOYAGE)),
        ];

    Account AuthorisedAccount(Form a_Form, string a_Id)
    {
        Account account = a_Accounts.Get(a_Id);
        return account.CreditToken != "" && account.CreditToken == a_Form["token"]
            ? account
            : throw new Refusal(403, "Please log in again.");
    }

    /// <summary>
    /// Returns the balance. When an island is loaded, the game also sends for how many credits it has received something. The
    /// others are given back: the game was killed before it had saved what they bought.
    /// </summary>
    object ShowCredit(Form a_Form)
    {
        Account account = AuthorisedAccount(a_Form, a_Form["userName"]);
        int delivered = a_Form["delivered"] == "" ? account.CreditSpent : Math.Max(0, a_Form.Number("delivered"));
        int lost = Math.Max(0, account.CreditSpent - delivered);
        if (lost > 0)
            Spend(account, -lost);
        return new { credit = account.Credit + lost };
    }

    /// <summary>A negative amount gives credits back.</summary>
    void Spend(Account a_Account, int a_Credits) =>
        a_Database.Execute(
            "update Accounts set Credit = Credit - @a_Credits, CreditSpent = CreditSpent + @a_Credits where Id = @Id",
            new { a_Account.Id, a_Credits }
        );

    object SpendCredit(Form a_Form)
    {
        Account account = AuthorisedAccount(a_Form, a_Form.Path("id"));
        int price = a_Form.Number("credit");
        if (price < 0 || price > account.Credit)
        {
            return new
            {
                status = Text(false),
                message = "You do not have enough DE Radevus.",
                credit = account.Credit,
            };
        }

        Spend(account, price);
        return new
        {
            status = Text(true),
            message = "",
            credit = account.Credit - price,
        };
    }

    object AwardCredit(Form a_Form, string a_Reason)
    {
        Account account = AuthorisedAccount(a_Form, a_Form["userName"]);
        (int credit, int maxPerDay, TimeSpan cooldown) = s_Awards[a_Reason];
        DateTime now = ServerClock.UtcNow;
        DateTime[] today = a_Database
            .Query<DateTime>(
                // An award in the future was made while the computer's clock was ahead.
                "select At from Awards where AccountId = @Id and Reason = @a_Reason and At > @Yesterday and At <= @now order by At",
                new
                {
                    account.Id,
                    a_Reason,
                    now,
                    Yesterday = now.AddDays(-1),
                }
            )
            .ToArray();
        if (today.Length >= maxPerDay || today.Length > 0 && now - today[^1] < cooldown)
            return new { bonus = Text(false), credit = account.Credit };
        a_Database.Execute(
            """
            insert into Awards values (@Id, @a_Reason, @credit, @now);
            update Accounts set Credit = Credit + @credit where Id = @Id
            """,
            new
            {
                account.Id,
                a_Reason,
                credit,
                now,
            }
        );
        return new { bonus = Text(true), credit = account.Credit + credit };
    }
}
