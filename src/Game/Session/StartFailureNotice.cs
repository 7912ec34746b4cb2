namespace Pobbles.Game;

/// <summary>Covers the title when the local servers cannot start. The only way on is to quit.</summary>
public sealed class StartFailureNotice : Component
{
    Text m_Reason;

    public void Show(Exception a_Failure) => m_Reason.Value = $"{a_Failure.Message}\n\nThe saved games are in {Folders.UserData}";

    void Quit() => Application.Quit();
}
