namespace Pobbles.Game;

/// <summary>A list row with a player's portrait and name, and a line of detail below the name.</summary>
public class PlayerRow : Component
{
    ScolaAvatarHelper m_AvatarHelper;
    Text m_PlayerNameText,
        m_DetailText;
    SceneObject m_LevelIcon;

    public string PlayerName => m_PlayerNameText.Value;

    /// <summary>Shows the learning-platform user name and looks up the avatar that belongs to it.</summary>
    protected void ShowPlayer(string? a_UserName)
    {
        ShowName(a_UserName ?? "");
        m_AvatarHelper.LoadAvatarFromKQUserName(a_UserName);
    }

    protected void ShowPlayer(string a_Name, string a_UserID)
    {
        ShowName(a_Name);
        m_AvatarHelper.LoadAvatarFromKQUserID(a_UserID);
    }

    protected void ShowPlayer(ScolaUser a_User)
    {
        ShowName(a_User.userName);
        m_AvatarHelper.LoadAvatar(a_User);
    }

    /// <summary>Shows the name with the default avatar.</summary>
    protected void ShowName(string a_Name)
    {
        m_PlayerNameText.Value = a_Name;
        m_AvatarHelper.SetAvatarTexture(AvatarPictures.Default);
    }

    protected void ShowLevel(int a_Level)
    {
        m_LevelIcon.SetActive(true);
        ShowDetail($"Level {a_Level}");
    }

    protected void ShowDetail(string a_Text) => m_DetailText.Value = a_Text;

    /// <summary>Disables the row's buttons, fades it out and destroys it.</summary>
    public void TransitionAndDestroy(Action? a_OnDestroyed = null)
    {
        Get<CanvasGroup>()!.Interactable = false;
        Tween fade = Get<Tween>()!;
        fade.SetState(Tween.State.In, true);
        fade.TweenOut(
            null,
            () =>
            {
                Owner.DestroyNow();
                a_OnDestroyed?.Invoke();
            }
        );
    }
}
