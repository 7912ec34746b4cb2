using System.Numerics;

namespace Pobbles.Game;

/// <summary>Keeps the enemies and the towers that shoot at them in view, until the child moves the camera.</summary>
public sealed class BattleCamera : Component
{
    /// <summary>The share of the remaining way that the camera covers per second.</summary>
    const float FOLLOW_RATE = 1.8f;
    const float ZOOM = 78;

    /// <summary>The camera rests while the fight is this close to the middle, because a still view is much faster to draw.</summary>
    const float START_DISTANCE = 7;
    const float STOP_DISTANCE = 1.5f;

    /// <summary>How far the view is shifted from the enemies towards the towers, at most.</summary>
    const float TOWER_SHIFT = 9;

    Vector3 m_Focus;
    Vector3? m_LastPivot;
    bool m_IsMoving;

    static CameraController Controller => SceneInputManager.Instance!.CameraController!;

    public void Follow(Vector3 a_Landing)
    {
        m_Focus = a_Landing;
        m_LastPivot = Controller.PivotCurrentPosition;
        m_IsMoving = true;
    }

    protected override void OnLateFrame()
    {
        if (m_LastPivot is not { } pivot)
            return;
        CameraController camera = Controller;
        if (Input.Wheel != 0 || Input.IsDown && camera.PivotCurrentPosition != pivot)
        {
            m_LastPivot = null;
            return;
        }
        UpdateFocus();
        m_IsMoving = InvasionGameplayManager.HorizontalDistance(pivot, m_Focus) > (m_IsMoving ? STOP_DISTANCE : START_DISTANCE);
        if (!m_IsMoving)
            return;
        float share = MathF.Min(1, FOLLOW_RATE * Clock.Delta);
        m_LastPivot = Vector3.Lerp(pivot, m_Focus with { Y = pivot.Y }, share);
        float zoom = float.Lerp(camera.CurrentZoom, ZOOM, share);
        camera.SetCurrentState(new(m_LastPivot.Value, camera.CurrentRotation, camera.CurrentTilt, zoom));
    }

    /// <summary>Looks between the enemies and what they are making for.</summary>
    void UpdateFocus()
    {
        Vector3 sum = Vector3.Zero;
        int count = 0;
        foreach (InvasionEnemy enemy in InvasionGameplayManager.Instance!.Enemies)
        {
            if (!enemy.IsStanding)
                continue;
            sum += Vector3.Lerp(enemy.Owner.Position, (enemy.Target?.Owner ?? enemy.Owner).Position, .5f);
            count++;
        }
        if (count > 0)
            m_Focus = sum / count + ShiftToTowers(sum / count);
    }

    static Vector3 ShiftToTowers(Vector3 a_Fight)
    {
        Vector3 sum = Vector3.Zero;
        int count = 0;
        foreach (InvasionTarget target in InvasionGameplayManager.Instance!.GetAllInvasionTargets)
        {
            if (target is not { IsStanding: true, Tower.Damage: > 0 })
                continue;
            sum += target.Owner.Position - a_Fight;
            count++;
        }
        Vector3 halfway = sum / Math.Max(1, count) / 2;
        return halfway.Length() > TOWER_SHIFT ? Vector3.Normalize(halfway) * TOWER_SHIFT : halfway;
    }
}
