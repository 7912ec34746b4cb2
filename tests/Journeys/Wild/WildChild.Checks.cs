using System.Numerics;

namespace Pobbles.Journeys;

// What must hold, whatever the child has done.
sealed partial class WildChild
{
    /// <summary>Enough for the whole tutorial, which never leaves the island free.</summary>
    const int CALM_DOWN_SECONDS = 900;

    /// <summary>Progress that is this old must be on the server, if saving was on and the servers were well meanwhile.</summary>
    const int CONFIRM_SECONDS = 60;
    const int CHECK_SECONDS = 5;

    /// <summary>How long saving may stay off after a story step, dialogue or message has ended.</summary>
    const int SAVING_OFF_SECONDS = 2;

    static readonly HttpClient s_Http = new();

    /// <summary>What the server has, or what was there when the game was closed.</summary>
    Progress? m_Confirmed;
    Progress? m_Unconfirmed;
    Progress? m_BalancesAtClose;
    double m_ConfirmTime;
    double m_NextCheck;
    double m_SavingOffUntil;
    BuildingManager? m_Island;
    GameEntity_Building[] m_Standing = [];

    static ServerSaveDataManager? Save => ServerSaveDataManager.LocalPlayerInstance;

    static bool IsOwnIslandShown =>
        HelperFunctions.IsInAgeScene()
        && !Scenes.IsLoading
        && TransitionOverlay.Instance is { Active: false }
        && ServerSaveDataManager.IsInLocalPlayerInstance
        && !InvasionManager.IsDoingInvasion
        && GameManager.Instance is { IsBusy: false }
        && Save is { HasReceivedServerData: true };

    static bool IsSavingOwnIsland => IsOwnIslandShown && !Save!.IsSavingDisabled;

    /// <summary>Whether anything is going on that keeps its changes back, or a notice that ends the session.</summary>
    static bool MayTurnSavingOff =>
        !IsOwnIslandShown
        || IsInDialogue
        || ProgressionPointManager.Instance!.IsAnyProgressionPointActive()
        || UIPopup_GenericPopup.Instance is { Active: true };

    static bool IsIslandFree =>
        IsOwnIslandShown
        && InputWorks
        && !IsInDialogue
        && !UIManager.Instance!.StackOccupied
        && !Content.IsSessionRunning
        && !ProgressionPointManager.Instance!.IsAnyProgressionPointActive();

    static bool IsMenuFree =>
        HelperFunctions.IsInMainMenuScene()
        && InputWorks
        && !MainMenuManager.IsLoginInProgress
        && (UIPopup_MainMenu.Instance is { Active: true, UIGroup.Interactable: true } || IsParentsMenuFree);

    static bool IsParentsMenuFree =>
        ShownControls().Any(a_Control => a_Control is Button { Text: "Log out" } && IsUncovered(a_Control));

    /// <summary>A building that leaves a loaded island has been sold. One that does not come back with the island is lost.</summary>
    void ForgetSoldBuildings()
    {
        if (!IsOwnIslandShown)
            return;
        IReadOnlyList<GameEntity_Building> standing = Buildings.GetAllInstantiatedBuildings();
        if (m_Island == Buildings)
        {
            foreach (GameEntity_Building sold in m_Standing.Except(standing))
            {
                m_Confirmed?.Values.Remove(sold.EntityUniqueID);
                m_Unconfirmed?.Values.Remove(sold.EntityUniqueID);
            }
        }
        m_Island = Buildings;
        m_Standing = [.. standing];
    }

    void CheckLog()
    {
        lock (Lines)
            Assert.Null(Lines.Find(a_Line => a_Line.Contains(CurrencyData.OVERDRAWN)));
    }

    /// <summary>Checked in every frame, because a later story step would turn saving on again.</summary>
    void CheckSaving()
    {
        if (MayTurnSavingOff || !Save!.IsSavingDisabled)
            m_SavingOffUntil = PlayedSeconds + SAVING_OFF_SECONDS;
        Assert.True(PlayedSeconds <= m_SavingOffUntil, "Saving is left off.");
    }

    void CheckProgress()
    {
        ForgetSoldBuildings();
        if (!AreServersWell || Save is not { IsSavingDisabled: false })
            m_Unconfirmed = null;
        if (!IsOwnIslandShown || (PlayedSeconds < m_NextCheck && m_BalancesAtClose == null))
            return;
        m_NextCheck = PlayedSeconds + CHECK_SECONDS;
        m_UserName = ScolaServerManager.GetCurrentUser()?.userName ?? m_UserName;

        Progress balances = Progress.Balances();
        Assert.DoesNotContain(balances.Values, a_Balance => a_Balance.Value < 0);
        m_BalancesAtClose?.AssertKeptIn(balances);
        m_BalancesAtClose = null;

        Progress progress = Progress.Read();
        m_Confirmed?.AssertKeptIn(progress);
        if (m_Unconfirmed != null && PlayedSeconds < m_ConfirmTime)
            return;
        m_Unconfirmed?.AssertKeptIn(ReadStored());
        m_Confirmed = m_Unconfirmed ?? m_Confirmed;
        m_Unconfirmed = progress;
        m_ConfirmTime = PlayedSeconds + CONFIRM_SECONDS;
    }

    /// <summary>Downloads the save, as another device would.</summary>
    Progress ReadStored()
    {
        string address = $"{Servers.Http.Address}/gamecontent/{ServerManager.Session!.MyGameSaveGCID}/content";
        return Progress.Read(s_Http.GetByteArrayAsync(address).Result);
    }

    /// <summary>While the child does nothing, the game must soon have saved all that it shows.</summary>
    void AwaitSave()
    {
        Progress shown = Progress.Read();
        for (double end = PlayedSeconds + CONFIRM_SECONDS; shown.FindLoss(ReadStored()) != null; Pause(1))
        {
            // A story step that begins now keeps back what has not been saved yet.
            if (MayTurnSavingOff)
                return;
            if (PlayedSeconds > end)
                shown.AssertKeptIn(ReadStored());
        }
        m_Confirmed = shown;
    }

    /// <summary>With the servers well again, sensible play must lead to a working island or menu.</summary>
    void CalmDown()
    {
        Note("calm down");
        EndFaults();
        string problem = "";
        for (double end = PlayedSeconds + CALM_DOWN_SECONDS; PlayedSeconds < end; )
        {
            if (IsMenuFree)
                return;
            problem = "The child cannot get back to the island or the menu.";
            if (IsIslandFree)
            {
                // A dialogue or a popup may interrupt the trial, so only a lasting failure counts.
                problem = TryIsland();
                if (problem == "")
                    problem = FindStandstill();
                if (problem == "")
                {
                    AwaitSave();
                    return;
                }
            }
            else if (Happens(.1) || !ActSensibly())
            {
                TryToLeave();
            }
            Pause(.75f);
            if (Application.QuitRequested)
                CloseAndStart();
        }
        Assert.Fail(problem);
    }

    /// <summary>Returns what does not work on the free island, or an empty text.</summary>
    string TryIsland()
    {
        if (!IsSavingOwnIsland)
            return "Saving is left off.";
        if (GameManager.Instance is { IsStudyModeEnabled: true } or { HasReachedPlayTimeLimit: true })
            return "The child can go on playing against the parents' settings.";
        if (UIIconManager.Instance is not { Visible: true, IconCanvas.Enabled: true })
            return "The bubbles are left hidden.";
        if (Buildings.GetAllInstantiatedBuildings().Any(IsAbandonedSite))
            return "A construction site has no timer.";
        if (!CanPick())
            return "Nothing on the island can be tapped.";
        Vector3 before = Camera.Main!.Owner.Position;
        DragBetween(Anywhere(), Camera.Screen / 2, 0, false);
        if (!IsIslandFree || Camera.Main.Owner.Position == before)
            return "The view cannot be dragged.";
        TapNamed("Menu");
        Pause(1);
        if (UIPopup_IslandMenu.Instance is not { Active: true })
            return "The menu does not open.";
        Hit(Key.Escape);
        Pause(1);
        return IsIslandFree ? "" : "The menu does not close.";
    }

    static bool IsAbandonedSite(GameEntity_Building a_Building) =>
        a_Building.UpgradeComponent is { CurrentLevel: 0, IsUpgrading: false }
        && Buildings.GetCollaborationData(a_Building.EntityUniqueID) == null;

    static bool CanPick()
    {
        PickManager picking = PickManager.Instance!;
        Vector2[] pixels = [.. Buildings.GetAllInstantiatedBuildings().Select(PixelOn).OfType<Vector2>()];
        bool findsBuilding = pixels.Length < 2 || pixels.Any(a_Pixel => picking.Pick(new(a_Pixel, 0)) != null);
        return findsBuilding && !picking.DisableInput;
    }
}
