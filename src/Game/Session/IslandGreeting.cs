namespace Pobbles.Game;

/// <summary>Greets whoever lands at home by name, and fades: on a computer that is shared, each child sees at once whose island it is.</summary>
public sealed class IslandGreeting : Component
{
    const float STAYS_SECONDS = 6;

    Text m_Words;
    Tween m_Fade;

    protected override void OnFirstFrame()
    {
        if (ScolaServerManager.GetCurrentUser() is not { } user)
        {
            Owner.SetActive(false);
            return;
        }
        m_Words.Value = $"Hello, {(user.profile?.fullName is { Length: > 0 } name ? name : user.userName)}!";
        Delay.Seconds(STAYS_SECONDS, () => m_Fade.TweenOut(), this);
    }
}
