/*
 * Lets the game list and claim gifts and list and read inbox messages. The two list operations
 * write before they read: for a child account they first insert what has been earned, then query
 * the table, so a new row is already in that same reply. AddGift and AddMessage are the insert
 * steps, and the reason text passed to them decides whether a row is new, so a reason must come
 * out the same on each later request. ClaimGift and ReadMessage only change a flag on an existing
 * row, matched by both its id and its account.
 */
using System.Globalization;
using System.Text.Json;

namespace Pobbles.Servers;

// Gifts and inbox messages. They are created when the game requests the list, at most once for each reason.
sealed partial class RestApi
{
    /// <summary>
    /// Counted within one week. A week with 4 right answers is passed over for an older one that
    /// has 5 or more. At exactly 5, the gift is 25 currency and 1 wisdom.
    /// </summary>
    const int MIN_CORRECT_ANSWERS_FOR_GIFT = 5;

    /// <summary>
    /// A row of the Gifts table. The properties carry the column names, so rename both together.
    /// </summary>
    sealed class Gift
    {
        public string Id { get; init; } = "";
        public string Title { get; init; } = "";
        public string Message { get; init; } = "";
        /// <summary>
        /// JSON text written by AddGift, such as [{"item":"wisdom","amount":4}]. ListGifts parses
        /// it, so it must stay valid JSON.
        /// </summary>
        public string Items { get; init; } = "";
        public bool Claimed { get; init; }
        public DateTime Created { get; init; }
    }

    sealed class InboxMessage
    {
        public string Id { get; init; } = "";
        public string Title { get; init; } = "";
        public string Content { get; init; } = "";
        public string Type { get; init; } = "";
        public bool Read { get; init; }
        public DateTime Created { get; init; }
    }

    /// <summary>
    /// In both "{id}" routes, the id of the gift or message itself comes from the form field "_id",
    /// not from the path.
    /// </summary>
    IEnumerable<(string Path, Operation Operation)> MessageOperations() =>
        [
            ("/user/gifts/show", ListGifts),
            ("/user/gifts/{id}", ClaimGift),
            ("/user/message/show", ListMessages),
            ("/user/message/{id}", ReadMessage),
        ];

    object ListGifts(Form a_Form)
    {
        Account account = Child(a_Form);
        if (account.Type == AccountType.Child)
        {
            // Both calls must come before the query below, or new gifts would appear only at the
            // next request. Other account types only read.
            GiveForLearning(account);
            GivePrizes(account);
        }
        // The stored items are parsed so that they go out as a JSON array inside the reply, not as
        // a quoted string.
        return new
        {
            gifts = a_Database
                .Query<Gift>("select * from Gifts where AccountId = @Id and not Claimed order by Created", new { account.Id })
                .Select(a_Gift => new
                {
                    _id = a_Gift.Id,
                    createDate = Date(a_Gift.Created),
                    updateDate = Date(a_Gift.Created),
                    userName = account.Id,
                    name = a_Gift.Title,
                    status = "Unclaimed",
                    description = a_Gift.Message,
                    message = a_Gift.Message,
                    title = a_Gift.Title,
                    items = JsonDocument.Parse(a_Gift.Items).RootElement,
                }),
        };
    }

    /// <summary>
    /// Adds a gift for the latest finished week with enough correct answers, however long the child has been away.
    /// </summary>
    void GiveForLearning(Account a_Child)
    {
        // Answers of the running week are left out by the Start limit, as its count can still
        // grow. With 7, 9 and 3 right answers in weeks 10, 11 and 12, week 11 is chosen: week 12
        // has too few, and week 10 is older.
        IGrouping<Week, DateTime>? latest = a_Database
            .Query<DateTime>(
                "select At from Answers where AccountId = @Id and Correct and At < @Start",
                new { a_Child.Id, Week.Now.Start }
            )
            .GroupBy(Week.Of)
            .Where(a_Week => a_Week.Count() >= MIN_CORRECT_ANSWERS_FOR_GIFT)
            .MaxBy(a_Week => a_Week.Key.Number);
        // MaxBy gives null when no finished week reaches the minimum.
        if (latest == null)
            return;
        int right = latest.Count();
        string when = latest.Key == Week.Now.Previous ? "Last week" : "In your last week here";
        // The week number in the reason keeps later requests from adding this gift again. For
        // example, 23 right answers give 115 currency and 23 / 5 = 4 wisdom. Both caps, 500 and
        // 20, are reached at 100 right answers.
        AddGift(
            a_Child.Id,
            $"week {latest.Key.Number}",
            "A new week!",
            $"{when} you got {right} answers right. Here is something for your island.",
            ("currentAgeCurrency", Math.Min(right * 5, 500)),
            ("wisdom", Math.Min(right / 5, 20))
        );
    }

    /// <summary>
    /// Id is a fresh GUID on each call, so only a uniqueness rule on account and reason can make
    /// "insert or ignore" drop a repeat. Claimed is not inserted: its column default must be false,
    /// because a null would fail the "not Claimed" filter in ListGifts.
    /// </summary>
    void AddGift(
        string a_AccountId,
        string a_Reason,
        string a_Title,
        string a_Message,
        params (string Item, int Amount)[] a_Items
    ) =>
        a_Database.Execute(
            """
            insert or ignore into Gifts (Id, AccountId, Reason, Title, Message, Items, Created) values (@Id, @a_AccountId, @a_Reason, @a_Title, @a_Message, @Items, @Now)
            """,
            new
            {
                Id = Guid.NewGuid().ToString(),
                a_AccountId,
                a_Reason,
                a_Title,
                a_Message,
                Now = ServerClock.UtcNow,
                Items = JsonSerializer.Serialize(a_Items.Select(a_Item => new { item = a_Item.Item, amount = a_Item.Amount })),
            }
        );

    /// <summary>
    /// Records the claim only; the items are not credited here. The "status" flag is stored as
    /// sent, so a false value puts the gift back in the list.
    /// </summary>
    object ClaimGift(Form a_Form)
    {
        a_Database.Execute(
            "update Gifts set Claimed = @Claimed where Id = @Gift and AccountId = @Account",
            new
            {
                Claimed = a_Form.Flag("status"),
                Gift = a_Form["_id"],
                Account = a_Form.Path("id"),
            }
        );
        return s_EmptyReply;
    }

    object ListMessages(Form a_Form)
    {
        Account account = Child(a_Form);
        if (account.Type == AccountType.Child)
        {
            AddMessage(
                account.Id,
                "welcome",
                "notice",
                "Welcome to the island!",
                "Train your Pobbles with questions, and the island grows. You will find more questions under “Activities”."
            );
            // Follows the welcome message on purpose: if both get the same Created time, the query
            // falls back to rowid, which keeps the welcome first.
            AddLearningMessage(account);
        }
        return new
        {
            notification = a_Database
                .Query<InboxMessage>("select * from Messages where AccountId = @Id order by Created, rowid", new { account.Id })
                .Select(a_Message => new
                {
                    _id = a_Message.Id,
                    title = a_Message.Title,
                    content = a_Message.Content,
                    type = a_Message.Type,
                    flag = Text(a_Message.Read),
                    // The inbox shows the date as it is sent, so it must be the family's.
                    createDate = HomeTime
                        .FromUtc(a_Message.Created)
                        .ToString("yyyy-MM-dd'T'HH:mm:ss.fffzzz", CultureInfo.InvariantCulture),
                }),
        };
    }

    /// <summary>
    /// Once a week, names the weak subtopic that training comes back to first, unless the last message about it is still unread.
    /// Tells a child that has completed its grade how to go on.
    /// </summary>
    void AddLearningMessage(Account a_Child)
    {
        string grade = GradeOf(a_Child);
        // Inactive steps count neither as weak nor against completing the grade. In the choice
        // below, the key -1 puts the current step before any LastTraining of zero or more;
        // otherwise the smallest LastTraining wins, so 4 is taken before 9.
        SubtopicProgress[] journey = [.. m_Progress.Of(a_Child.Id, grade).Where(a_Step => a_Step.Active)];
        // The one in progress, or else the one that has rested longest.
        SubtopicProgress? weak = journey
            .Where(a_Step => a_Step.ComesAgain)
            .MinBy(a_Step => a_Step.IsCurrent ? -1 : a_Step.LastTraining);
        // All is true for an empty sequence, so the length check keeps a child without active
        // steps from being congratulated. Completion is tested first and therefore suppresses the
        // weekly tip.
        if (journey.Length > 0 && journey.All(a_Step => a_Step.IsComplete))
        {
            string next =
                grade == $"{Curriculum.GRADES}"
                    ? "This was the last grade. Your training now repeats things, so that you never forget them."
                    : "Ask a parent to choose the next grade.";
            bool isNew = AddMessage(
                a_Child.Id,
                $"grade {grade} complete",
                "tips",
                "Well done!",
                $"<strong>You have finished all your topics!</strong> {next}"
            );
            // The way on must not end because the child has used up its changes.
            if (isNew)
            {
                // Runs only when the message was really inserted. Without that condition, each
                // opening of the inbox would grant another grade change.
                a_Database.Execute(
                    "update Accounts set GradeChangesLeft = GradeChangesLeft + 1 where Id = @Id",
                    new { a_Child.Id }
                );
            }
        }
        else if (weak != null)
        {
            // The title doubles as the key of the unread check below. If its wording changes,
            // unread tips with the old title no longer hold back a new one.
            string title = $"A tip: {weak.Subtopic.Name}";
            const string UNREAD = "select count(*) from Messages where AccountId = @Id and Title = @title and not Read";
            if (a_Database.One<int>(UNREAD, new { a_Child.Id, title }) > 0)
                return;
            // The reason holds only the week, so a child gets one tip a week even if the weak
            // subtopic changes meanwhile.
            AddMessage(
                a_Child.Id,
                $"tip {Week.Now.Number}",
                "tips",
                title,
                $"Here is something to practise this week: <strong>{weak.Subtopic.Name}</strong>. It will come again in your training."
            );
        }
    }

    /// <summary>Returns false if the child already has a message for this reason.</summary>
    bool AddMessage(string a_AccountId, string a_Reason, string a_Type, string a_Title, string a_Content) =>
        a_Database.Execute(
            """
            insert or ignore into Messages (Id, AccountId, Reason, Type, Title, Content, Created) values (@Id, @a_AccountId, @a_Reason, @a_Type, @a_Title, @a_Content, @Now)
            """,
            new
            {
                Id = Guid.NewGuid().ToString(),
                a_AccountId,
                a_Reason,
                a_Type,
                a_Title,
                a_Content,
                Now = ServerClock.UtcNow,
            }
        ) > 0;

    /// <summary>Ignores the id in the path, which may be the message's or the user's, and uses the form fields.</summary>
    object ReadMessage(Form a_Form)
    {
        // Read is only ever set here, never cleared, so repeating the request changes nothing. The
        // reply is the same when no row matches.
        a_Database.Execute(
            "update Messages set Read = 1 where Id = @Message and AccountId = @Account",
            new { Message = a_Form["_id"], Account = a_Form["userName"] }
        );
        return s_EmptyReply;
    }
}
