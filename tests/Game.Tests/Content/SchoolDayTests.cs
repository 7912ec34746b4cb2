/*
 * Follows a new child through one round of learning: the child gets a quiz, answers it wrongly,
 * sends the result and must find it in three reports and in the choice of the next step. The order
 * matters, because the reports and that choice depend on the data sent before. Ask turns the
 * server manager's callbacks into a returned value and fails the test on an error, while
 * AnswerWrongly copes with both kinds of question.
 */
namespace Pobbles.Game.Tests;

/// <summary>Answers quizzes against the local server and checks that the reports match.</summary>
public class SchoolDayTests(LearningServer a_Server) : LearningTest(a_Server)
{
    [Fact]
    public void WhatAChildLearnsStandsInTheReports()
    {
        ScolaUser child = SignInNewChild("3");
        ScolaContentAddress step = Ask<ScolaContentAddress>(ScolaServerManager.GetQuizOrInterventionURL);
        Assert.Equal(("Numbers to 10,000", "Place value"), (step.topicDesc, step.subtopicDesc));
        ScolaQuiz quiz = Answer<ScolaServerResponse_GetQuizContent>(a_OnAnswer =>
            ScolaServerManager.GetQuizContent(
                step.url,
                step.id,
                (_, a_Response) => a_OnAnswer((ScolaServerResponse_GetQuizContent)a_Response)
            )
        ).quiz;
        quiz.Initialize(ScolaContentAccessType.TrainFlimbo, 0);
        Assert.Equal(6, quiz.numQuestionsToAnswer);
        while (quiz.numQuestionsAnswered < quiz.numQuestionsToAnswer)
        {
            // Confirming a question and moving on sets the next current one, so it is read afresh
            // in each round.
            ScolaQuestion question = quiz.currentQuestion!;
            AnswerWrongly(question);
            quiz.ConfirmAnswer(question, 30);
            quiz.NextQuestion();
        }
        Ask<string>((a_OnGood, a_OnBad) => ScolaServerManager.SendQuizDataToLRS(quiz, a_OnGood, a_OnBad));

        // The step's identifier comes in braces, which the report is asked without.
        ChildReportQuestion about = new(child, "3")
        {
            Interval = ReportInterval.weekly,
            TopicID = "3.1",
            SubtopicID = "3.1.1",
            PackageID = step.id.Trim('{', '}'),
        };
        ScolaReportData_TopicAttemptedData topic = Assert.Single(
            Report<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>(
                ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject,
                about
            ).Data
        );
        // The six wrong answers at 30 seconds each make 180 seconds, the 3 minutes expected next.
        Assert.Equal(("3.1", 0, 6), (topic.TopicID, topic.QuestionsCorrect, topic.QuestionsWrong));
        Assert.Equal(
            3,
            Assert
                .Single(
                    Report<ScolaServerResponse_GetChildReport_TimeSpentBySubject>(
                        ScolaServerManager.GetChildReport_TimeSpentBySubject,
                        about
                    ).Data
                )
                .MinutesSpent
        );

        ScolaReportData_QuizAttemptResultData attempt = Assert.Single(
            Report<ScolaServerResponse_GetChildReport_ReviewByPackage>(
                ScolaServerManager.GetChildReport_ReviewByPackage,
                about with
                {
                    GradeID = "3",
                }
            ).Data
        );
        // Both sides are sorted, as the order asked need not be that of the dictionary's keys.
        Assert.Equal(
            quiz.GetAnsweredQuestions().Select(a_Question => a_Question.identifier).Order(),
            attempt.m_QuestionResponseDataDict!.Keys.Order()
        );

        // The result was poor, so the next step is a lesson.
        Assert.EndsWith("/lesson.xml", Ask<ScolaContentAddress>(ScolaServerManager.GetQuizOrInterventionURL).url);
    }

    /// <summary>
    /// Gives an answer that cannot be right. The text for blanks contains both kinds of quotes, so
    /// it also tests their way through the server.
    /// </summary>
    static void AnswerWrongly(ScolaQuestion a_Question)
    {
        if (a_Question is ScolaQuestionMC choice)
            choice.SetAnswer("none");
        // The keys are copied first, because SetAnswer may change the collection being walked.
        // Questions without blanks give an empty list.
        foreach (string? blank in (a_Question as ScolaQuestionFIB)?.Answers.Keys.ToArray() ?? [])
            ((ScolaQuestionFIB)a_Question).SetAnswer(blank, "it's \"no\" number");
    }

    static T Ask<T>(Action<Action<T>, Action<string>> a_Operation) =>
        Answer<T>(a_OnAnswer => a_Operation(a_OnAnswer, a_Error => Assert.Fail(a_Error)));
}
