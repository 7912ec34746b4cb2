namespace Pobbles.Servers;

// The reports on time. Seconds are rounded for each subtopic or practice and then added, so that all pages agree.
sealed partial class RestApi
{
    sealed record TimePart(string Id, string Name, int Seconds);

    static IEnumerable<TimePart> TimeBySubtopic(IEnumerable<TimeSpent> a_Times) =>
        a_Times
            .GroupBy(a_Time => a_Time.About)
            .OrderBy(a_Subtopic => a_Subtopic.Key.Position)
            .Select(a_Subtopic => new TimePart(
                a_Subtopic.Key.Id,
                a_Subtopic.Key.Name,
                (int)Math.Round(a_Subtopic.Sum(a_Time => a_Time.Seconds))
            ));

    static IEnumerable<TimePart> TimeByPractice(Report a_Report) =>
        a_Report
            .Practices.GroupBy(a_Answer => NameOf(a_Answer.QuizId))
            .Select(a_Practice => new TimePart(
                a_Practice.Key,
                a_Practice.Key,
                (int)Math.Round(a_Practice.Sum(a_Answer => a_Answer.Seconds))
            ));

    /// <summary>One part for each journey topic, in order, then one for all practices.</summary>
    static IEnumerable<TimePart> TimeByTopic(Report a_Report)
    {
        IEnumerable<IGrouping<Topic, TimeSpent>> topics = a_Report
            .JourneyTime.GroupBy(a_Time => a_Time.About.Topic)
            .OrderBy(a_Topic => a_Topic.Key.Id, StringComparer.Ordinal);
        foreach (IGrouping<Topic, TimeSpent> topic in topics)
            yield return new(topic.Key.Id, topic.Key.Name, TimeBySubtopic(topic).Sum(a_Part => a_Part.Seconds));

        if (a_Report.Practices.Any())
            yield return new(PRACTICES, PRACTICES, TimeByPractice(a_Report).Sum(a_Part => a_Part.Seconds));
    }

    /// <summary>Returns the total of the seconds.</summary>
    static int ListTimes(Report a_Report, IEnumerable<TimePart> a_Parts)
    {
        TimePart[] parts = [.. a_Parts];
        int total = parts.Sum(a_Part => a_Part.Seconds);
        a_Report.HasData |= a_Report.Lessons.Length > 0;
        a_Report.List(
            "topics",
            parts.Select(a_Part => new
            {
                topic = a_Part.Id,
                name = a_Part.Name,
                time = a_Part.Seconds,
                percentage = Percent(a_Part.Seconds, total),
            })
        );
        return total;
    }

    /// <summary>In this report, "total" is the time in minutes instead of the number of answers.</summary>
    void FillTime(Report a_Report) => a_Report.Reply["total"] = ListTimes(a_Report, TimeByTopic(a_Report)) / 60;

    /// <summary>The time spent on each subtopic of a topic, or only on the requested subtopic.</summary>
    void FillTimeOfTopic(Report a_Report)
    {
        IEnumerable<TimeSpent> times = a_Report
            .JourneyTime.Where(a_Time => a_Time.About.Topic.Id == a_Report.Form["topic"])
            .Where(a_Time => a_Report.Form["subTopic"] == "" || a_Time.About.Id == a_Report.Form["subTopic"]);
        ListTimes(a_Report, TimeBySubtopic(times));
    }

    void FillTimeOfPractices(Report a_Report) => ListTimes(a_Report, TimeByPractice(a_Report));
}
