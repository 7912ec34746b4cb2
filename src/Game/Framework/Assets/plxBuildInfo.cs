using System.Reflection;

namespace Pobbles.Game;

/// <summary>Version and build information.</summary>
public static class plxBuildInfo
{
    static readonly Assembly s_Game = typeof(plxBuildInfo).Assembly;

    /// <summary>The version shown to players, such as "1.2.3".</summary>
    public static string BundleVersion { get; } = s_Game.GetName().Version!.ToString(3);

    /// <summary>The version followed by "+" and the source revision, if the build has one.</summary>
    public static string FullBuildVersion { get; } =
        s_Game.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? BundleVersion;

    /// <summary>Empty if the build has no revision.</summary>
    public static string VersionControlRevision { get; } =
        FullBuildVersion.Contains('+') ? FullBuildVersion[(FullBuildVersion.IndexOf('+') + 1)..] : "";

    public static string BuildTargetGroupString => Device.Platform;

    /// <summary>The symbols with which the game was compiled.</summary>
    public static IReadOnlyList<string> OtherDefines { get; } =
        s_Game
            .GetCustomAttributes<AssemblyMetadataAttribute>()
            .FirstOrDefault(a_Attribute => a_Attribute.Key == "Defines")
            ?.Value?.Split(';')
        ?? [];

    public static IReadOnlyList<string> ScenesInBuild => Scenes.List();
}

/// <summary>Queries about the build, and substitution of its version into strings.</summary>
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

    /// <summary>Replaces "$v" (version), "$fv" (full version), "$p" (platform) and "$r" (revision).</summary>
    public static string ReplaceStringWithVersionAndPlatform(
        string a_Source,
        string a_Version,
        string a_FullVersion,
        string a_Platform,
        string a_Revision
    ) => a_Source.Replace("$v", a_Version).Replace("$fv", a_FullVersion).Replace("$p", a_Platform).Replace("$r", a_Revision);

    /// <summary>Substitutes version and platform into a URL. A leading slash makes it relative to the content host.</summary>
    public static string ExpandAddress(string a_Template) =>
        (a_Template.StartsWith('/') ? Deployment.ContentHost : "") + ReplaceStringWithVersionAndPlatform(a_Template);
}
