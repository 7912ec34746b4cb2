/*
 * Feeds canned replies to ScolaServerManager and checks what reaches the caller. Reply ties a body
 * and a status to a request's path and has to come first; Response, Login or Answer then runs the
 * request and returns what its callback received. Most outcomes are reduced to one response or one
 * string, so a table row can name success and failure alike. Two tests also read the log, for a
 * request sent twice and for secrets that must stay out of it.
 */
namespace Pobbles.Game.Tests;

public sealed class RequestTests(LearningServer a_Server) : LearningTest(a_Server)
{
    /// <summary>
    /// A row with an error but no code expects a plain response; a null error expects success. The
    /// code may be text or a number, "205" or 205, and counts as 0 when absent. The description
    /// outranks the message, the first of several errors wins, and a readable body outranks its
    /// status, as the row with 500 shows.
    /// </summary>
    [Theory]
    [InlineData("""{"error":{"code":"205","message":"short","description":"A sentence."}}""", 0, "A sentence.", 205)]
    [InlineData("""{"error":{"code":205,"description":"A sentence."}}""", 500, "A sentence.", 205)]
    [InlineData("""{"error":"no"}""", 0, "no", 0)]
    [InlineData("""{"errors":[{"code":"7","message":"first"},{"code":"8","message":"second"}]}""", 0, "first", 7)]
    [InlineData("""{"errors":[]}""", 0, "Errors returned from request.", 0)]
    [InlineData("""{"errors":"no"}""", 0, "Errors returned from request.", 0)]
    [InlineData("<html>", 502, "Error parsing server response.", 0)]
    [InlineData("", 0, "Server response is empty.", 0)]
    [InlineData("", 503, ScolaServerManager.REQUEST_FAILED, 0)]
    [InlineData("""{"results":7}""", 0, "Unable to parse node [results] as JSONNode!", null)]
    [InlineData("[]", 0, "No content retrieved: Json response does not contain any data.", null)]
    [InlineData("""{"results":{"status":"TRUE"}}""", 0, null, null)]
    public void TheServersWordsReachTheCaller(string a_Reply, int a_Status, string? a_Error, int? a_Code)
    {
        Reply("resendmailverify", a_Reply, a_Status);
        ScolaServerResponse response = Response(a_Callback => ScolaServerManager.ResendEmailVerification("Zoe", a_Callback));
        ScolaServerResponse expected =
            a_Error != null && a_Code == null
                ? ScolaServerResponse.FromError(a_Error)
                : new ScolaServerResponse_ResendEmailVerification("Zoe", a_Error == null, a_Code ?? 0, a_Error ?? "Success");
        Assert.Equal(expected, response);
    }

    [Fact]
    public void ARequestIsSentOnceAndAnsweredOnceWhateverItDoes()
    {
        ExpectException<InvalidOperationException>("broken");
        BrokenRequest request = new();
        Assert.Equal(
            "broken",
            Response(a_Callback =>
            {
                request.Send(a_Callback);
                request.Send(a_Callback);
            }).Error
        );
        Assert.Contains("Error: [BrokenRequest] Trying to send request but it has already been sent before!", Lines);
    }

    /// <summary>
    /// SendRoutine has no yield, so it throws as soon as it is called, before there is a routine to
    /// step through. The caller must still get a response, with the exception's message as its
    /// Error.
    /// </summary>
    sealed class BrokenRequest : ScolaServerRequest
    {
        protected override System.Collections.IEnumerator SendRoutine() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void PasswordsAndTokensStayOutOfTheLog()
    {
        ScolaUser user = SignInNewChild();
        // Every string contains the empty one, so with an empty token the search below would match
        // any logged line and prove nothing about secrets.
        Assert.NotEqual("", user.token);
        Assert.IsAssignableFrom<ScolaServerResponse>(Login(user.userName, ScolaServerManager.Encrypt("another1")));
        // Both callbacks lead to the same answer, so a refusal would arrive here as text too; the
        // next line then fails if that text holds no permit.
        string reset = Answer<string>(a => ScolaServerManager.ForgotPassword(user.userName, a, a));
        string resetToken = ScolaServerManager.NewPasswordPermitIn(reset)!.Token;
        Assert.DoesNotContain(
            Lines,
            a_Line =>
                a_Line.Contains(Password)
                || a_Line.Contains(user.token)
                || a_Line.Contains(Server.Key)
                || a_Line.Contains(resetToken)
                || a_Line.Contains(ScolaServerManager.Encrypt("another1"))
        );
        // Shows that the login really was logged, with its password masked. Without this, an empty
        // log would pass the check above.
        Assert.Contains(Lines, a_Line => a_Line.Contains($"user_name,{user.userName},password,***"));
    }

    /// <summary>
    /// A reply without user_name keeps the typed name, and one without user_type gives unknown. An
    /// error that comes with a user_id yields a login failure carrying that user: newsletters "1"
    /// reads as True and the absent terms as False. Without a user_id only the error's words
    /// remain, so "results":{} ends in "d".
    /// </summary>
    [Theory]
    [InlineData("""{"results":{"user_id":7,"token":"t"}}""", "7 Zoe unknown")]
    [InlineData("""{"results":{"user_id":"7","user_name":"zoe","user_type":2}}""", "7 zoe child")]
    [InlineData(
        """{"error":{"code":"205","description":"Other password"},"results":{"user_id":"7","newsletters":"1"}}""",
        "205 7 Other password True False"
    )]
    [InlineData("""{"error":{"code":"205","description":"Other password"}}""", "Other password")]
    [InlineData("""{"error":{"code":"x","description":"d"},"results":{}}""", "d")]
    [InlineData("""{"results":"x"}""", "The server's answer could not be read.")]
    [InlineData("sorry", "The server's answer could not be read.")]
    public void ALoginHasManyEnds(string a_Reply, string a_End)
    {
        Reply("login", a_Reply);
        Assert.Equal(
            a_End,
            Login("Zoe", Password) switch
            {
                ScolaUser user => $"{user.id} {user.userName} {user.userType}",
                ScolaServerResponse_Login_Failure failure =>
                    $"{failure.ErrorCode} {failure.ScolaUser.id} {failure.Error} {failure.SendNewsletters} {failure.AcceptTerms}",
                ScolaServerResponse failure => failure.Error,
                _ => "",
            }
        );
    }

    const string SESSION = """{"results":[{"special_id":"1","token":"t"}]}""";

    /// <summary>
    /// The first three rows fail at specialuser, so their second reply is left empty; the others
    /// pass it with SESSION and end at loginforkq. Unlike in the table for ResendEmailVerification,
    /// the message is reported here rather than the description: "No", not "Not you."
    /// </summary>
    [Theory]
    [InlineData("", 503, "", "Admin Login Connection Error\n" + ScolaServerManager.REQUEST_FAILED)]
    [InlineData("{}", 0, "", "Admin Login Auth Error:\nNo result returned.")]
    [InlineData("""{"error":{"message":"No","description":"Not you."}}""", 0, "", "No")]
    [InlineData(SESSION, 0, "{}", "Login with Admin Token Error:\nNo result returned.")]
    [InlineData(SESSION, 0, """{"error":{"message":"No"}}""", "No")]
    [InlineData(SESSION, 0, """{"results":{"user_id":7,"user_type":"2"}}""", "7 Zoe child")]
    public void AnAdministratorHearsWhereItFailed(string a_First, int a_Status, string a_Second, string a_End)
    {
        Reply("specialuser", a_First, a_Status);
        Reply("loginforkq", a_Second);
        Assert.Equal(
            a_End,
            Answer<string>(a_OnAnswer =>
                ScolaServerManager.AdminLogin(
                    "admin",
                    Password,
                    "Zoe",
                    a_User => a_OnAnswer($"{a_User.id} {a_User.userName} {a_User.userType}"),
                    a_OnAnswer
                )
            )
        );
    }
}
