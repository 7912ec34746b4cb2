using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The machine on the stage of <see cref="UIPopup_HappinessMachine"/>: a row of boxes, their lamps and a lever.</summary>
public sealed class GameEntity_HappinessMachine : Component
{
    public const int NO_SLOT = -1;
    const string HAPPY_BOX = "HappyBox",
        PREMIUM_BOX = "PremiumBox";
    const float LEVER_SECONDS = .35f,
        LEVER_DEGREES = -75,
        THROW_SECONDS = 1,
        GRAVITY = 18;

    /// <summary>The bought box's initial velocity, in units per second.</summary>
    static readonly Vector3 s_ThrowVelocity = new(0, 6.5f, -9);

    Model[] m_Boxes,
        m_Lamps;
    SceneObject m_Lever;

    public int selectedIdx { get; private set; } = NO_SLOT;

    public bool premiumPackSelected() => selectedIdx != NO_SLOT && m_Boxes[selectedIdx].Name == PREMIUM_BOX;

    public bool normalPackSelected() => selectedIdx != NO_SLOT && m_Boxes[selectedIdx].Name == HAPPY_BOX;

    public void FillSlots()
    {
        foreach (Model box in m_Boxes)
            box.Name = Chance.Below(2) == 0 ? HAPPY_BOX : PREMIUM_BOX;
    }

    /// <summary>Selecting the selected slot again clears the selection.</summary>
    public void onItemSelected(int a_Slot)
    {
        selectedIdx = a_Slot == selectedIdx ? NO_SLOT : a_Slot;
        for (int i = 0; i < m_Lamps.Length; i++)
        {
            m_Lamps[i].Name = i == selectedIdx ? "MachineLampSelected" : "MachineLamp";
            m_Boxes[i].Size = i == selectedIdx ? 1.15f : 1;
        }
    }

    /// <summary>Pulls the lever and throws out the selected box. The callback is dropped if the machine is removed first.</summary>
    public void doPurchaseAnimation(Action a_OnFinished) => StartRoutine(Dispense(a_OnFinished));

    IEnumerator Dispense(Action a_OnFinished)
    {
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("HappinessMachine_Work"));
        for (float time = 0; time < 2 * LEVER_SECONDS; time += Clock.Delta)
        {
            TurnLever(MathF.Sin(time / LEVER_SECONDS * MathF.PI / 2));
            yield return null;
        }
        TurnLever(0);

        SceneObject box = m_Boxes[selectedIdx].Owner;
        Vector3 home = box.LocalPosition;
        for (float time = 0; time < THROW_SECONDS; time += Clock.Delta)
        {
            box.LocalPosition = home + s_ThrowVelocity * time - Vector3.UnitY * GRAVITY / 2 * time * time;
            box.LocalRotation = Quaternion.CreateFromYawPitchRoll(3 * time, -6 * time, 0);
            box.LocalScale = new(1 + time);
            yield return null;
        }
        box.ResetLocalPositionScaleRotation();
        box.LocalPosition = home;
        onItemSelected(NO_SLOT);
        a_OnFinished();
    }

    void TurnLever(float a_Share) =>
        m_Lever.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(LEVER_DEGREES * a_Share));
}
