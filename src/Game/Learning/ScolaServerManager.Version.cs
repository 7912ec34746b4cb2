/*
 * Asks the server for the shop's version and compares it with the version of this build. The first
 * lambda given to PostAndParse reduces the reply to two flags, and the second either continues or
 * calls OfferNewVersion.
 */
using System.Globalization;

namespace Pobbles.Game;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Calls the callback if this version is current. Otherwise offers the shop's newer version, which is mandatory if it is
    /// critical.
    /// </summary>
    public static void checkVersionUpToDate(Action a_OnUpToDate) =>
        PostAndParse(
            $"{aleUrl}/system/version/show",
            ["userName", currentUser?.id],
            a_Reply =>
            {
                // An exception thrown in this lambda is caught by PostAndParse, which logs it and
                // skips the second lambda.
                ReplyObject versions =
                    a_Reply.Object.GetValueOrDefault("version") as ReplyObject
                    ?? throw new UnreadableReply("Response is missing field [version]!");
                // An empty Shop ends the test before either version is parsed, so such a build
                // counts as current. Equal versions do too, because the comparison is strict.
                bool isOld =
                    Deployment.Shop != ""
                    && NumberOf(plxBuildInfo.BundleVersion) < NumberOf(versions.Needed<string>(Deployment.Shop));
                Log.Info($"Ver Info: {a_Reply.Text}  verPass:{!isOld}");
                return (isOld, IsCritical: versions.IsTrue("critical"));
            },
            a_Answer =>
            {
                if (a_Answer.isOld)
                    OfferNewVersion(a_Answer.IsCritical, a_OnUpToDate);
                else
                    a_OnUpToDate();
            },
            null
        );

    /// <summary>Converts a version to a number by removing its dots: "1.2.10" is 1210.</summary>
    static int NumberOf(string a_Version) =>
        int.TryParse(a_Version.Replace(".", ""), NumberStyles.None, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new UnreadableReply($"[{a_Version}] is not a valid version.");

    /// <summary>
    /// For a critical version a_OnContinue is not passed on at all: both the Update action and the
    /// last callback log the user out.
    /// </summary>
    static void OfferNewVersion(bool a_IsCritical, Action a_OnContinue)
    {
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
            "Good News",
            "A new version is available!",
            "Update",
            () =>
            {
                WebPage.Open(Deployment.ShopPage);
                if (a_IsCritical)
                    LogoutButton.LogOut();
            },
            a_IsCritical ? LogoutButton.LogOut : a_OnContinue
        );
    }
}
