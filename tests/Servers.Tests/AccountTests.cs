/*
 * Tests the learning server's accounts: registration, login, refused requests, grades, parent
 * links, password resets and injected faults. Each test creates its own LearningClient, registers
 * the people it needs and then sends actions with Act or paths with Rest. Replies to Act usually
 * carry either "results" or an "error" with a code, and the tests compare these as text. Register
 * uses the password "cipher" unless it is given another one, which is why the logins here use it.
 */
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Pobbles.Servers.Tests;

public class AccountTests
{
    [Fact]
    public void AChildWhoRegistersCanLogInTomorrow()
    {
        string id;
        using (LearningClient today = new())
        {
            id = today.Register("Mira");
            today.Act("update", ("user_id", id), ("first_name", "Mira"));
            today.Rest("/user/timelimit/" + id, ("timelimit", "45"));
            // Asks for "mira" although "Mira" was registered, so the name has to be found
            // regardless of case.
            Assert.Equal("true", today.Act("pcheckusername", ("user_name", "mira"))["userNameExists"]!.ToString());
            using LearningClient tomorrow = new(Move(today));
            // From here on the second server answers from the copied files alone. The account, the
            // first name and the time limit must therefore all have been on disk while the first
            // server was still running.
            JsonNode login = tomorrow.Act("login", ("user_name", "Mira"), ("password", "cipher"))["results"]!;
            Assert.Equal((id, "2"), (login["user_id"]!.ToString(), login["user_type"]!.ToString()));
            Assert.Equal("Mira", tomorrow.Act("userprofile", ("user_id", id))["results"]!["first_name"]!.ToString());
            Assert.Equal(45, (int)tomorrow.Rest("/user/show", ("userName", id))["timelimit"]!);
        }

        // Simulates a power cut by copying the files while the server is running.
        static string Move(LearningClient a_Running)
        {
            // A new folder each time, because File.Copy throws if the target exists. All files at
            // the top of the folder are copied, so whatever SQLite keeps beside the database comes
            // along.
            string copy = Directory.CreateTempSubdirectory("learning").FullName;
            foreach (string file in Directory.GetFiles(a_Running.Folder))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            return copy;
        }
    }

    /// <summary>
    /// Each row holds an action, the expected error code and the fields as name=value. {id} and
    /// {parent} stand for the ids of Mira and Mum, which are known only after they have registered.
    /// </summary>
    [Theory]
    [InlineData("login", "401", "user_name=Mira", "password=wrong")]
    [InlineData("login", "401", "user_name=Nobody", "password=cipher")]
    [InlineData("login", "401", "user_name=Mira", "password=")]
    [InlineData("getssotoken", "302", "user_name=Mira", "password=wrong")]
    [InlineData("changepwd", "302", "user_name=Mira", "old_password=wrong", "new_password=mine")]
    [InlineData("changepwd", "302", "user_name=Mira", "old_password=", "token=guessed", "new_password=mine")]
    [InlineData("registration", "409", "user_name=MIRA", "password=other", "user_type=2")]
    [InlineData("registration", "400", "user_name=Otto", "password=", "user_type=2")]
    [InlineData("registration", "400", "user_name=Otto", "password=x", "user_type=9")]
    [InlineData("changegrade", "403", "user_id={id}", "grade_id=3", "token=guessed")]
    [InlineData("update", "403", "user_id={id}", "first_name=X", "token=guessed")]
    [InlineData("changeemail", "403", "user_id={id}", "new_email=x@example.org")]
    [InlineData("update", "403", "user_id={parent}", "email=x@example.org")]
    [InlineData("forgetpassword", "403", "user_name=Mum")]
    [InlineData("loginforkq", "403", "user_name=Mira", "special_id={id}", "token=")]
    [InlineData("parent", "204", "child_id={id}")]
    [InlineData("userprofile", "404", "user_id=none")]
    [InlineData("nonsense", "400")]
    public void RefusesWhatIsNotAllowed(string a_Action, string a_Code, params string[] a_Fields)
    {
        using LearningClient client = new();
        // Both accounts exist before the action runs. That is why registering "MIRA" is a conflict
        // (409) despite the different case, whereas Otto's rows fail for their empty password or
        // their user type.
        string id = client.Register("Mira");
        string parent = client.Register("Mum", a_Type: 1);
        // "user_name=Mira" becomes the pair (user_name, Mira), and "password=" a pair with an
        // empty value. Only the first two parts of the split are used, so a value in a row must
        // not contain another equals sign.
        JsonNode reply = client.Act(
            a_Action,
            [
                .. a_Fields
                    .Select(a_Field => a_Field.Replace("{id}", id).Replace("{parent}", parent).Split('='))
                    .Select(a_Pair => (a_Pair[0], a_Pair[1])),
            ]
        );
        Assert.Equal(a_Code, reply["error"]!["code"]!.ToString());
        // Mira's old password has to work after every row. This catches an action that reports an
        // error but has changed the account all the same.
        Assert.Equal(
            "Mira",
            client.Act("login", ("user_name", "Mira"), ("password", "cipher"))["results"]!["user_name"]!.ToString()
        );
    }

    [Theory]
    [InlineData("Origin", "http://elsewhere.example")]
    [InlineData("Origin", "null")]
    [InlineData("Host", "elsewhere.example")]
    public void WebPagesAreKeptOut(string a_Header, string a_Value)
    {
        using LearningClient client = new();
        using HttpResponseMessage reply = client.RegisterFromWebPage("Mira", a_Header, a_Value);
        Assert.Equal(403, (int)reply.StatusCode);
        // The status alone would not show whether the account was created before the refusal, so
        // the name is looked up as well.
        Assert.Equal("false", client.Act("pcheckusername", ("user_name", "Mira"))["userNameExists"]!.ToString());
    }

    /// <summary>
    /// Without a key no Authorization header is sent; otherwise the request carries a wrong one.
    /// The last row also changes the case of the path and adds a slash at the end, so the check
    /// must not depend on the exact spelling.
    /// </summary>
    [Theory]
    [InlineData("/VANE/webservices/secured/rest/TutorixREST.ashx?action=forgetpassword", null)]
    [InlineData("/VANE/webservices/secured/rest/TutorixREST.ashx?action=parentchildrel", "guessed")]
    [InlineData("/api/v1/user/show", null)]
    [InlineData("/API/v1/user/timelimit/{id}/", "guessed")]
    public async Task OtherProgramsAreKeptOut(string a_Path, string? a_Key)
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        using HttpClient stranger = new();
        // A plain HttpClient is used because it sends only what is set here, with nothing added by
        // LearningClient.
        if (a_Key != null)
            stranger.DefaultRequestHeaders.Authorization = new("Bearer", a_Key);
        using FormUrlEncodedContent form = new(
            new Dictionary<string, string>
            {
                ["userName"] = id,
                ["user_name"] = "Mira",
                ["timelimit"] = "1",
            }
        );
        using HttpResponseMessage reply = await stranger.PostAsync(client.Server.Address + a_Path.Replace("{id}", id), form);
        Assert.Equal(401, (int)reply.StatusCode);
        Assert.DoesNotContain("Mira", await reply.Content.ReadAsStringAsync());
        // The form asked for a limit of 1, so a limit that is still 0 shows that nothing was
        // written.
        Assert.Equal(0, (int)client.Rest("/user/show", ("userName", id))["timelimit"]!);
    }

    [Fact]
    public void TheCauseOfAnUnexpectedErrorIsReported()
    {
        using LearningClient client = new();
        List<Exception> errors = [];
        // Subscribed before the damage is done, so that the list receives the very first failure.
        client.Server.Failed += errors.Add;
        using SqliteConnection file = new($"Data Source={client.Folder}/learning.db;Pooling=false");
        file.Open();
        using SqliteCommand damage = new("drop table Accounts", file);
        // Removes the table through a second connection while the server is running, so that the
        // server's next query for an account fails.
        damage.ExecuteNonQuery();
        // The caller sees only that its request failed. The real cause has to come through Failed,
        // and exactly once.
        Assert.ThrowsAny<Exception>(() => client.Rest("/user/show", ("userName", "x")));
        Assert.Contains("no such table: Accounts", Assert.Single(errors).Message);
    }

    [Fact]
    public void AChildCanChooseTheFirstPictureAgain()
    {
        const int LOCKED_BY_LEVEL = 10;
        using LearningClient client = new();
        // The skip is applied after the filter, so it drops the first ten pictures for age 1 and
        // not the first ten of the whole list. The result depends on the order in which the server
        // lists them.
        string[] free =
        [
            .. client.Rest("/system/avatar/list")["avatars"]!
                .AsArray()
                .Where(a_Avatar => (int)a_Avatar!["age"]! == 1)
                .Skip(LOCKED_BY_LEVEL)
                .Select(a_Avatar => a_Avatar!["url"]!.ToString()),
        ];
        // Several children are registered, because a single one might get a free picture by chance
        // if the choice varies.
        for (int child = 1; child <= 6; child++)
        {
            string id = client.Register($"Child{child}");
            Assert.Contains(client.Act("userprofile", ("user_id", id))["results"]!["avatar"]!.ToString(), free);
        }
    }

    [Fact]
    public void AGradeCanBeChangedThreeTimesAfterTheTutorial()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        // Grade changes have to be sent with a token from a login; with a guessed one they are
        // refused with 403.
        string token = client.Act("login", ("user_name", "Mira"), ("password", "cipher"))["results"]!["token"]!.ToString();
        // Stands for the grade that quick registration assumes.
        client.Act("changegrade", ("user_id", id), ("grade_id", "1"), ("token", token), ("tutorial", "true"));
        // Asks for the grades 2, 4, 5, 6 and 3 in turn. The first is marked as part of the
        // tutorial and costs nothing, which leaves 3. The next three count down to 0, and the
        // fifth is turned down with "false 0".
        string[] answers =
        [
            .. "24563"
                .Select(
                    (a_Grade, a_Index) =>
                        client.Act(
                            "changegrade",
                            ("user_id", id),
                            ("grade_id", $"{a_Grade}"),
                            ("token", token),
                            ("tutorial", a_Index == 0 ? "true" : "")
                        )
                )
                .Select(a_Reply => a_Reply["results"]!)
                .Select(a_Results => $"{a_Results["status"]} {a_Results["grade_changes_left"]}"),
        ];
        Assert.Equal(["true 3", "true 2", "true 1", "true 0", "false 0"], answers);
        // Grade 6 was the last accepted change, so the refused 3 must not show in the profile.
        Assert.Equal("6", client.Act("userprofile", ("user_id", id))["results"]!["grade_id"]!.ToString());
        // The history has neither the refused 3 nor the grade 1 that was set first during the
        // tutorial.
        Assert.Equal(
            "2456",
            string.Concat(client.Act("gradehistory", ("user_id", id)).AsArray().Select(a_Row => a_Row!["grade"]!.ToString()))
        );
    }

    [Fact]
    public void AParentsRulesEndWithTheLinkAndAParentMayAlwaysCorrectTheGrade()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        string parent = client.Register("Mum", a_Type: 1);
        (string, string)[] link = [("user_id", id), ("parent_id", parent)];
        // Taken before the link exists, as the state that has to return once the link is deleted.
        string before = Rules();
        client.Act("parentchildrel", link);
        foreach ((string setting, string value) in new[] { ("timelimit", "15"), ("social", "false"), ("gameplay", "false") })
            client.Rest($"/user/{setting}/{id}", (setting, value));
        client.Rest($"/learningjourney/topic/toggle/{id}", ("topic", "1.1"), ("status", "false"));
        // Without this check the comparison at the end would also pass if the parent's settings
        // had never taken effect.
        Assert.NotEqual(before, Rules());

        string token = client.Act("login", ("user_name", "Mum"), ("password", "cipher"))["results"]!["token"]!.ToString();
        // Five changes with the parent's token are two more than a child has. All must succeed, so
        // the grade ends at 1 with the child's 3 changes untouched.
        foreach (string grade in new[] { "2", "3", "4", "5", "1" })
            client.Act("changegrade", ("user_id", id), ("grade_id", grade), ("token", token));
        JsonNode profile = client.Act("userprofile", ("user_id", id))["results"]!;
        Assert.Equal(("1", "3"), (profile["grade_id"]!.ToString(), profile["grade_changes_left"]!.ToString()));

        client.Act("pcreldelete", link);
        Assert.Equal(before, Rules());

        // Joins the settings and the active flag of each subtopic into one text, so that a single
        // comparison covers both.
        string Rules()
        {
            JsonNode settings = client.Rest("/user/show", ("userName", id));
            // The token is no rule, so it is kept out of the comparison.
            settings["token"] = "";
            JsonNode journey = client.Rest("/learningjourney/subtopic/show", ("userName", id));
            return settings + string.Concat(journey["subtopic"]!.AsArray().Select(a_Row => a_Row!["active"]));
        }
    }

    [Fact]
    public void ALinkedChildsPasswordIsResetWithTheParentsPassword()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        client.Act("parentchildrel", ("user_id", id), ("parent_id", client.Register("Mum", "mumscipher", 1)));
        // Each round asks for a new permit and appends a different proof to its token: nothing,
        // the child's own password, then the parent's. Only the last one changes the password.
        string[] codes =
        [
            .. new[] { "", "cipher", "mumscipher" }.Select(a_Proof =>
            {
                JsonNode permit = client.Act("forgetpassword", ("user_name", "Mira"))["results"]!;
                Assert.Equal("Mum", permit["needs_password_of"]!.ToString());
                // If the reply has no "error", the whole chain after it yields null, and the
                // result is "changed".
                return client
                        .Act(
                            "changepwd",
                            ("user_name", "Mira"),
                            ("token", permit["new_password_token"] + a_Proof),
                            ("new_password", "new")
                        )["error"]
                        ?["code"]!.ToString()
                    ?? "changed";
            }),
        ];
        Assert.Equal(["302", "302", "changed"], codes);
    }

    [Fact]
    public void AFaultSwitchHitsItsOperationOnly()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        // Fails a single time, so the first request below gets the error message and the second a
        // normal answer.
        client.Server.Faults.Set(
            "/user/show",
            new()
            {
                ErrorCode = 7,
                ErrorMessage = "Not now",
                Times = 1,
                OneBytePerSegment = true,
            }
        );
        // Stays in force during both requests to /user/show, which shows that it does not affect
        // them.
        client.Server.Faults.Set("grade", new() { CutConnection = true });
        Assert.Equal("Not now", client.Rest("/user/show", ("userName", id))["errors"]![0]!["message"]!.ToString());
        Assert.Equal(id, client.Rest("/user/show", ("userName", id))["userName"]!.ToString());
        Assert.ThrowsAny<Exception>(() => client.Act("grade"));
    }
}
