/*
 * Plays through credits, weekly gifts, battle points, leaderboards and family links over HTTP and
 * compares the replies with exact amounts. Each test has its own server, so balances and ranks are
 * not touched by other tests. Within a test the order of the calls matters, because most expected
 * values build on what earlier requests left behind. Answers are reported at chosen times, which
 * places them in this week or an earlier one. Local functions wrap requests that are made
 * repeatedly.
 */
using System.Text.Json.Nodes;

namespace Pobbles.Servers.Tests;

public class RewardTests
{
    [Fact]
    public void CreditsSpentAreGone()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        string token = client.Rest("/user/show", ("userName", id))["token"]!.ToString();
        // Gives the status and the balance after the request, or "refused" if the reply holds
        // errors.
        string Consume(string a_Credit, string a_Token) =>
            client.Rest("/credit/consume/" + id, ("credit", a_Credit), ("label", "hut"), ("message", ""), ("token", a_Token))
                is var reply
            && reply["errors"] != null
                ? "refused"
                : $"{reply["status"]} {reply["credit"]}";
        // The calls run from left to right. Paying 12 leaves 38, so the child started with 50.
        // Then 39 is one too many, and -5 would add credits: both get the status false and leave
        // the balance alone. A wrong token gets an error instead.
        Assert.Equal(
            ["true 38", "false 38", "false 38", "refused", "refused"],
            [Consume("12", token), Consume("39", token), Consume("-5", token), Consume("1", "guessed"), Consume("1", "")]
        );

        // One reward per quiz: an immediate second request is refused.
        string Award() =>
            client.Rest("/credit/award/quiz", ("userName", id), ("token", token)) is var reply
                ? $"{reply["bonus"]} {reply["credit"]}"
                : "";
        // The reward adds 2 credits to the 38. The second request leaves the 40 as they are.
        Assert.Equal(["true 40", "false 40"], [Award(), Award()]);
        Assert.Equal("40", client.Rest("/credit/show", ("userName", id), ("token", token))["credit"]!.ToString());

        // No island can have received something for fewer than 0 credits.
        JsonNode reclaimed = client.Rest("/credit/show", ("userName", id), ("token", token), ("delivered", "-1000"));
        // A delivered value of -1000 gives back no more than the 12 credits that were spent: 40 +
        // 12 = 52.
        Assert.Equal("52", reclaimed["credit"]!.ToString());
    }

    [Theory]
    [InlineData(1, "Last week you got 17 answers right.")]
    [InlineData(5, "In your last week here you got 17 answers right.")]
    public void TheLastWeekOfLearningIsRewardedOnce(int a_WeeksAgo, string a_Message)
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        // A new child has no gifts, so those found later come from the answers reported below.
        Assert.Empty(Gifts());
        Week lastWeek = new(Week.Now.Number - a_WeeksAgo);
        // Has 7 right answers. With the 10 of the tournament quiz below they make the 17 in the
        // message.
        client.Learn(id, "J-1.1.1-1", "1.1.1", "11111110", lastWeek.Start.AddDays(2));
        // The id of a tournament quiz ends in the number of its week, so it has to fit the time of
        // the answers.
        client.Learn(id, $"T-1-{lastWeek.Number}", "1.1.1", "1111111111", lastWeek.Start.AddDays(3));
        Assert.Equal(["A new week!", "Place 1!"], Gifts().Select(a_Gift => (string?)a_Gift!["title"]));
        JsonNode gift = Gifts()[0]!;
        Assert.StartsWith(a_Message, (string?)gift["message"]);
        Assert.Equal(
            "currentAgeCurrency 85, wisdom 3",
            string.Join(", ", gift["items"]!.AsArray().Select(a_Item => $"{a_Item!["item"]} {a_Item["amount"]}"))
        );
        // Marks the first gift as received. It must not come again, while the one for the
        // tournament stays.
        client.Rest("/user/gifts/" + id, ("_id", (string)gift["_id"]!), ("status", "true"));
        Assert.Equal("Place 1!", (string?)Assert.Single(Gifts())!["title"]);
        Assert.Equal(40, (int)client.Rest("/tournament/accumulator/user/show", ("userName", id))["point"]!);

        // Second place, but with too few right answers.
        id = client.Register("Otto");
        // Otto has 4 right answers in the same tournament, behind Mira with 10.
        client.Learn(id, $"T-1-{lastWeek.Number}", "1.1.1", "1111000000", lastWeek.Start.AddDays(3));
        Assert.Empty(Gifts());

        // Reads the variable id at each call, so after Otto's registration it asks for his gifts
        // and no longer for Mira's.
        JsonArray Gifts() => client.Rest("/user/gifts/show", ("userName", id))["gifts"]!.AsArray();
    }

    [Fact]
    public void PointsStayInTheGradeInWhichTheyWereEarned()
    {
        using LearningClient client = new();
        string id = client.Register("Mira");
        // Changing the grade below takes the token from this login.
        string token = client.Act("login", ("user_name", "Mira"), ("password", "cipher"))["results"]!["token"]!.ToString();
        client.Act("update", ("user_id", id), ("grade_id", "1"));
        Win("BATTLE1", "BATTLE2");
        // Has to come between the wins, since a win counts for the grade that the child is in at
        // that moment.
        client.Act("changegrade", ("user_id", id), ("grade_id", "2"), ("token", token));
        Win("BATTLE3");
        // Each victory brings 30 points here: two in grade 1 make 60, and one in grade 2 makes 30.
        // Without the separation by grade, both would show the same sum.
        Assert.Equal([60, 30], new[] { "1", "2" }.Select(PointsIn));

        void Win(params string[] a_Codes)
        {
            foreach (string code in a_Codes)
                client.Rest("/multiplayer/results", ("userName", id), ("score", "100"), ("code", code), ("results", "victory"));
        }

        int PointsIn(string a_Grade) =>
            (int)client.Rest("/point/glimra/show", ("userName", id), ("grade", a_Grade), ("period", "1"))["user"]!["score"]!;
    }

    [Fact]
    public void BoardsRankThisWeek()
    {
        using LearningClient client = new();
        string[] ids = [.. new[] { "Mira", "Otto", "Lina" }.Select(a_Name => client.Register(a_Name))];
        // The score on the board is the number of right answers: 2 for Mira and 3 for Otto. Lina
        // also has 3, but in the previous week, so she must be missing from the board.
        client.Learn(ids[0], "J-1.1.1-1", "1.1.1", "110", ServerClock.UtcNow);
        client.Learn(ids[1], "J-1.1.1-2", "1.1.1", "111", ServerClock.UtcNow);
        client.Learn(ids[2], "J-1.1.1-3", "1.1.1", "111", Week.Now.Previous.Start);
        JsonNode board = client.Rest("/leaderboard/weekly/show", ("userName", ids[0]));
        Assert.Equal(
            "1 Otto 3, 2 Mira 2",
            string.Join(
                ", ",
                board["leaderboard"]!.AsArray().Select(a_Row => $"{a_Row!["rank"]} {a_Row["name"]} {a_Row["score"]}")
            )
        );
        Assert.Equal(2, (int)board["user"]!["rank"]!);
        // Who has no score this week gets no row of their own either.
        Assert.Null(client.Rest("/leaderboard/weekly/show", ("userName", ids[2]))["user"]);

        client.Rest(
            "/multiplayer/results",
            ("userName", ids[2]),
            ("score", "90"),
            ("code", "BATTLE1"),
            ("results", "victory"),
            ("enemiesKilled", "12"),
            ("buildingsDestroyed", "1"),
            ("friendsTowers", "0")
        );
        // The numbers of the battle come back as they were sent, and Lina is found here although
        // the weekly board leaves her out.
        JsonNode defender = client.Rest("/multiplayer/leaderboard/show", ("userName", ids[2]))["user"]!;
        Assert.Equal(
            "90 12 1 0",
            $"{defender["score"]} {defender["enemiesKilled"]} {defender["buildingsDestroyed"]} {defender["friendsTowers"]}"
        );
    }

    [Fact]
    public void AParentSeesItsChildren()
    {
        using LearningClient client = new();
        string parent = client.Register("mother@home.example", a_Type: 1);
        string child = client.Act(
            "stu_regist_by_parent",
            ("parent_id", parent),
            ("user_name", "Mira"),
            ("password", "cipher"),
            ("email", ""),
            ("user_type", "2")
        )["results"]!["user_id"]!.ToString();
        // Registration by a parent already links the two, so the child's side shows the parent
        // without a further request.
        Assert.Equal(parent, client.Act("parent", ("child_id", child))[0]!["id"]!.ToString());
        // The same request is sent twice. The first brings 50 points for having a linked parent,
        // the second nothing more.
        Assert.Equal(
            ["50", "0"],
            Enumerable
                .Range(0, 2)
                .Select(_ =>
                    client.Rest("/tournament/glimra/linked-parents", ("userName", child))["results"]!["point"]!.ToString()
                )
        );
        client.Act("pcreldelete", ("user_id", child), ("parent_id", parent));
        Assert.Empty(client.Act("childlist", ("parent_id", parent)).AsArray());
        // Links a child that already exists. This works only because the old link was removed
        // above.
        client.Act("parentchildrel", ("parent_id", parent), ("user_id", child));
        Assert.Equal("Mira", client.Act("childlist", ("parent_id", parent))[0]!["user_name"]!.ToString());
        // The child has a parent again, so a second one is turned down. The 409 is read from the
        // body of the reply, not from its HTTP status.
        Assert.Equal(
            "409",
            client.Act("parentchildrel", ("parent_id", client.Register("father@home.example", a_Type: 1)), ("user_id", child))[
                "error"
            ]!["code"]!.ToString()
        );
    }
}
