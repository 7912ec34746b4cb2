/*
 * Opens and closes the parental menu and handles its reports and log-out buttons. The reports
 * popup opens only after the server has returned the parent's children; a failed request shows the
 * error instead.
 */
namespace Pobbles.Game;

/// <summary>The menu in which parents manage their children's accounts.</summary>
public sealed class UIParentalMenu : UIPopup<UIParentalMenu>
{
    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();

    void OnReportsClicked()
    {
        ScolaUser parent = ScolaServerManager.GetCurrentUser()!;
        UIPopup_LoadingScreen.Wait("Loading children");
        ScolaServerManager.GetChildrenRegisteerdToParent(
            parent.id,
            (_, a_Response) =>
            {
                // Ends the wait before the reply is examined, so that the loading screen goes away
                // on failure too.
                UIPopup_LoadingScreen.EndWait();
                if (a_Response is not ScolaServerResponse_GetChildrenRegisteredToParent children)
                {
                    UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Error", a_Response.Error, "Okay");
                    return;
                }
                // The children are stored on the parent before the reports popup opens.
                parent.SetChildren(children.users);
                UIPopup_Reports.Instance!.Open();
            }
        );
    }

    void OnLogOutClicked() => LogoutButton.LogOut();
}
