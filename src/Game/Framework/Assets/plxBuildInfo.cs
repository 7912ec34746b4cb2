using System.Reflection;

namespace Pobbles.Game;

/// <summary>Which build of the game this is.</summary>
public static class plxBuildInfo
{
    static readonly Assembly s_Game = typeof(plxBuildInfo).Assembly;

    /// <summary>What players see: numbers with dots.</summary>
    public static string BundleVersion { get; } = s_Game.GetName().Version!.ToString(3);

    /// <summary>With the mark of the source that it was built from.</summary>
    public static string FullBuildVersion { get; } =
        s_Game.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? BundleVersion;

    /// <summary>That mark alone; empty when the build has none.</summary>
    public static string VersionControlRevision { get; } =
        FullBuildVersion.Contains('+') ? FullBuildVersion[(FullBuildVersion.IndexOf('+') + 1)..] : "";

    public static string BuildTargetGroupString => Device.Platform;

    /// <summary>The symbols with which the game was compiled.</summary>
    public static IReadOnlyList<string> OtherDefines { get; } =
        s_Game
            .GetCustomAttributes<AssemblyMetadataAttribute>()
            .FirstOrDefault(a_Fact => a_Fact.Key == "Defines")
            ?.Value?.Split(';')
        ?? [];

    public static IReadOnlyList<string> ScenesInBuild => Scenes.List();
}

/// <summary>Questions about the build, and texts that name it.</summary>
public static class plxBuildHelper
{
    public static bool HasDefine(string a_Define) => a_Define != "" && plxBuildInfo.OtherDefines.Contains(a_Define);

    public static bool HasSceneInBuild(string a_Scene) => a_Scene != "" && plxBuildInfo.ScenesInBuild.Contains(a_Scene);

    public static string ReplaceStringWithVersionAndPlatform(string a_Source) =>
        ReplaceStringWithVersionAndPlatform(
            a_Source,
            "v" + plxBuildInfo.BundleVersion,
            plxBuildInfo.FullBuildVersion,
            plxBuildInfo.BuildTargetGroupString,
            plxBuildInfo.VersionControlRevision
        );

    /// <summary>Fills "$v", "$fv", "$p" and "$r".</summary>
    public static string ReplaceStringWithVersionAndPlatform(
        string a_Source,
        string a_Version,
        string a_FullVersion,
        string a_Platform,
        string a_Revision
    ) => a_Source.Replace("$v", a_Version).Replace("$fv", a_FullVersion).Replace("$p", a_Platform).Replace("$r", a_Revision);

    /// <summary>An address for this build; one that begins with a slash lies on the content host.</summary>
    public static string ExpandAddress(string a_Template) =>
        (a_Template.StartsWith('/') ? Deployment.ContentHost : "") + ReplaceStringWithVersionAndPlatform(a_Template);
}
