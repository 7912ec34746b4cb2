namespace Pobbles.Game;

/// <summary>The end of an era: unlocks another era and loads its island.</summary>
/// <param name="a_Point">The progression point that leaving completes.</param>
public abstract class AgeTransitionDialogue(EProgressionPoint a_Point) : Dialogue
{
    /// <summary>The era to load at the finish; None while the child stays.</summary>
    Era m_Destination = Era.None;

    protected EProgressionPoint Point => a_Point;

    /// <summary>The flowchart calls one of these three at the child's answer.</summary>
    public virtual void Choice_ThingsToDo() { }

    public virtual void Choice_ChangeMind() { }

    public virtual void Choice_ReadyForNewAge() { }

    /// <summary>Unlocks the era now; its island loads when the dialogue finishes. Does nothing if that could not load.</summary>
    protected void LeaveFor(Era a_Era)
    {
        if (!PLXApplication.CanStreamedLevelBeLoaded(HelperFunctions.GetSceneNameForEra(a_Era)))
        {
            Log.Error($"[{Owner.Name}] The scene of [{a_Era}] cannot be loaded.", this);
            return;
        }
        m_Destination = a_Era;
        PlayerProgressManager.LocalPlayerInstance!.UnlockAge(a_Era);
        ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData.SetProgressionPointAsCompleted(a_Point);
        DailyChallengeManager.LocalPlayerInstance!.RefreshDailyChallengesOnAgeTransition(a_Era);
    }

    protected override void OnDialogueFinished()
    {
        if (m_Destination == Era.None)
            return;
        // No further beat may start on the island that is being left.
        ProgressionPointManager.Instance!.StopStartingProgressionPoints();
        // The wonder may have brought the island's last level during the story, when it could not be shown.
        if (PlayerProgressManager.LocalPlayerInstance!.ShowLevelUp())
            UIPopup_PlayerLevelUp.Instance!.UIGroup.m_OnEndCloseSequenceE += Leave;
        else
            Leave();
    }

    void Leave()
    {
        UIPopup_PlayerLevelUp.Instance!.UIGroup.m_OnEndCloseSequenceE -= Leave;
        GameManager.Instance!.LoadIntoEraScene(m_Destination);
    }
}

/// <summary>An era's end at which the child picks the next era in the era popup.</summary>
public abstract class AgeChoiceDialogue(EProgressionPoint a_Point) : AgeTransitionDialogue(a_Point)
{
    const string MESSAGE_LEAVE_ISLAND = "LeaveIsland";
    const string MESSAGE_DONT_LEAVE = "DontLeave";

    Era m_SelectedEra = Era.None;

    /// <summary>Whether this is the story's end. While an era is still to be released, the point stays pending for it.</summary>
    bool m_IsLastEra;

    /// <summary>The building that the camera shows meanwhile.</summary>
    protected abstract string WonderTypeID { get; }

    public void ShowSelectAgePopup()
    {
        Guidance.SetInput(a_World: false, a_UI: true);
        UIPopup_SelectAgePopup.Instance!.OpenAsSelectNewAge(Answer, () => Answer(Era.None));
    }

    /// <summary>The story's last step: offers a journey to any of the child's islands.</summary>
    public void OfferVisit()
    {
        FinishDialogue();
        UIPopup_SelectAgePopup.Instance!.OpenAsVisitAge();
    }

    public void TriggerNextAgeTransition()
    {
        LeaveFor(m_SelectedEra);
        FinishDialogue();
    }

    public void DoTransitionToNextAge() => TriggerNextAgeTransition();

    protected override void OnDialogueStarted()
    {
        PlayerProgressData progress = ServerSaveDataManager.LocalPlayerInstance!.PlayerProgressData;
        SetVariable("HasAvailableAges", progress.HasAnyMoreAgesLeftToUnlock());
        m_IsLastEra = EraCurrency.Eras.All(progress.IsAgeUnlocked);
        if (!m_IsLastEra)
        {
            // The celebration of a wonder may have ended just now, and the camera must not settle before the child has chosen.
            Guidance.ShowWhole(WonderTypeID);
            return;
        }
        Guidance.KeepCameraAtFinish();
        Guidance.Celebrate(WonderTypeID);
    }

    protected override void OnDialogueFinished()
    {
        if (m_IsLastEra && !WasAborted)
            ProgressionPointManager.Instance!.CompleteProgressionPoint(Point, true);
        base.OnDialogueFinished();
    }

    void Answer(Era a_Era)
    {
        m_SelectedEra = a_Era;
        Guidance.BlockInput();
        Send(a_Era == Era.None ? MESSAGE_DONT_LEAVE : MESSAGE_LEAVE_ISLAND);
    }
}
