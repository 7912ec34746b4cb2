/*
 * Passes one on or off state to a list of scene objects, when a caller asks or, if so authored,
 * once on its own first frame.
 */
namespace Pobbles.Game;

/// <summary>Activates or deactivates several objects together.</summary>
public sealed class GameobjectGroup : Component
{
    SceneObject[]? m_Gameobjects;

    [Authored]
    bool m_SetGroupStateOnStart,
        m_StartingEnabledState;

    public void SetGroupEnabledState(bool a_State) => m_Gameobjects.SetAllActive(a_State);

    protected override void OnFirstFrame()
    {
        if (m_SetGroupStateOnStart)
            SetGroupEnabledState(m_StartingEnabledState);
    }
}
