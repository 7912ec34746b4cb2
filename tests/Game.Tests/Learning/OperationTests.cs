using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>Every operation: a good answer from the local server, and one failure for each thing that can go wrong on the way.</summary>
public sealed class OperationTests(LearningServer a_Server) : LearningTest(a_Server)
{
    const string FAILED = "failed: ";

    /// <summary>How an operation is asked, by the name of its fault switch. It answers text: its good end, or the failure.</summary>
    delegate void Ask(ScolaUser a_Child, Action<object?> a_OnGood, Action<string> a_OnBad);

    static Ask OneShot(Func<ScolaUser, ScolaServerCallback, ScolaServerRequest> a_Send) => (a_Child, a_OnGood, a_OnBad) => a_Send(a_Child, (_, a_Response) =>
    {
        if (a_Response.Failed) a_OnBad(a_Response.Error);
        else if (a_Response is ScolaServerResponse_ResendEmailVerification { Result: false } refusal) a_OnBad(refusal.Message);
        else a_OnGood(a_Response);
    });

    static readonly Dictionary<string, Ask> s_Operations = new()
    {
        ["login"] = (c, good, bad) => ScolaServerManager.Login(c.userName, Password, null, null, null, default, good, a_Response => bad(a_Response.Error)),
        ["forgetpassword"] = (c, good, bad) => ScolaServerManager.ForgotPassword(c.userName, good, bad),
        ["loginwithqc"] = OneShot((c, a) => ScolaServerManager.LoginParentUserViaQuentaConnect(NewName(), Password, "p@example.org", true, true, a)),
        ["registration"] = (c, good, bad) => ScolaServerManager.RegisterChildUser(NewName(), Password, "3", good, bad),
        ["stu_regist_by_parent"] = OneShot((c, a) => ScolaServerManager.RegisterUserbyParent(NewName(), Password, "", c.Parent!.id, a)),
        ["ssoregistration"] = OneShot((c, a) => ScolaServerManager.ParentSSORegistration("", "Mum", $"{NewName()}@example.org", Password, "", default, true, true, true, false, a)),
        ["resendmailverify"] = OneShot((c, a) => ScolaServerManager.ResendEmailVerification(c.userName, a)),
        ["pcheckusername"] = (c, good, bad) => ScolaServerManager.CheckUserNameExists(c.userName, a => good(a), bad),
        ["pcheckemailvalid"] = (c, good, bad) => ScolaServerManager.CheckEmailValid("new@example.org", a => good(a), bad),
        ["grade"] = (c, good, bad) => ScolaServerManager.GetGradesList(good, bad),
        ["gradehistory"] = OneShot((c, a) => ScolaServerManager.GetUserExistingGrade(c, c.id, a)),
        ["changegrade"] = (c, good, bad) => ScolaServerManager.ChangeGrade(c.id, "4", good, bad),
        ["getssotoken"] = OneShot((c, a) => ScolaServerManager.GetSSOToken(c.userName, Password, a)),
        ["changepwd"] = OneShot((c, a) => ScolaServerManager.ChangePassword(c, c.userName, Password, Password, null, a)),
        ["changeemail"] = (c, good, bad) => ScolaServerManager.ChangeEmail(c.id, $"{NewName()}@example.org", c.token, good, bad),
        ["userprofile"] = OneShot((c, a) => ScolaServerManager.GetUserProfile(c, c.id, a)),
        ["update"] = OneShot((c, a) => ScolaServerManager.SaveUserProfile(c.id, c.token, new("Zoe", "A"), a)),
        ["/user/show"] = (c, good, bad) => ScolaServerManager.GetUserSettings(c.id, good, bad),
        ["/user/social/{id}"] = OneShot((c, a) => ScolaServerManager.ChangeAUserSetting(c.id, "social", "false", a)),
        ["parentchildrel"] = (c, good, bad) => ScolaServerManager.SetParentChildRelationship(c.Parent!.id, c.id, good, bad),
        ["childlist"] = OneShot((c, a) => ScolaServerManager.GetChildrenRegisteerdToParent(c.Parent!.id, a)),
        ["parent"] = (c, good, bad) => ScolaServerManager.GetParentOfChild(c, good, bad),
        ["pcreldelete"] = OneShot((c, a) => ScolaServerManager.DeleteParentChildRelationship(c.Parent!.id, c.id, a)),
        ["search"] = (c, good, bad) => ScolaServerManager.FindUser(c.userName, good, bad),
    };

    public static TheoryData<string> Operations => [.. s_Operations.Keys];

    static ScolaUser NewFamily()
    {
        var parent = Response(a => ScolaServerManager.LoginParentUserViaQuentaConnect(NewName(), Password, "", false, true, a));
        var child = SignInNewChild();
        child.SetParentScolaUser(Assert.IsType<ScolaServerResponse_UserLoginRegisQC>(parent).scolaUser);
        Answer<object>(a => ScolaServerManager.SetParentChildRelationship(child.Parent!.id, child.id, a, a));
        return child;
    }

    [Theory]
    [MemberData(nameof(Operations))]
    public void AnswersOnceWhateverHappens(string a_Operation)
    {
        var child = NewFamily();
        string Run() => Answer<string>(a_End => s_Operations[a_Operation](child, a => a_End($"{a}"), a => a_End(FAILED + a)));

        Server.Faults.Set("*", new() { Delay = TimeSpan.FromMilliseconds(30), OneByteASegment = true });
        Assert.DoesNotContain(FAILED, Run());

        Server.Faults.Clear();
        foreach (var fault in new Fault[]
        {
            new() { CutConnection = true },
            new() { HttpStatus = 503, EmptyBody = true },
            new() { HttpStatus = 500, Reply = "{}" },
        })
        {
            Server.Faults.Set(a_Operation.Replace("{id}", child.id), fault);
            Assert.StartsWith(FAILED, Run());
        }

        // Some operations hand on or forgive whatever the server says, but none keeps silent.
        foreach (var reply in new[] { "", "sorry", "[]", "[7]", "{}", """{"results":{}}""", """{"results":[]}""", """{"error":{}}""", """{"error":7}""", """{"errors":[{}]}""", "null", "\"x\"" })
        {
            Server.Faults.Set(a_Operation.Replace("{id}", child.id), new() { Reply = reply });
            Run();
        }
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains(" at Pobbles."));
    }
}
