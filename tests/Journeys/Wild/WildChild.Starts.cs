/*
 * Brings the game to a starting point, at the beginning of an episode through GoTo and between
 * bursts through MoveOn. An island comes from a copied save or is grown step by step, and Enter
 * then sets out from it. Replacing the data folder needs the servers to be down: they are disposed
 * before and started after it. Await fails the episode if its condition stays false, while Follow
 * gives up quietly, since any screen will do for wild play.
 */
using System.Globalization;

namespace Pobbles.Journeys;

/// <summary>
/// GoTo parses these names as an Era, so the four ages must be spelt as they are there. Otherwise a
/// random era would be chosen.
/// </summary>
public enum StartingPoint
{
    FirstStart,
    Tutorial,
    StoneAge,
    BronzeAge,
    DynastyAge,
    RenaissanceAge,
    Dialogue,
    Quiz,
    MiniGame,
    Battle,
    Visit,
    ParentsArea,
    Voyage,
}

// The starting points. Only these steps reach into the game, to skip days of saving up.
sealed partial class WildChild
{
    const string NAME = "Zoe12";
    /// <summary>
    /// KeepSave writes this file next to the saved data, and TryOpenSave sets the clock from it.
    /// </summary>
    const string TIME_FILE = "SimulatedTime.txt";

    static readonly Dictionary<Era, string> s_MiniGames = new()
    {
        [Era.StoneAge] = "Whack",
        [Era.BronzeAge] = "Runner",
        [Era.DynastyAge] = "Gallery",
        [Era.RenaissanceAge] = "Statues",
    };

    /// <summary>
    /// Each row is a path of buttons that Follow taps from left to right.
    /// </summary>
    static readonly string[][] s_WaysToScreens =
    [
        ["Build"],
        ["Quests"],
        ["Tomes"],
        ["Menu", "Activities"],
        ["Menu", "Awards"],
        ["Menu", "Eras"],
        ["Menu", "Inbox"],
        ["Menu", "Account"],
        ["Menu", "Parents"],
    ];

    bool m_PlaysTutorial;
    /// <summary>
    /// MoveOn signs in with this name again after a logout, so it must change along with the
    /// account in use.
    /// </summary>
    string m_UserName = NAME;

    /// <summary>A folder of the simulated child's saves. Most episodes on an island start from one of them.</summary>
    public string? Saves { get; init; }

    void GoTo(StartingPoint a_Start)
    {
        Chance.Seed(m_Seed);
        // Set before the game starts, because PlaysTutorial passes it on.
        m_PlaysTutorial = a_Start is StartingPoint.FirstStart or StartingPoint.Tutorial;
        if (a_Start == StartingPoint.FirstStart)
        {
            Start();
            return;
        }
        if (a_Start == StartingPoint.ParentsArea)
        {
            Start();
            Await(() => IsAtMainMenu);
            new LearningFamily(Servers.Http.Address).Learn();
            m_UserName = LearningFamily.PARENT;
            SignIn(m_UserName);
            return;
        }
        if (a_Start == StartingPoint.Tutorial)
        {
            SignInNewChild();
            // Up to 149 sensible steps, a second apart, let the wild play begin at different
            // depths of the tutorial.
            for (int steps = m_Random.Next(150); steps > 0; steps--)
            {
                ActSensibly();
                Pause(1);
            }
            return;
        }

        // BronzeAge parses to the era of that name. Quiz is no era, so one is drawn.
        Era era = Enum.TryParse($"{a_Start}", out Era named) ? named : OneOf(EraCurrency.Eras);
        if (!TryOpenSave(era))
            GrowIsland(era);
        Pause(1);
        // A dialogue that is already open serves as the starting point, so it is not cleared away.
        if (IsInDialogue)
            return;
        CalmDown();
        Enter(a_Start);
    }

    /// <summary>Sets what parents can set in the control panel, and starts again, because it applies from the next login on.</summary>
    void LimitPlay()
    {
        // The limits belong to a child's account, so nothing happens for a parent or before a
        // login.
        if (ScolaServerManager.GetCurrentUser() is not { userType: ScolaUserType.child } child)
            return;
        (string setting, string value) = OneOf(
            (Constants.JSON_KEY_SETTINGS_TIME_LIMIT, "5"),
            (Constants.JSON_KEY_SETTINGS_GAME_PLAY, "false")
        );
        Note($"the parents set {setting} to {value}");
        ScolaServerManager.ChangeAUserSetting(child.id, setting, value, null);
        // Gives the servers' reply time to arrive before the game closes.
        Pause(1);
        CloseAndStart();
    }

    /// <summary>After a calm phase: signs in again if the child has logged out, and sometimes starts something new.</summary>
    void MoveOn()
    {
        // Either branch is skipped one time in five, and the next burst then begins on the screen
        // as it is.
        if (UIPopup_MainMenu.Instance is { Active: true } && Happens(.8))
        {
            Note($"sign in as {m_UserName}");
            SignIn(m_UserName);
        }
        else if (IsIslandFree && Happens(.8))
        {
            Enter(OneOf(Enum.GetValues<StartingPoint>()));
        }
    }

    void SignInNewChild()
    {
        // The account must exist on the servers before the game signs in with it.
        Register(NAME);
        Start();
        Await(() => IsAtMainMenu);
        SignIn(NAME);
        Await(() => IsOwnIslandShown);
    }

    bool TryOpenSave(Era a_Era)
    {
        // The order in which folders are listed is not guaranteed. Sorting makes a seed draw the
        // same save each time.
        string[] saves = Saves == null ? [] : [.. Directory.GetDirectories(Saves, $"{a_Era}*").Order()];
        // Even with saves at hand, a quarter of the episodes grow a new island.
        if (saves.Length == 0 || Happens(.25))
            return false;
        string save = OneOf(saves);
        Note($"open {save}");
        Servers.Dispose();
        // Deleted first, because CopyFolder would leave files standing that the save does not
        // contain.
        Directory.Delete(Folders.UserData, true);
        CopyFolder(save, Folders.UserData);
        // Set before the servers and the game start, so that the timers in the save go on from the
        // moment it was made. The text names no time zone and is read as local time, just as
        // KeepSave writes it.
        m_Now = DateTime.Parse(File.ReadAllText(Path.Combine(save, TIME_FILE)), CultureInfo.InvariantCulture).ToUniversalTime();
        StartServers();
        Start();
        Await(() => IsOwnIslandShown);
        FillPurse();
        return true;
    }

    /// <summary>Closes the game and copies its data folder in the form that the simulated child can go on from.</summary>
    public void KeepSave(string a_Folder)
    {
        // The game and the servers end before the copy, so that they do not write to the files
        // meanwhile. The servers start again afterwards.
        Close();
        Servers.Dispose();
        CopyFolder(Folders.UserData, a_Folder);
        File.WriteAllText(Path.Combine(a_Folder, TIME_FILE), m_Now.ToLocalTime().ToString("s", CultureInfo.InvariantCulture));
        StartServers();
    }

    static void CopyFolder(string a_From, string a_To)
    {
        // Goes by files, so empty folders are not copied. Files that exist in the target are
        // overwritten.
        foreach (string file in Directory.EnumerateFiles(a_From, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(a_To, Path.GetRelativePath(a_From, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target, true);
        }
    }

    void GrowIsland(Era a_Era)
    {
        SignInNewChild();
        Pause(1);
        Roster.SpawnStartingFlimbos(2);
        CalmDown();
        if (a_Era != Era.StoneAge)
        {
            PlayerProgressManager.LocalPlayerInstance!.UnlockAge(Era.BronzeAge);
            PlayerProgressManager.LocalPlayerInstance.UnlockAge(a_Era);
            GameManager.Instance!.LoadIntoEraScene(a_Era);
            // Waits for the dialogue too, because CalmDown could otherwise finish before it opens.
            Await(() => SceneEraHelper.CurrentEra == a_Era && IsInDialogue);
            CalmDown();
        }
        foreach (string house in BuildingsDatabase.Instance!.GetBuildingTypeList(a_Era, BuildingCategory.Standard)!.Take(3))
        {
            if (!Buildings.isBuildingTypeQuotaFull(house))
                Battlefield.Build(house, Battlefield.Middle);
        }
        // Takes the first 0, 1 or 2 creatures of the list.
        foreach (string creature in Battlefield.Creatures[..m_Random.Next(3)])
            Battlefield.BuildTower(creature, Battlefield.Middle);
        FillPurse();
        UnlockClearing();
        // A tome takes two calls, one to find it and one to decipher it. Five calls therefore get
        // at best through two tomes and find a third.
        for (int tomes = m_Random.Next(6); tomes > 0; tomes--)
        {
            AdvanceNextTome();
            Pause(1);
            CalmDown();
        }
        CalmDown();
    }

    /// <summary>A poor child tries what it cannot afford, and a rich one gets further.</summary>
    void FillPurse()
    {
        // The coins are those of the era on show, so this must run after its scene has loaded.
        // Each currency gets its own draw, so a child can be rich in one and have none of another.
        string coins = SceneEraHelper.CurrentEra.Currency();
        foreach (string currency in new[] { coins, Constants.CURRENCY_TYPE_WISDOM, Constants.CURRENCY_TYPE_ENERGY })
            CurrencyManager.LocalPlayerInstance!.SetCurrency(currency, OneOf(0, 100, 1000, 20000), true);
    }

    /// <summary>Finds or deciphers the era's next tome. Most of the story's dialogues follow from that.</summary>
    static void AdvanceNextTome()
    {
        if (!IsIslandFree)
            return;
        TomesManager tomes = TomesManager.Instance!;
        string? next = TomesDatabase
            .Instance!.AllTomes[SceneEraHelper.CurrentEra]
            .Find(a_Tome => !tomes.IsTomeDeciphered(a_Tome));
        // Nothing is left to advance if all tomes are deciphered, and one that is being deciphered
        // is left to finish.
        if (next == null || tomes.IsDecipherInProgress(next))
            return;
        if (tomes.IsTomeFound(next))
            tomes.OnEvent_TomeDeciphered(next);
        else
            tomes.AddNewTome(next);
    }

    /// <summary>Sets out from the free island. Whatever comes in between is as good a place to run wild.</summary>
    void Enter(StartingPoint a_Place)
    {
        Note($"set out for {a_Place}");
        // If a condition after "when" fails, no other case takes over, and the child stays where
        // it is.
        switch (a_Place)
        {
            case StartingPoint.Dialogue:
                AdvanceNextTome();
                break;
            // The ages do not change the era here: the child looks at a bubble on the present
            // island.
            case StartingPoint.StoneAge or StartingPoint.BronzeAge or StartingPoint.DynastyAge or StartingPoint.RenaissanceAge:
                VisitBubble();
                break;
            case StartingPoint.Quiz when Roster.ActiveFlimbos.Count > 0 && IsIslandFree:
                OneOf(Roster.ActiveFlimbos).OnEvent_Click(null);
                Follow("Train!");
                break;
            case StartingPoint.MiniGame when IsIslandFree:
                Follow("Menu", "MiniGames", s_MiniGames[OneOf(PlayerProgressManager.LocalPlayerInstance!.GetUnlockedAges())]);
                Follow("Play", "StartButton", "Use 5 energy");
                break;
            case StartingPoint.Battle when IsIslandFree:
                InvasionManager.Instance!.LoadInvasion(InvasionType.Cheat);
                break;
            case StartingPoint.Voyage when IsIslandFree && Roster.ActiveFlimbos.Count > 0:
                MakeVoyage();
                break;
            case StartingPoint.Visit:
                Follow("Friends", "My friends", "VisitFriendButton");
                break;
            case StartingPoint.FirstStart or StartingPoint.Tutorial or StartingPoint.ParentsArea:
                // These begin without an island, so here they stand for the screens that random taps seldom reach.
                Follow(OneOf(s_WaysToScreens));
                break;
        }
    }

    /// <summary>Sends a creature away, brings it back at once, and taps it to see what it has found.</summary>
    void MakeVoyage()
    {
        ExplorationManager voyages = ExplorationManager.Instance!;
        // Recorded before the check below, which asks whether voyages are unlocked.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(voyages.SceneExplorationRequiredEventID, true);
        Era era = SceneEraHelper.CurrentEra;
        if (!voyages.IsExplorationUnlocked())
            return;
        // A voyage that is already under way is used instead of beginning a second one.
        if (!voyages.IsExploreEventInProgress(era))
            voyages.BeginExploreEvent(OneOf(Roster.ActiveFlimbos));
        Pause(30);
        voyages.FinishExploreNow();
        // Waits up to 60 s for the explorer. The island may be taken by something else by then, so
        // it is checked again before the tap.
        for (int waits = 0; waits < 60 && !voyages.IsExplorerWaiting; waits++)
            Pause(1);
        if (IsIslandFree && voyages.GetExploringFlimboUniqueID(era, out string explorer))
            Roster.GetFlimbo(explorer)?.OnEvent_Click(null);
        Pause(2);
    }

    /// <summary>Random drags seldom find the guides and the finished buildings, whose bubbles lead the story on.</summary>
    void VisitBubble()
    {
        GameEntity[] calling = [.. Scenes.FindAll<GameEntity>().Where(a_Entity => a_Entity.AlertBubble is UIIconBubble)];
        if (!IsIslandFree || calling.Length == 0)
            return;
        // The type is drawn before the entity, so a numerous type does not crowd out the others.
        IGrouping<Type, GameEntity>[] kinds = [.. calling.GroupBy(a_Entity => a_Entity.GetType())];
        GameEntity entity = OneOf(OneOf(kinds).ToArray());
        Note($"look at {entity.Owner.Name}");
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(entity.Owner.Position, 0, 45, 70));
        Pause(.5f);
        // The bubble may have gone during the pause, in which case there is nothing to tap.
        TapOneOf(entity.AlertBubble?.Owner.AllBelow<Control>() ?? []);
    }

    void Follow(params string[] a_Buttons)
    {
        foreach (string button in a_Buttons)
        {
            // Tries 11 times with 10 pauses between, about 5 s in all. If the button does not turn
            // up, the rest of the path is dropped, because it leads on from there.
            for (int tries = 0; !TapNamed(button); tries++)
            {
                if (tries == 10)
                    return;
                Pause(.5f);
            }
            Pause(.5f);
        }
    }

    void Await(Func<bool> a_Condition)
    {
        // The condition is tested before each frame, so one that already holds costs no time. The
        // limit is 60 played seconds, passed in the longest frames to get there in few steps.
        for (double end = PlayedSeconds + 60; !a_Condition(); Step(Clock.LONGEST_FRAME))
            Assert.True(PlayedSeconds < end, "The starting point cannot be reached.");
    }
}
