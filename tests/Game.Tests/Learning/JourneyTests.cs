/*
 * Takes a child through a quiz against the learning server and then reads the same attempt back
 * through each of the parent's reports. Each report supplies the IDs that the next one needs, so
 * the order of the steps matters. A second test covers what a child is told when no assessment or
 * topic is available. The helpers of LearningTest turn the callbacks of ScolaServerManager into
 * return values.
 */
namespace Pobbles.Game.Tests;

/// <summary>Tests the learning journey and the parent's reports on it.</summary>
public sealed class JourneyTests(LearningServer a_Server) : LearningTest(a_Server)
{
    [Fact]
    public void AQuizReachesTheReports()
    {
        ScolaUser child = SignInNewChild("3");
        // Success and failure go to the same callback, so the type check on the next line tells
        // which of them came.
        object next = Answer<object>(a => ScolaServerManager.GetQuizOrInterventionURL(a, a));
        ScolaContentAddress content = Assert.IsType<ScolaContentAddress>(next);
        ScolaServerResponse package = Response(a => ScolaServerManager.GetQuizContent(content.url, content.id, a));
        ScolaQuiz quiz = Assert.IsType<ScolaServerResponse_GetQuizContent>(package).quiz;

        quiz.Initialize(ScolaContentAccessType.TrainFlimbo, 0);
        int asked = quiz.numQuestionsToAnswer;
        // Without questions the loop would not run, and the comparisons with asked would prove
        // little.
        Assert.True(asked > 0);
        for (int i = 0; i < asked; i++)
        {
            ScolaQuestion question = quiz.currentQuestion!;
            AnswerWrongly(question);
            // Each answer counts 20 seconds, from which the report on time is checked further
            // down.
            quiz.ConfirmAnswer(question, 20);
            quiz.NextQuestion();
        }
        Answer<string>(a => ScolaServerManager.SendQuizDataToLRS(quiz, a));

        // The record is copied with more IDs at each step, from topic to subtopic and package,
        // which narrows the reports that follow.
        ChildReportQuestion about = new(child, "3") { Interval = ReportInterval.weekly };
        ScolaReportData_TopicAttemptedData topic = Assert.Single(
            Report<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>(
                ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject,
                about
            ).Data
        );
        Assert.Equal((asked, content.topicDesc), (topic.QuestionsWrong, topic.TopicName));
        about = about with { TopicID = topic.TopicID, TopicName = topic.TopicName };
        // Exactly one row may carry a package ID, the one for the quiz just taken. Single fails on
        // none as well as on two.
        ScolaReportData_SubtopicData subtopic = Report<ScolaServerResponse_GetChildReport_LearningByTopic>(
            ScolaServerManager.GetChildReport_LearningByTopic,
            about
        )
            .Data.Single(a_Subtopic => a_Subtopic.PackageID != "");
        Assert.Equal(content.subtopicDesc, subtopic.SubtopicName);
        about = about with { SubtopicID = subtopic.SubtopicID, PackageID = subtopic.PackageID };
        Assert.Equal(
            asked,
            Assert
                .Single(
                    Report<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubtopic>(
                        ScolaServerManager.GetChildReport_QuestionsAttemptedBySubtopic,
                        about
                    ).Data
                )
                .QuestionsTotal
        );
        // The division drops the remainder: 10 questions of 20 seconds would be 200 / 60, reported
        // as 3 minutes.
        Assert.Equal(
            asked * 20 / 60,
            Assert
                .Single(
                    Report<ScolaServerResponse_GetChildReport_TimeSpentBySubject>(
                        ScolaServerManager.GetChildReport_TimeSpentBySubject,
                        about
                    ).Data
                )
                .MinutesSpent
        );

        // The child has moved up a grade since.
        child.SetProfile(new(a_GradeID: "4"));
        // The question still names grade 3, so the attempt must be found although the profile now
        // says 4.
        ScolaReportData_QuizAttemptResultData attempt = Assert.Single(
            Report<ScolaServerResponse_GetChildReport_ReviewByPackage>(
                ScolaServerManager.GetChildReport_ReviewByPackage,
                about
            ).Data
        );
        // Both sides are sorted because the order of the stored responses is not part of the
        // check.
        Assert.Equal(
            quiz.GetAnsweredQuestions().Select(a_Question => a_Question.identifier).Order(),
            attempt.m_QuestionResponseDataDict!.Keys.Order()
        );
        // Loads the quiz again from the address in the report, as a parent's review does, rather
        // than reusing the object that was played.
        ScolaQuiz review = Assert
            .IsType<ScolaServerResponse_GetQuizContent>(
                Response(a => ScolaServerManager.GetQuizContent(attempt.m_ContentURL, attempt.m_PackageID, a))
            )
            .quiz;
        review.Initialize(ScolaContentAccessType.ParentReportsReview, 0);
        // Putting in the stored responses is enough to make each question count as answered, with
        // no call to ConfirmAnswer.
        review.InjectQuestionResponseData(attempt.m_QuestionResponseDataDict);
        Assert.Equal((asked, asked), (review.numQuestionsToAnswer, review.numQuestionsAnswered));
        ScolaServerResponse stored = Response(a =>
            ScolaServerManager.GetSubtopicReport(child.id, "3", "8", about.TopicID, about.SubtopicID, a)
        );
        Assert.InRange(Assert.Single(Assert.IsType<ScolaServerResponse_GetSubtopicReport>(stored).reports).mastery, 1, 5);

        ScolaReportData_RecommendationData lesson = Report<ScolaServerResponse_GetChildReport_RecommendationsBySubtopic>(
            ScolaServerManager.GetChildReport_RecommendationsBySubtopic,
            about
        ).Data[0];
        Assert.IsType<ScolaServerResponse_GetGuidedLearning>(
            Response(a => ScolaServerManager.GetGuidedLearningContent(lesson.Url, a))
        );
    }

    [Fact]
    public void AChildHearsWhyThereIsNothingToLearn()
    {
        ScolaUser child = SignInNewChild("1");
        Assert.Equal("There is no such assessment.", Response(a => ScolaServerManager.GetLearningActivityURL("9.9", a)).Error);
        // Switches off topics 1.1 to 1.8. The request for the next quiz then still succeeds, but
        // its address carries a notice for the child.
        for (int topic = 1; topic <= 8; topic++)
            Response(a => ScolaServerManager.ToggleTopicStatus(child.id, "1", "8", $"1.{topic}", false, a));
        Assert.EndsWith(
            "A parent can switch them on again.",
            Assert.IsType<ScolaContentAddress>(Answer<object>(a => ScolaServerManager.GetQuizOrInterventionURL(a, a))).notice
        );
    }

    /// <summary>
    /// Leaves a wrong answer set on the question but does not confirm it, which is up to the
    /// caller.
    /// </summary>
    static void AnswerWrongly(ScolaQuestion a_Question)
    {
        if (a_Question is ScolaQuestionFIB blanks)
        {
            // The keys are copied first because SetAnswer may change the collection during the
            // loop. The quotation marks in the answer check that such text survives the way to the
            // server and back.
            foreach (string blank in blanks.Answers.Keys.ToArray())
                blanks.SetAnswer(blank, "no \"idea\"");
        }
        else
        {
            ScolaQuestionMC choice = (ScolaQuestionMC)a_Question;
            // The data is not asked which choice is right. Each is tried and scored in turn, and
            // the loop stops at the first with a score of 0, which stays selected. The score has
            // to be calculated before it is read.
            foreach (ScolaQuestionMCAnswerData answer in choice.mcAnswerData)
            {
                choice.SetAnswer(answer.id);
                choice.CalculateScoreAndResponse();
                if (choice.score == 0)
                    break;
            }
        }
    }
}
