/*
 * Fills the servers with a family's learning history by sending the requests of the game's client.
 * Learn registers the accounts and moves ServerClock.Offset through the days of s_Month, while
 * Play fetches, answers and submits each item for whichever user is current. Request and Ask turn
 * the client's callbacks into blocking calls by running frames until a reply comes, and throw if
 * none does.
 */
using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Support;

/// <summary>
/// A parent with three children: Mira has learned for a month, Benjamin has done one quiz, and Lena nothing. They answer real quiz
/// packages through the game's own client, without its screens.
/// </summary>
public sealed class LearningFamily(string a_Server)
{
    public const string PARENT = "Maria77";
    /// <summary>
    /// Shared by the parent and the children, so SignIn and WithSession need no password from their
    /// callers.
    /// </summary>
    const string PASSWORD = "secret99";

    /// <summary>The first questions of a quiz are the wrong ones. Seconds are for each answer, or for a whole lesson.</summary>
    static readonly (int DaysAgo, string Content, int Wrong, int Seconds)[] s_Month =
    [
        (26, "J-2.1.1-1", 1, 10),
        (25, "J-3.1.1-1", 2, 40),
        (25, "J-3.1.1-2", 0, 30),
        (24, "J-3.1.1-3", 0, 30),
        (23, "J-3.1.2-1", 1, 35),
        (22, "J-3.1.2-2", 0, 30),
        (20, "J-3.2.1-1", 1, 60),
        (19, "J-3.2.2-1", 2, 70),
        (19, "J-3.2.2-2", 1, 65),
        (18, "A-3.1-1", 1, 30),
        (16, "J-3.3.1-1", 3, 25),
        (15, "J-3.3.1-2", 0, 20),
        (14, "J-3.3.2-1", 3, 55),
        (13, "J-3.4.1-1", 1, 45),
        (12, "E-3.1-1", 2, 40),
        (11, "A-3.1-2", 0, 25),
        (9, "J-3.6.2-1", 0, 8),
        (6, "J-3.5.1-1", 5, 50),
        (5, "L-3.5.1-1", 0, 420),
        (5, "J-3.5.1-2", 4, 45),
        (3, "J-3.5.1-3", 3, 40),
        (2, "J-3.5.2-1", 4, 50),
        (0, "L-3.7.1-1", 0, 150),
    ];

    /// <summary>The quizzes as the children answered them, by ID.</summary>
    public Dictionary<string, ScolaQuiz> Quizzes { get; } = [];

    /// <summary>Creates the accounts and lets the month pass. The servers' clock ends where it began.</summary>
    public void Learn()
    {
        TimeSpan today = ServerClock.Offset;
        // The first entry must be the oldest: it sets the day on which the accounts are made, here
        // 26 days back. The entries after it must not grow in DaysAgo, or the clock would run
        // backwards between quizzes.
        ServerClock.Offset = today - TimeSpan.FromDays(s_Month[0].DaysAgo);
        ScolaUser parent = RegisterParent(PARENT);
        ScolaUser mira = AddChild(parent, "Mira", "2");
        // Play has no user parameter, so the current user must be set before anything is played.
        ScolaServerManager.SetCurrentUser(WithSession(mira));
        Ask<ScolaServerResponse_ChangeGrade>((a_Done, a_Fail) => ScolaServerManager.ChangeGrade(mira.id, "3", a_Done, a_Fail));
        foreach ((int daysAgo, string content, int wrong, int seconds) in s_Month)
        {
            // Reckoned from the saved offset and not from the previous entry, so that steps do not
            // add up.
            ServerClock.Offset = today - TimeSpan.FromDays(daysAgo);
            Play(content, wrong, seconds);
        }
        // The last entry is 0 days ago, which has brought the clock back to where it began.
        // Benjamin and Lena therefore join today, and a table ending on another day would leave
        // the clock shifted.
        ScolaServerManager.SetCurrentUser(AddChild(parent, "Benjamin", "1"));
        Play("J-1.1.1-1", 0, 9);
        AddChild(parent, "Lena", "1");
        ScolaServerManager.SetCurrentUser(null);
    }

    public static ScolaUser RegisterParent(string a_Name) =>
        Ask<ScolaServerResponse_RegisterUser>(
            (a_Done, a_Fail) =>
                ScolaServerManager.RegisterParentUserViaQuentaConnect(
                    a_Name,
                    ScolaServerManager.Encrypt(PASSWORD),
                    $"{a_Name}@home.net",
                    false,
                    true,
                    a_Done,
                    a_Fail
                )
        ).scolaUser;

    public static ScolaUser AddChild(ScolaUser a_Parent, string a_Name, string a_Grade)
    {
        string password = ScolaServerManager.Encrypt(PASSWORD);
        // Registering only makes the account; tying it to the parent is a second request, which
        // needs the id from this reply.
        ScolaUser child = Request<ScolaServerResponse_RegisterUser>(a_Callback =>
            ScolaServerManager.RegisterChildUserViaQuentaConnect(a_Name, password, a_Grade, null, a_Callback)
        ).scolaUser;
        Ask<ScolaServerResponse_SetParentChildRelationship>(
            (a_Done, a_Fail) => ScolaServerManager.SetParentChildRelationship(a_Parent.id, child.id, a_Done, a_Fail)
        );
        return child;
    }

    /// <summary>
    /// Logs in and returns the user from the login reply, for use in place of the one from
    /// registration. The failure callback passes on only the error text, which is what Ask expects.
    /// </summary>
    static ScolaUser WithSession(ScolaUser a_User) =>
        Ask<ScolaUser>(
            (a_Done, a_Fail) =>
                ScolaServerManager.Login(
                    a_User.userName,
                    ScolaServerManager.Encrypt(PASSWORD),
                    null,
                    null,
                    null,
                    ScolaUserLoginMethod.Default,
                    a_Done,
                    a_Failure => a_Fail(a_Failure.Error)
                )
        );

    /// <summary>Lets the current user do a quiz or lesson.</summary>
    public void Play(string a_Content, int a_Wrong, int a_Seconds)
    {
        // The outer two pairs of braces are escapes for one literal pair, so J-2.1.1-1 becomes
        // {J-2.1.1-1}.
        string id = $"{{{a_Content}}}";
        // A lesson only reports the seconds spent on it as a whole; a_Wrong is ignored and nothing
        // is added to Quizzes.
        if (a_Content[0] == 'L')
        {
            Ask<string>((a_Done, a_Fail) => ScolaServerManager.SendSeenInterventionContent(id, a_Seconds, a_Done, a_Fail));
            return;
        }
        ScolaQuiz quiz = Request<ScolaServerResponse_GetQuizContent>(a_Callback =>
            ScolaServerManager.GetQuizContent($"{a_Server}/quizzes/{a_Content}.zip", id, a_Callback)
        ).quiz;
        // The first letter decides how the quiz counts: J is a training, and the others in the
        // table, A and E, are learning activities.
        quiz.Initialize(a_Content[0] == 'J' ? ScolaContentAccessType.TrainFlimbo : ScolaContentAccessType.LearningActivity, 0);
        for (int answered = 0; answered < quiz.numQuestionsToAnswer; answered++)
        {
            // The first question is already current after Initialize, so moving on before it would
            // skip it.
            if (answered > 0)
                quiz.NextQuestion();
            // With a_Wrong at 2, questions 0 and 1 are answered wrongly and the rest correctly. A
            // number at or above the question count makes all of them wrong.
            Answer(quiz.currentQuestion!, answered >= a_Wrong);
            quiz.ConfirmAnswer(quiz.currentQuestion!, a_Seconds);
        }
        Ask<string>((a_Done, a_Fail) => ScolaServerManager.SendQuizDataToLRS(quiz, a_Done, a_Fail));
        // Reached only once the servers have accepted the data, as Ask throws otherwise. Playing
        // the same content again replaces the earlier quiz.
        Quizzes[a_Content] = quiz;
    }

    static void Answer(ScolaQuestion a_Question, bool a_Right)
    {
        foreach (IGrouping<string, string> expected in a_Question.ExpectedAnswers)
        {
            // A group may hold several accepted answers, of which the first is enough.
            string right = expected.First();
            // A wrong entry is the right one with a 9 in front, so 12 becomes 912. For multiple
            // choice it is the first choice with another id, so there must be at least two.
            if (a_Question is ScolaQuestionFIB blanks)
                blanks.SetAnswer(expected.Key, a_Right ? right : "9" + right);
            else if (a_Question is ScolaQuestionMC choices)
                choices.SetAnswer(a_Right ? right : choices.mcAnswerData.First(a_Choice => a_Choice.id != right).id);
        }
    }

    /// <summary>
    /// Adapts calls that have a single callback for success and failure to the pair that Ask
    /// expects.
    /// </summary>
    static T Request<T>(Action<ScolaServerCallback> a_Send)
        where T : class =>
        Ask<T>(
            (a_Done, a_Fail) =>
                a_Send(
                    (_, a_Response) =>
                    {
                        // The type of the response tells success from failure: anything other than
                        // T is treated as an error.
                        if (a_Response is T reply)
                            a_Done(reply);
                        else
                            a_Fail(a_Response.Error);
                    }
                )
        );

    /// <summary>
    /// Sends a request and runs the frame loop until one of the two callbacks has set its variable
    /// or the limit is reached. The class constraint lets null mean that no reply has come yet.
    /// </summary>
    static T Ask<T>(Action<Action<T>, Action<string>> a_Send)
        where T : class
    {
        T? reply = null;
        string? error = null;
        a_Send(a_Reply => reply = a_Reply, a_Error => error = a_Error);
        FrameLoop.RunUntil(() => reply != null || error != null, 60);
        // With neither a reply nor an error, the wait ran out, and the message says so.
        return reply ?? throw new InvalidOperationException($"No {typeof(T).Name}: {error ?? "timed out"}");
    }

    /// <returns>Whether the sign-in has begun.</returns>
    public static bool SignIn(string a_Name) =>
        MainMenuManager.AuthenticateScolaUser(
            a_Name,
            ScolaServerManager.Encrypt(PASSWORD),
            null,
            null,
            null,
            ScolaUserLoginMethod.Default,
            MainMenuManager.Instance!.OnLoginDefaultBehaviour,
            true,
            false
        );
}
