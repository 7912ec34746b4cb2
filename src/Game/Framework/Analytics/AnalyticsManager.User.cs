/*
 * Ties events to the signed-in user and adds the player's progress to logins. Register, LoginGuest
 * and Login first write the user into TrackingClient's shared DistinctID and SuperProperties.
 * SendEvent copies both into an event at the moment of the call, so they must be set before a
 * login is sent and may be cleared only after the logout is. SetUserProperty works separately, on
 * the device's analytics service.
 */
namespace Pobbles.Game;

public sealed partial class AnalyticsManager
{
    /// <summary>The local player's progress as event properties. Empty until the save is loaded.</summary>
    static IEnumerable<(string Key, object? Value)> DescribePlayer()
    {
        // Progress and currencies must both be loaded; if either is not, the login event carries
        // no progress at all.
        if (PlayerProgressManager.LocalPlayerInstance is not { IsDataLoaded: true } progress)
            return [];
        if (CurrencyManager.LocalPlayerInstance is not { IsDataLoaded: true } currencies)
            return [];

        // The gold balance is counted in the latest age's own currency, so reaching a new age can
        // change which currency it reports.
        Era age = progress.GetLatestAge();
        return
        [
            ("age", age),
            ("goldBalance", currencies.GetCurrency(age.Currency())),
            ("wisdomBalance", currencies.GetCurrency(Constants.CURRENCY_TYPE_WISDOM)),
            ("playerLevel", (PlayerProgressManager.CurrentPlayerInstance ?? progress).CurrentPlayerLevelInAge(age)),
            ("playerExperience", progress.CurrentPlayerExpInAge(age)),
        ];
    }

    /// <summary>Attributes all later events to this user.</summary>
    public static void setFutureEventsUserDataTo(ScolaUser a_User)
    {
        TrackingClient.DistinctID = a_User.id;
        TrackingClient.SuperProperties["name"] = a_User.userName;
        TrackingClient.SuperProperties["email"] = a_User.email;
        TrackingClient.SuperProperties["type"] = a_User.userType.ToString();
        if (a_User.profile != null)
            TrackingClient.SuperProperties["school"] = a_User.profile.schoolName;
    }

    public static void Register(ScolaUser a_User, bool a_IsFB)
    {
        setFutureEventsUserDataTo(a_User);
        Send("register", ("route", a_IsFB ? "FB" : "QC"));
    }

    public static void LoginGuest(ScolaUser a_User) => setFutureEventsUserDataTo(a_User);

    public static void Login(ScolaUser a_User, bool a_IsAuto)
    {
        setFutureEventsUserDataTo(a_User);
        // DescribePlayer runs when this function is called, not when Login is, so the event waits
        // for a save that is still loading and then includes its values. Without a save manager it
        // is sent at once.
        void SendLogin() => Send(a_IsAuto ? "loginAuto" : "loginManual", [.. DescribePlayer(), ("deviceId", Device.Id)]);
        if (ServerSaveDataManager.LocalPlayerInstance is { } save)
            save.FireOnDataLoadedOrNow(SendLogin);
        else
            SendLogin();
    }

    /// <summary>Sends the logout event, then clears the user's properties.</summary>
    public static void LogOut()
    {
        Send("logout");
        TrackingClient.DistinctID = "";
        // These are the keys that setFutureEventsUserDataTo writes. A key added there must be
        // added here too, or later events would still carry it. Device properties such as platform
        // stay.
        foreach (string property in new[] { "name", "email", "type", "school" })
        {
            TrackingClient.SuperProperties.Remove(property);
        }
    }

    /// <summary>Sets the user properties of the device's analytics service. Does nothing unless the user is a child.</summary>
    public static void SetUserProperty()
    {
        // The pattern also fails on null, so having no current user ends here as well.
        if (ScolaServerManager.GetCurrentUser() is not { userType: ScolaUserType.child } user)
            return;
        DeviceServices.Analytics.SetUserProperty("AccountType", user.profile?.userCategory ?? "");
        DeviceServices.Analytics.SetUserProperty("School", user.profile?.schoolName.ToLowerInvariant() ?? "");
        DeviceServices.Analytics.SetUserProperty("Grade", user.profile?.gradeID.ToLowerInvariant() ?? "");
        DeviceServices.Analytics.SetUserProperty("LinkParent", user.Parent != null ? "true" : "false");
    }
}
