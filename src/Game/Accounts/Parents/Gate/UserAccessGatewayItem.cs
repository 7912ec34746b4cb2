using System.Collections;

namespace Pobbles.Game;

/// <summary>A challenge of the grown-up gate.</summary>
public abstract class UserAccessGatewayItem : Component
{
    public enum State : byte
    {
        NotInitialised,
        DetectingInput,
        Complete,
    }

    /// <summary>The pause between the end of a challenge and its report, in real seconds.</summary>
    const float GATEWAY_FADEOUT_DURATION_UPON_COMPLETION = 3;

    Action<bool>? m_OnUserAccessResultCallback;

    public State CurrentState { get; private set; }

    CanvasGroup InputGroup => Owner.GetOrAdd<CanvasGroup>();

    public bool Activate(Action<bool>? a_OnResult)
    {
        if (a_OnResult == null || CurrentState != State.NotInitialised || !OnActivate())
            return false;
        m_OnUserAccessResultCallback = a_OnResult;
        CurrentState = State.DetectingInput;
        InputGroup.Interactable = true;
        return true;
    }

    public void ResetState()
    {
        StopRoutines();
        m_OnUserAccessResultCallback = null;
        CurrentState = State.NotInitialised;
        OnResetState();
    }

    protected void BeginCloseSequence(bool a_Passed)
    {
        if (CurrentState == State.Complete)
            return;
        CurrentState = State.Complete;
        InputGroup.Interactable = false;
        StartRoutine(Report(a_Passed));
    }

    IEnumerator Report(bool a_Passed)
    {
        Log.Info($"Grown-up gate passed: {a_Passed}");
        yield return Wait.RealSeconds(GATEWAY_FADEOUT_DURATION_UPON_COMPLETION);
        Action<bool>? callback = m_OnUserAccessResultCallback;
        m_OnUserAccessResultCallback = null;
        callback?.Invoke(a_Passed);
    }

    /// <summary>Returns false if the challenge cannot be played.</summary>
    protected abstract bool OnActivate();

    protected abstract void OnResetState();
}

/// <summary>A kind of challenge that has no gesture, and so never activates.</summary>
public sealed class UserAccessGatewayItem_DirectionalSwipe : UserAccessGatewayItem
{
    protected override bool OnActivate() => false;

    protected override void OnResetState() { }
}
