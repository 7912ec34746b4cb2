namespace Pobbles.Playthrough;

/// <summary>Records the analytics events that are sent until it is disposed.</summary>
sealed class TrackedEvents : IDeviceAnalytics, IDisposable
{
    readonly IDeviceAnalytics m_Replaced = DeviceServices.Analytics;

    public TrackedEvents() => DeviceServices.Analytics = this;

    public List<(string Name, Dictionary<string, object?> Parameters)> Events { get; } = [];
    public IEnumerable<string> Names => Events.Select(a_Event => a_Event.Name);

    /// <summary>The parameters of the only event with that name.</summary>
    public Dictionary<string, object?> Parameters(string a_Name) => Events.Single(a_Event => a_Event.Name == a_Name).Parameters;

    public void LogEvent(string a_Name, params IReadOnlyList<(string Key, object? Value)> a_Parameters) =>
        Events.Add((a_Name, a_Parameters.ToDictionary(a_Parameter => a_Parameter.Key, a_Parameter => a_Parameter.Value)));

    public void Dispose() => DeviceServices.Analytics = m_Replaced;
}
