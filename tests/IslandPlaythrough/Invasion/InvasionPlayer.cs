using System.Numerics;

namespace Pobbles.IslandPlaythrough;

/// <summary>The steps that the invasion tests share.</summary>
public abstract class InvasionPlayer : StoryPlayer
{
    protected const string SCHEDULE = "/multiplayer/show";
    protected const string RESULTS = "/multiplayer/results";

    protected static InvasionManager Invasions => InvasionManager.Instance!;
    protected static InvasionGameplayManager Battle => InvasionGameplayManager.Instance!;
    protected static ServerSaveDataManager Save => ServerSaveDataManager.LocalPlayerInstance!;
    protected static bool IsInvasionAnnounced => UIPopup_InvasionInfo.Instance is { Active: true };

    protected static bool IsFighting =>
        InvasionManager.IsDoingInvasion && InvasionGameplayManager.Instance?.AttackPhase == InvasionGameplayManager.Phase.Attack;

    /// <summary>The reports that have been sent, as they are logged.</summary>
    protected string[] Reports => [.. Lines.Where(a_Line => a_Line.Contains("Sending request") && a_Line.Contains(RESULTS))];

    /// <summary>A schedule entry whose hours count from now. Each star pays ten of the era's currency.</summary>
    protected static string Invasion(
        string a_Code,
        int a_FirstHour,
        int a_LastHour,
        int a_Difficulty = 0,
        bool a_Skippable = true
    )
    {
        IEnumerable<string> tiers = Enumerable.Range(1, 3).Select(Tier);
        return $$"""
            {"_id":"1","code":"{{a_Code}}","skippable":"{{a_Skippable}}","difficulty":{{a_Difficulty}},
             "monsterType":["Quad1_basic"],"rewards":[{{string.Join(',', tiers)}}],
             "startDate":"{{ServerClock.UtcNow.AddHours(a_FirstHour):O}}","endDate":"{{ServerClock.UtcNow.AddHours(
                a_LastHour
            ):O}}"}
            """;

        static string Tier(int a_Star) =>
            $$"""{"_id":"","points":0,"star":{{a_Star}},"items":[{"code":"currentAgeCurrency","_id":"","amount":{{a_Star * 10}},"name":""}]}""";
    }

    protected void SetSchedule(params string[] a_Invasions) =>
        Servers.Http.Faults.Set(SCHEDULE, new() { Reply = $"[{string.Join(',', a_Invasions)}]" });

    /// <summary>Taps through the battle's opening line, and waits for the first blow.</summary>
    protected void EnterBattle()
    {
        WaitFor(() => InvasionManager.IsDoingInvasion);
        PlayUntil(() => IsFighting);
    }

    /// <summary>Watches the rest of the battle and closes its results.</summary>
    protected InvasionResults FinishBattle()
    {
        WaitFor(() => Battle.Results != null, 200);
        InvasionResults results = Battle.Results!;
        InvasionManager battlefield = Invasions;
        Press("CloseButton");
        WaitFor(() => !battlefield.IsAlive());
        return results;
    }

    /// <summary>Closes the popups that announce unlocked towers, levels and so on, until the island stays free.</summary>
    protected void ClosePopups()
    {
        do
        {
            Until(() => IsOnIsland || FindButton("PanelClose") != null);
            if (FindButton("PanelClose") is { } close)
                Press(close);
            FrameLoop.Run(1.5f);
        } while (!IsOnIsland);
    }

    protected void OpenTowerPopupAt(GameEntity a_Entity)
    {
        Vector3 point = a_Entity.Owner.Position + Vector3.UnitY;
        // A passing creature takes the tap, even one that arrives while the finger is down. In case it stays, each try looks from
        // another side.
        for (int tries = 0; tries < 3 && !UIPopup_InvasionTowerInfo.Instance!.Active; tries++)
        {
            ClosePopups();
            SceneInputManager.Instance!.CameraController!.SetCurrentState(new(a_Entity.Owner.Position, tries * 90, 40, 60));
            FrameLoop.Run(.5f);
            WaitFor(() => PickManager.Instance!.Pick(new(PixelOf(point), 0))?.Owner == a_Entity.Owner);
            TapWorld(point);
            FrameLoop.Run(1);
        }
        WaitFor(() => UIPopup_InvasionTowerInfo.Instance!.Active, 2);
    }

    /// <summary>Asks the default friend for a tower, up to the choice of the tower.</summary>
    protected void AskForTower()
    {
        OpenTowerPopupAt(Invasions.FriendTowerLocations[2]);
        PressHinted(UIInvasionFriendSection.HintIDOf(2));
        Press("Ask");
    }

    protected void BorrowTower(string a_TowerID)
    {
        AskForTower();
        PressHinted(UIPopup_InvasionTowerInfo.LendHintIDOf(a_TowerID));
        ClosePopups();
    }

    protected static void AssertIsHomeWithSavingOn()
    {
        Assert.False(InvasionManager.IsDoingInvasion);
        Assert.True(ServerSaveDataManager.IsInLocalPlayerInstance);
        Assert.False(Save.IsSavingDisabled);
    }

    protected void PressHinted(string a_HintID)
    {
        FrameLoop.Run(1);
        Press(HintTargetManager.Instance!.GetHintTarget(a_HintID)!.Get<Control>()!);
    }
}
