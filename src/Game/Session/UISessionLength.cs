/*
 * Shows a number of minutes as text, and hides its node unless a local player's save exists and is
 * the one in use, which it tests again when enabled and after each scene load.
 */
namespace Pobbles.Game;

/// <summary>Shows the play time in the current 12-hour block.</summary>
public sealed class UISessionLength : BehaviourSingleton<UISessionLength>
{
    SceneObject m_RootNode;
    Text m_SessionLengthValueText;

    protected override void OnEnabled()
    {
        Scenes.Loaded += OnSceneLoaded;
        UpdateDisplayState();
    }

    protected override void OnDisabled() => Scenes.Loaded -= OnSceneLoaded;

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added) => UpdateDisplayState();

    /// <summary>
    /// Zero and negative minutes both read "0m"; only positive values reach the formatter.
    /// </summary>
    public void SetPlaySessionLengthValueInMinutes(int a_Minutes) =>
        m_SessionLengthValueText.Value =
            a_Minutes <= 0 ? "0m" : TimeSpan.FromMinutes(a_Minutes).ToStringFormat(false, false, false);

    public void UpdateDisplayState() =>
        m_RootNode.SetActive(ServerSaveDataManager.LocalPlayerInstance != null && ServerSaveDataManager.IsInLocalPlayerInstance);
}
