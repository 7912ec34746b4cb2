namespace Pobbles.Game;

/// <summary>The parent's switch for social features.</summary>
public static class SocialAccess
{
    /// <summary>True if the current user is a child who may use social features.</summary>
    public static bool IsAllowed =>
        ScolaServerManager.GetCurrentUser() is { userType: ScolaUserType.child, settings.social: true };
}
