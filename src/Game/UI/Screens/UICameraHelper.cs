namespace Pobbles.Game;

/// <summary>
/// Shows the scene's UI while enabled. When disabled, only overlays such as dialogues stay visible. It is not a real camera: the
/// UI is drawn directly in window pixels.
/// </summary>
public sealed class UICamera : Component
{
    protected override void OnEnabled() => Interface.Visible = true;

    protected override void OnDisabled() => Interface.Visible = false;

    // The next scene may have no UICamera to make the UI visible again.
    protected override void OnDestroyed() => Interface.Visible = true;
}

/// <summary>Gives access to the scene's UI camera.</summary>
public sealed class UICameraHelper : BehaviourSingleton<UICameraHelper>
{
    UICamera m_UICamera;

    public static UICamera? UICamera => Instance?.m_UICamera;
}

/// <summary>
/// Gives access to two shared canvases: an interactive one below all popups for controls over the world, and a click-through
/// overlay above them for arrows and flying icons.
/// </summary>
public sealed class UICanvasHelper : BehaviourSingleton<UICanvasHelper>
{
    Canvas m_InteractableCanvas,
        m_NonInteractableOverlay;

    public static Canvas? InteractableCanvas => Instance?.m_InteractableCanvas;
    public static Canvas? NonInteractableOverlay => Instance?.m_NonInteractableOverlay;
}
