using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// The learning server's newer service, with one path for each operation. The "userName" field always holds a user id.
/// </summary>
sealed partial class RestApi(LearningDatabase a_Database, Accounts a_Accounts, LearningRecords a_Records)
{
    public const string PATH = "/api/v1";

    static readonly object s_EmptyReply = new();

    readonly Progress m_Progress = new(a_Database, a_Records);

    public void Map(IEndpointRouteBuilder a_Routes, Operations a_Operations)
    {
        (string Path, Operation Operation)[] operations =
        [
            .. AccountOperations(),
            .. JourneyOperations(),
            .. ActivityOperations(),
            .. CreditOperations(),
            .. MessageOperations(),
            .. BoardOperations(),
            .. TournamentOperations(),
            .. BattleOperations(),
            .. ReportOperations(),
        ];
        foreach ((string path, Operation operation) in operations)
            a_Routes.MapPost(PATH + path, a_Context => a_Operations.Answer(a_Context, operation));
    }

    Account Child(Form a_Form) => a_Accounts.Get(a_Form["userName"]);

    /// <summary>Defaults to grade 1 if the child has not chosen a grade.</summary>
    static string GradeOf(Account a_Child) => a_Child.Grade == "" ? "1" : a_Child.Grade;

    static long Milliseconds(DateTime a_Time) => new DateTimeOffset(a_Time, TimeSpan.Zero).ToUnixTimeMilliseconds();

    static string Date(DateTime a_Time) =>
        a_Time.ToString("yyyy-MM-dd'T'HH:mm:ss.fff'Z'", System.Globalization.CultureInfo.InvariantCulture);
}
