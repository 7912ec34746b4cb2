/*
 * Switches between four views, of which ShowView keeps one active, and guards the way into a game.
 * The start button leads to a confirmation popup, whose green button takes the energy, closes the
 * menu and starts the manager's game. A game's results come in through Open, which then shows them
 * in place of the main view. The current view is stored nowhere else: CloseView reads it from the
 * active root objects.
 */
namespace Pobbles.Game;

/// <summary>A mini-game's menu: main view, instructions, results and leaderboard. It takes the fee and starts the game.</summary>
public abstract partial class UIPopup_MiniGameMenuBase : UIPopup<UIPopup_MiniGameMenuBase>
{
    const int FEE = Constants.MINIGAME_ENERGY_COST_PER_GAME;

    /// <summary>How long the results ignore input, because the child may still be tapping at the game.</summary>
    const float RESULTS_GUARD_SECONDS = 1.5f;

    SceneObject m_MainMenu_Root,
        m_Instructions_Root,
        m_EndGameScore_Root,
        m_Leaderboard_Root,
        m_EndGameScore_WisdomRewardNode;
    Text m_EndGameScore_FinalScoreValue,
        m_EndGameScore_TotalTimeValue,
        m_EndGameScore_WisdomRewardValue;
    Image m_RewardIcon;
    CanvasGroup m_Buttons;
    Button m_StartButton,
        m_InstructionsButton,
        m_LeaderboardButton,
        m_IslandButton,
        m_CloseButton;
    UIParticleController m_Confetti;

    static MiniGameManager Game => MiniGameManager.Instance!;
    static int Energy => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_ENERGY);

    protected override void OnCreated()
    {
        base.OnCreated();
        m_StartButton.Clicked.Add(StartNewGame);
        m_InstructionsButton.Clicked.Add(ViewInstructions);
        m_LeaderboardButton.Clicked.Add(ViewLeaderboard);
        m_IslandButton.Clicked.Add(ReturnToIsland);
        m_CloseButton.Clicked.Add(CloseView);
    }

    public override void Open() => Open(null);

    /// <summary>Opens on the results of a game, or on the main view if there are none.</summary>
    public void Open(MiniGameData? a_Results)
    {
        MiniGameCallout.RemoveAll();
        m_UIGroup.Open();
        if (a_Results == null)
            ViewMainMenu();
        else
            ViewEndGameScore(a_Results);
    }

    public override void Close()
    {
        // The fade-in routine would otherwise go on working through rows that are no longer shown.
        m_LeaderboardFadeInCoroutine?.Stop();
        m_UIGroup.Close();
    }

    public void ViewMainMenu() => ShowView(m_MainMenu_Root);

    public void ViewInstructions()
    {
        ShowView(m_Instructions_Root);
        AnalyticsManager.MiniGames_Instructions($"{Game.MinigameType}");
    }

    /// <summary>A game's menu overrides this to fill in its own result lines.</summary>
    protected virtual void ViewEndGameScore(MiniGameData a_Results)
    {
        ShowView(m_EndGameScore_Root);
        bool hasReward = a_Results.m_CurrencyReward > 0;
        m_EndGameScore_FinalScoreValue.Value = $"{a_Results.m_Score}";
        m_EndGameScore_FinalScoreValue.Owner.GetOrAdd<UIPopIn>().Play(.3f);
        // Rounds up, so 61.2 seconds are shown as "62 sec." and any started second counts.
        m_EndGameScore_TotalTimeValue.Value = $"{(int)MathF.Ceiling(a_Results.m_TimeElapsed)} sec.";
        m_EndGameScore_WisdomRewardNode.SetActive(hasReward);
        m_EndGameScore_WisdomRewardValue.Value = $"{a_Results.m_CurrencyReward}";
        m_RewardIcon.Sprite = Game.RewardEra.CurrencyIcon();
        MiniGameSounds.Play("Results");
        if (hasReward)
            m_Confetti.Play();

        // Taps are blocked on the shared buttons and on the close button, which has a group of its
        // own, and allowed again after the guard time.
        AcceptTaps(false);
        Delay.Seconds(RESULTS_GUARD_SECONDS, () => AcceptTaps(true), this);
    }

    void AcceptTaps(bool a_Accepts)
    {
        // A group that does not block touches lets them pass, so its buttons do not react.
        m_Buttons.BlocksTouches = a_Accepts;
        m_CloseButton.Owner.GetOrAdd<CanvasGroup>().BlocksTouches = a_Accepts;
    }

    /// <summary>Asks the player to pay the fee.</summary>
    public void StartNewGame()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        // Having exactly the fee is enough. This check only chooses the popup, and nothing is
        // taken until the player confirms.
        if (Energy < FEE)
        {
            popup.OpenPopup(
                "Cannot Afford",
                $"It costs {FEE} energy to play, but you don't have enough energy!\n\nYou only have {Energy} energy."
            );
            popup.AddButton("Return to Island", ReturnToIsland, ButtonColor.Red);
            popup.AddButton("Okay");
            return;
        }
        popup.OpenPopup("Confirm", $"It costs {FEE} energy to play.\n\nYou have {Energy} energy.");
        popup.AddButton($"Use {FEE} energy", OnUserSelectedPayFeeAndStartMinigame, ButtonColor.Green);
        popup.AddButton("Cancel");
    }

    public void OnUserSelectedPayFeeAndStartMinigame()
    {
        // Checked again because energy may have changed while the popup was open. The check for a
        // running game keeps a second tap from taking the fee twice, since StartMinigame sets
        // IsRunning at once.
        if (Energy < FEE || Game.IsRunning)
            return;
        Log.Info($"[{Owner.Name}] Beginning minigame");
        // The fee is taken before the game starts, and nothing in this menu gives it back if the
        // player leaves early.
        CurrencyManager.LocalPlayerInstance!.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, -FEE);
        Close();
        Game.StartMinigame();
    }

    /// <summary>Leads from the instructions and the leaderboard back to the main view, and from the others to the island.</summary>
    void CloseView()
    {
        // Must be decided before any view is switched, because ShowView changes the very flags
        // that are read here.
        if (m_Instructions_Root.ActiveSelf || m_Leaderboard_Root.ActiveSelf)
            ViewMainMenu();
        else
            ReturnToIsland();
    }

    public void ReturnToIsland()
    {
        Close();
        GameManager.Instance!.LoadIntoEraScene();
    }

    void ShowView(SceneObject a_View)
    {
        // Each change of view ends a running fade-in. ViewLeaderboard therefore calls ShowView
        // first and starts its own routine afterwards.
        m_LeaderboardFadeInCoroutine?.Stop();
        foreach (SceneObject view in new[] { m_MainMenu_Root, m_Instructions_Root, m_EndGameScore_Root, m_Leaderboard_Root })
            view.SetActive(view == a_View);
    }
}
