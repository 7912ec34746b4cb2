/*
 * Leads the child through asking for help with the school and starting its construction. The pan
 * comes first and picks its message by how far the collaboration has got, so a resumed dialogue
 * joins in at the right step. The guided steps hand their work to Guidance and report their end
 * with a message.
 */
namespace Pobbles.Game;

/// <summary>The child asks Cleo to help with the school and starts to build it. She helps even if the request cannot be sent.</summary>
public sealed class Dialogue_StoneAge_CollaborativeBuilding_School : Dialogue
{
    public const string SCHOOL_ID = "Building.StoneAge.School";

    const string MESSAGE_PAN_COMPLETED = "PanCompleted";
    const string MESSAGE_REQUEST_SENT = "GuidedIntroCompleted";
    const string MESSAGE_BUILDING_STARTED = "StartBuildingCompleted";

    static BuildingManager Buildings => BuildingManager.Instance!;
    /// <summary>
    /// Throws if no school has been placed, so one must exist before a step runs.
    /// </summary>
    static GameEntity_Building School => Buildings.GetAllBuildingsOfType(SCHOOL_ID)[0];

    /// <summary>Leaves out what was done before the game was last closed.</summary>
    public void PanCameraToBuildingAndStartDialogue()
    {
        string next = MESSAGE_PAN_COMPLETED;
        // Missing collaboration data counts as building already started. A school that has its
        // helper but is not yet started resumes at the request-sent message.
        if (Buildings.GetCollaborationData(School.EntityUniqueID) == null)
            next = MESSAGE_BUILDING_STARTED;
        else if (Buildings.CanCompleteCollaborativeBuildEvent(School))
            next = MESSAGE_REQUEST_SENT;
        Guidance.PanTo(School.Owner, CameraView.Building, () => Send(next));
    }

    public void StartGuidedIntroToCollaborativeBuildingPopup()
    {
        string[] buttons =
        [
            "UIElement.CollaborationPopup.SelectPlayersButton",
            Constants.COLLABORATIVE_BUILDING_DEFAULT_FREIND1_HINT_TARGET_ID,
            "UIElement.CollaborationPopup.SendRequestsButton",
        ];
        // The same handler serves success and fallback, so the flow goes on either way.
        Guidance.TapEntity(School, CameraView.Building, () => Guidance.PressButtons(buttons, OnRequestSent, OnRequestSent));
    }

    public void ShowAlertBubbleAboveBuilding()
    {
        // A school that can already be completed gets no further helper.
        if (!Buildings.CanCompleteCollaborativeBuildEvent(School))
            Buildings.AddCollaborationHelper(School.EntityUniqueID, Constants.FRIENDS_LIST_DEFAULT_FRIEND_ID);
    }

    public void PromptPlayerToStartBuilding() =>
        Guidance.TapEntity(
            School,
            CameraView.Building,
            () => Guidance.PressButton("UIElement.CollaborationPopup.StartBuildingButton", () => Send(MESSAGE_BUILDING_STARTED))
        );

    void OnRequestSent()
    {
        // The popup may still be open after a failed press, so it is closed before the next step
        // begins.
        if (UIPopup_Collaboration.Instance!.Active)
            UIPopup_Collaboration.Instance.Close();
        Send(MESSAGE_REQUEST_SENT);
    }
}
