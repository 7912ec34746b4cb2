/*
 * Places hold points at random anchors and passes the challenge when all of them are complete.
 * Each point fills its own slider while it is held and calls OnPointHoldItemResult both when it
 * completes and when it is released too early. The challenge is not told which of the two happened
 * and judges by the states of all points, so a point must change its state before it calls.
 */
using PointState = Pobbles.Game.UserAccessGateway_PointHoldItem.State;

namespace Pobbles.Game;

/// <summary>
/// The challenge of holding some points for a few seconds each. With either failure flag, all must be held at the same time.
/// </summary>
public sealed class UserAccessGatewayItem_HoldPoints : UserAccessGatewayItem
{
    [Authored]
    Constraint_Int m_PointCountConstraint;

    [Authored]
    float m_PointHoldDuration = 3;

    /// <summary>
    /// If both are set, failing the access wins. If neither is set, the points are independent and
    /// can be held one after the other.
    /// </summary>
    [Authored]
    bool m_PointHoldFailureCausesAccessFailure,
        m_PointHoldFailureCausesReset;

    SceneObject[] m_PointPositionsList;
    readonly List<UserAccessGateway_PointHoldItem> m_ActivePointHoldItemsList = [];

    protected override bool OnActivate()
    {
        List<SceneObject> anchors = [.. m_PointPositionsList];
        // Each anchor is used once, so the number is capped: 5 points drawn for 3 anchors make 3.
        int count = Math.Min(m_PointCountConstraint.RandomValueInclusive, anchors.Count);
        for (int i = 0; i < count; i++)
        {
            SceneObject anchor = Chance.Of(anchors);
            anchors.Remove(anchor);
            UserAccessGateway_PointHoldItem point = Templates.Make<UserAccessGateway_PointHoldItem>(anchor);
            point.Initialise(m_PointHoldDuration, OnPointHoldItemResult);
            m_ActivePointHoldItemsList.Add(point);
        }
        // Without a point there is nothing to hold, and false makes Activate refuse the challenge.
        return m_ActivePointHoldItemsList.Count > 0;
    }

    protected override void OnResetState()
    {
        m_ActivePointHoldItemsList.ForEach(a_Point => a_Point.Owner.DestroyNow());
        m_ActivePointHoldItemsList.Clear();
    }

    void OnPointHoldItemResult()
    {
        if (m_ActivePointHoldItemsList.TrueForAll(a_Point => a_Point.CurrentState == PointState.Complete))
        {
            BeginCloseSequence(true);
            return;
        }
        // A waiting point means that not all are held. With two points, if the first completes
        // while the second is still being held, this returns and waits; if the second is untouched
        // or was released, the flags below decide.
        if (!m_ActivePointHoldItemsList.Exists(a_Point => a_Point.CurrentState == PointState.WaitingForInput))
            return;
        if (m_PointHoldFailureCausesAccessFailure)
            BeginCloseSequence(false);
        else if (m_PointHoldFailureCausesReset)
            m_ActivePointHoldItemsList.ForEach(a_Point => a_Point.ResetState());
    }
}

/// <summary>One point of the hold challenge.</summary>
public sealed class UserAccessGateway_PointHoldItem : Component
{
    public enum State : byte
    {
        NotInitialised,
        WaitingForInput,
        DetectingHold,
        Complete,
    }

    Button m_Pad;
    Gauge m_Slider;
    SceneObject m_FillNode,
        m_CompletedNode;
    float m_HoldDurationRequired;
    Action? m_OnUserAccessResultCallback;

    public State CurrentState { get; private set; }

    protected override void OnCreated()
    {
        m_Pad.Pressed.Add(_ => StartHold());
        m_Pad.Released.Add(_ => EndHold());
        // Sliding off the pad ends the hold just as letting go does.
        m_Pad.Left += _ => EndHold();
    }

    /// <param name="a_OnResult">Called when a hold is completed or given up.</param>
    public void Initialise(float a_HoldSeconds, Action a_OnResult)
    {
        m_HoldDurationRequired = a_HoldSeconds;
        m_OnUserAccessResultCallback = a_OnResult;
        ResetState();
    }

    public void ResetState()
    {
        m_Slider.Value = 0;
        Enter(State.WaitingForInput);
    }

    void StartHold()
    {
        if (CurrentState == State.WaitingForInput)
            Enter(State.DetectingHold);
    }

    void EndHold()
    {
        if (CurrentState != State.DetectingHold)
            return;
        // Reset before the call, since the challenge recognises a broken hold by the waiting
        // state.
        ResetState();
        m_OnUserAccessResultCallback.Raise();
    }

    protected override void OnFrame()
    {
        if (CurrentState != State.DetectingHold)
            return;
        // The slider is itself the timer, from 0 to 1. With 3 seconds required, a frame of 0.03
        // seconds adds 0.01, so about 100 such frames fill it. Unscaled time keeps this
        // independent of the game's speed.
        m_Slider.Value = Math.Min(1, m_Slider.Value + Clock.UnscaledDelta / m_HoldDurationRequired);
        if (m_Slider.Value < 1)
            return;
        Enter(State.Complete);
        m_OnUserAccessResultCallback.Raise();
    }

    void Enter(State a_State)
    {
        CurrentState = a_State;
        m_FillNode.SetActive(a_State != State.Complete);
        m_CompletedNode.SetActive(a_State == State.Complete);
    }
}
