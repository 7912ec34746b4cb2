using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// The guided steps of one dialogue, and the record of how to undo them. One step runs at a time. It turns on the input that it
/// needs; when the child has done it, its lock and pointer go, all input is off again and its callback runs. A step whose
/// target is missing or out of reach finishes the dialogue, unless it was given something else to do.
/// </summary>
public sealed partial class Guidance(Dialogue a_Dialogue)
{
    /// <summary>How long a step waits for a target that cannot be reached, in seconds of game time.</summary>
    public const float PATIENCE_SECONDS = 10;

    readonly Stack<Action> m_StepUndo = [],
        m_DialogueUndo = [];
    readonly Stack<Action> m_Subscriptions = [];
    readonly InputLock m_InputLock = new(a_Dialogue, a_Dialogue.Abort);

    static TutorialManager Tools => TutorialManager.Instance!;

    public void BlockInput() => m_InputLock.Block(InputAreas.All);

    public void SetInput(bool a_World, bool a_UI) =>
        m_InputLock.Block((a_World ? InputAreas.None : InputAreas.World) | (a_UI ? InputAreas.None : InputAreas.Screens));

    /// <summary>Registers something to undo when the dialogue finishes. The latest is undone first.</summary>
    public void AtFinish(Action a_Undo) => m_DialogueUndo.Push(a_Undo);

    /// <summary>
    /// Calls back the next time an event is raised. The subscription also ends with the dialogue or its scene:
    /// <c>Once(a_Handler => x.Event += a_Handler, a_Handler => x.Event -= a_Handler, Next)</c>.
    /// </summary>
    public void Once(Action<Action> a_Subscribe, Action<Action> a_Unsubscribe, Action a_Then)
    {
        Action? handler = null;
        handler = () =>
        {
            a_Unsubscribe(handler!);
            a_Dialogue.RunStep(a_Then);
        };
        a_Subscribe(handler);
        AtFinishOrSceneEnd(() => a_Unsubscribe(handler));
    }

    /// <summary>Like <see cref="AtFinish"/>, for subscriptions to what outlives the scene. The action may run twice.</summary>
    public void AtFinishOrSceneEnd(Action a_Unsubscribe) => m_Subscriptions.Push(a_Unsubscribe);

    /// <summary>Calls back after seconds of game time, unless the dialogue has finished by then.</summary>
    public void After(float a_Seconds, Action a_Then) => Delay.Seconds(a_Seconds, () => a_Dialogue.RunStep(a_Then));

    /// <summary>Calls back once the condition holds, or when the given seconds of game time have passed.</summary>
    public void When(Func<bool> a_Condition, Action a_Then, float a_Timeout = float.PositiveInfinity)
    {
        double end = Clock.Now + a_Timeout;
        a_Dialogue.StartRoutine(Waiting());

        IEnumerator Waiting()
        {
            yield return Wait.Until(() => a_Condition() || Clock.Now >= end);
            a_Dialogue.RunStep(a_Then);
        }
    }

    /// <summary>Shows a message with one button, and calls back when it has closed in either way.</summary>
    public void Announce(string a_Title, string a_Text, string a_Button, Action a_Then)
    {
        EndStep();
        SetInput(a_World: false, a_UI: true);
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.Show1ButtonPopup(a_Title, a_Text, a_Button);
        // Watching the popup also covers an urgent notice replacing the message, which would drop its callbacks.
        When(() => !popup.Active, () => CompleteStep(a_Then));
    }

    /// <summary>Raises the local player's balance to the amount, so that a guided step cannot fail for lack of it.</summary>
    public static void TopUp(string a_Currency, int a_Amount)
    {
        CurrencyManager currencies = CurrencyManager.LocalPlayerInstance!;
        if (currencies.GetCurrency(a_Currency) >= a_Amount)
            return;
        Log.Info($"Raising the balance of [{a_Currency}] to [{a_Amount}] for a guided step.");
        currencies.SetCurrency(a_Currency, a_Amount, true);
    }

    /// <summary>Provides what clearing the obstacle costs. Does nothing if there is none.</summary>
    public static void TopUpForClearing(GameEntity_Obstacle? a_Obstacle)
    {
        if (a_Obstacle == null)
            return;
        TopUp(Constants.CURRENCY_TYPE_ENERGY, a_Obstacle.DBData.m_EnergyCost);
        TopUp(SceneEraHelper.CurrentEra.Currency(), a_Obstacle.DBData.m_GoldCost);
    }

    /// <summary>Cancels the running step without calling back.</summary>
    public void EndStep() => Undo(m_StepUndo);

    /// <summary>Undoes everything and gives the input back.</summary>
    public void Release()
    {
        EndStep();
        Unsubscribe();
        Undo(m_DialogueUndo);
        m_InputLock.Release();
    }

    public void Unsubscribe() => Undo(m_Subscriptions);

    void CompleteStep(Action? a_Then) =>
        a_Dialogue.RunStep(() =>
        {
            EndStep();
            BlockInput();
            a_Then?.Invoke();
        });

    void GiveUp(string a_Target, Action? a_Otherwise)
    {
        Log.Warning($"[{a_Dialogue.Owner.Name}] Leaving out a guided step, because [{a_Target}] cannot be reached.");
        CompleteStep(a_Otherwise ?? a_Dialogue.FinishDialogue);
    }

    /// <summary>Runs a routine until the step ends.</summary>
    void RunDuringStep(IEnumerator a_Steps) => m_StepUndo.Push(a_Dialogue.StartRoutine(a_Steps).Stop);

    static void Undo(Stack<Action> a_Actions)
    {
        while (a_Actions.TryPop(out Action? undo))
            Guard.Run(undo);
    }
}
