/*
 * Shows the selected creature's level and experience and acts on the main button. Refresh is the
 * common redraw after feeding, touching or selecting: it hands the state to ShowExperience,
 * ShowMeters and UpdateGift and then sets the portrait's animation. OnEvent_Click closes the popup
 * and either starts the upgrade or calls Train, which waits for the lesson's end and reopens the
 * popup if a gift is due.
 */
using System.Numerics;

namespace Pobbles.Game;

// The selected creature's level and experience, and the button that trains it or levels it up.
public sealed partial class UIPopup_FlimboInfo
{
    const string DEFAULT_PERSONALITY = "\"Oh Great One! Can you help me with this?\"";

    Text m_FlimboNameText,
        m_FlimboLevel,
        m_FlavourText;
    Gauge m_ExpGaugeSlider;
    Button m_InteractButton;
    Price m_LevelUpCostNode;

    static bool CanLevelUp(FlimboUpgradable a_State) => a_State.HasExpRequiredToLevel() && a_State.HasCurrencyRequiredToLevel();

    /// <summary>Shows the selected creature's state and hands out its gift if one is due. Does nothing while closed.</summary>
    /// <param name="a_Animation">For the portrait. ReturnToDefault lets the creature's state choose.</param>
    public void Refresh(EAnimTrigger a_Animation)
    {
        if (Activator is not { } flimbo)
            return;
        FlimboUpgradable state = flimbo.FlimboUpgradable;
        ShowPortrait(flimbo.CurrentModel);
        m_FlimboNameText.Value = state.FlimboName;
        m_FlimboLevel.Value = $"Lv {state.CurrentLevel}";
        m_FlavourText.Value = CanLevelUp(state) ? "Oh Great One! You've taught me so much!" : PersonalityOf(state);
        ShowExperience(state);
        ShowMeters(state);
        UpdateGift(state);
        // Takes away a showing wish bubble and puts off the next, whose own animation would
        // otherwise soon replace the one chosen below.
        hideEmotes();
        UIEntityAnimator?.PlayAnimationTrigger(
            a_Animation == EAnimTrigger.ReturnToDefault ? DefaultAnimation(state) : a_Animation
        );
    }

    /// <summary>The action button: levels the creature up if it can, and trains it otherwise.</summary>
    public void OnEvent_Click()
    {
        // The creature is kept in a local because it is still needed after Close, when Activator
        // may no longer give it.
        if (Activator is not { } flimbo)
            return;
        Close();
        if (CanLevelUp(flimbo.FlimboUpgradable))
            flimbo.FlimboUpgradable.StartUpgrade();
        else
            Train(flimbo);
    }

    void Train(GameEntity_Flimbo a_Flimbo)
    {
        ScolaContentManager content = ScolaContentManager.Instance!;
        // Subscribed before the training starts, so its end cannot be missed. OnFinished removes
        // itself first; otherwise each lesson would leave one more handler behind.
        content.OnContentFinishedE += OnFinished;
        BringIntoView(a_Flimbo);
        a_Flimbo.OnEvent_TrainFlimbo();

        void OnFinished(QuizRewards? a_Rewards, QuizResults? a_Results)
        {
            content.OnContentFinishedE -= OnFinished;
            if (a_Flimbo.IsAlive() && IsGiftDue(a_Flimbo.FlimboUpgradable))
                Open(a_Flimbo);
        }
    }

    /// <summary>A creature that was chosen from the portraits may be anywhere on the island.</summary>
    static void BringIntoView(GameEntity_Flimbo a_Flimbo)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // View coordinates run from 0 to 1 across the screen. A creature at X .5 and Y .8 is
        // visible but counts as out of view, because Y must stay below .7; a Z of 0 or less is not
        // in front of the camera.
        Vector3 place = camera.MainCamera.WorldToView(a_Flimbo.Owner.Position);
        // The blackboard, too, has to stay below the counters.
        bool isInView = place is { X: > .1f and < .9f, Y: > .1f and < .7f, Z: > 0 };
        if (isInView && !PickManager.Instance!.IsCovered(a_Flimbo))
            return;
        CameraControllerStateObject view = camera.ClampToRest(camera.GetCurrentState());
        view.OverridePosition(a_Flimbo.Owner.Position);
        camera.StartCinematicPanEvent(a_Flimbo.Owner, false, camera.FindClearView(a_Flimbo, view));
    }

    /// <summary>
    /// A missing Info, a null text and an empty text all lead to the default line.
    /// </summary>
    static string PersonalityOf(FlimboUpgradable a_State) =>
        a_State.Info?.m_PersonalityDescription is { Length: > 0 } line ? line : DEFAULT_PERSONALITY;

    static EAnimTrigger DefaultAnimation(FlimboUpgradable a_State)
    {
        if (CanLevelUp(a_State))
            return EAnimTrigger.StartDancing;
        // The draw is made only for a creature with no upgrades left, which cheers about half the
        // time; the others wave.
        return !a_State.HasUpgradesAvailable() && Chance.Share() < .5f ? EAnimTrigger.Cheer : EAnimTrigger.Wave;
    }

    void ShowExperience(FlimboUpgradable a_State)
    {
        bool isReady = a_State.HasExpRequiredToLevel(out int progress, out int span);
        bool isAtTop = !a_State.HasUpgradesAvailable();
        bool canLevelUp = CanLevelUp(a_State);
        // The cast keeps the fraction: 30 of 120 gives .25. A span of 0 shows a full bar instead
        // of being divided by.
        m_ExpGaugeSlider.Value = span > 0 ? progress / (float)span : 1;
        m_ExpGaugeSlider.Text = isAtTop ? "Maximum level!" : $"{progress} / {span}";

        // The order matters, as isReady is also true when canLevelUp is: tested earlier, it would
        // ask for vials that the player already has.
        m_InteractButton.Text =
            isAtTop ? "Quiz this Pobble"
            : canLevelUp ? "Level Up!"
            : isReady ? "Earn Wisdom Vials!"
            : "Train!";
        m_InteractButton.Colour = canLevelUp ? "Green" : "Blue";
        m_InteractButton.Icon = canLevelUp ? "Icons/levelup" : "Icons/train";
        // The cost appears as soon as the experience suffices, even when the wisdom does not, so
        // the player sees what is lacking.
        m_LevelUpCostNode.Owner.SetActive(isReady);
        int wisdom = CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);
        m_LevelUpCostNode.Show(a_State.GetNextUpgrade()?.m_WisdomCost ?? 0, wisdom);
    }
}
