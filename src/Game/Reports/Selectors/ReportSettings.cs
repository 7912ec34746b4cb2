namespace Pobbles.Game;

/// <summary>Whether charts show shares or counts.</summary>
public enum ReportDataDisplayFormat
{
    invalid,
    percentage,
    absolute,
}

/// <summary>Chooses the period of a report. Its options are in the order of <see cref="ReportInterval"/>.</summary>
public sealed class UIReportIntervalDropdown : Component
{
    public ReportInterval Interval => ReportInterval.daily + Get<DropDown>()!.Chosen;
}

/// <summary>Its options are in the order of <see cref="ReportDataDisplayFormat"/>.</summary>
public sealed class UIReportDataDisplayFormatDropdown : Component
{
    public ReportDataDisplayFormat Format => ReportDataDisplayFormat.percentage + Get<DropDown>()!.Chosen;
}

public sealed class UIReportIntervalSelectorToggle : UISelectorToggleBase<ReportInterval>;

public sealed class UIReportDataDisplayFormatSelectorToggle : UISelectorToggleBase<ReportDataDisplayFormat>;
