namespace Pobbles.Servers;

sealed partial class RestApi
{
    IEnumerable<(string Path, Operation Operation)> AccountOperations() =>
        [
            ("/user/create", ConfirmUser),
            ("/user/update/{id}", ConfirmUpdate),
            ("/user/show", ShowSettings),
            ("/user/{setting}/{id}", ChangeSetting),
            ("/system/avatar/list", a_Form => new { avatars = s_Avatars }),
            (
                "/system/version/show",
                a_Form => new
                {
                    version = new
                    {
                        itunes = "1.0",
                        playstore = "1.0",
                        critical = false,
                    },
                }
            ),
        ];

    const int ERAS = 4,
        FACES = 14;

    /// <summary>The avatars built into the game, FACES for each era. The game decides which of them are unlocked.</summary>
    static readonly object[] s_Avatars =
    [
        .. Enumerable
            .Range(0, ERAS * FACES)
            .Select(a_Index => new
            {
                __v = 1,
                url = $"Avatar.Child.{a_Index + 1}",
                age = a_Index / FACES + 1,
                level = 1,
            }),
    ];

    /// <summary>
    /// The second request of a registration. The first created the account, so this only checks that it exists.
    /// </summary>
    object ConfirmUser(Form a_Form)
    {
        a_Accounts.Get(a_Form["userName"]);
        return s_EmptyReply;
    }

    /// <summary>
    /// The second request of a profile update. It has no token, so it changes nothing: the first request made the change.
    /// </summary>
    object ConfirmUpdate(Form a_Form)
    {
        Account account = a_Accounts.Get(a_Form.Path("id"));
        return new { userName = account.Id, name = account.FullName };
    }

    object ShowSettings(Form a_Form)
    {
        Account account = a_Accounts.Get(a_Form["userName"]);
        return new
        {
            userName = account.Id,
            name = account.FullName,
            timelimit = account.TimeLimit,
            social = account.Social,
            gameplay = account.Gameplay,
            practice = account.Practice,
            @lock = account.Lock,
            token = account.CreditToken,
        };
    }

    object ChangeSetting(Form a_Form)
    {
        string setting = a_Form.Path("setting");
        (string column, object value) = setting switch
        {
            "timelimit" => (nameof(Account.TimeLimit), Math.Clamp(a_Form.Number(setting), 0, 24 * 60)),
            "social" => (nameof(Account.Social), a_Form.Flag(setting)),
            "gameplay" => (nameof(Account.Gameplay), a_Form.Flag(setting)),
            "practice" => (nameof(Account.Practice), a_Form.Flag(setting)),
            "quiz" => (nameof(Account.Practice), !a_Form.Flag(setting)),
            "lock" => (nameof(Account.Lock), (object)a_Form.Flag(setting)),
            _ => throw new Refusal(404, "There is no such setting."),
        };
        a_Database.Execute(
            $"update Accounts set {column} = @value where Id = @Id",
            new { a_Accounts.Get(a_Form.Path("id")).Id, value }
        );
        return s_EmptyReply;
    }
}
