namespace Pobbles.Game;

/// <summary>
/// Shows the interface of a scene. Switched off, only dialogues and other things that lie above everything are to be seen.
/// The interface counts in pixels of the window, so it needs no other conversion than that of its rectangles.
/// </summary>
public sealed class UICamera : Component
{
    protected override void OnEnabled() => Interface.Visible = true;

    protected override void OnDisabled() => Interface.Visible = false;

    // The next scene may have none.
    protected override void OnDestroyed() => Interface.Visible = true;
}

/// <summary>Where the scene's interface is switched off and on.</summary>
public sealed class UICameraHelper : BehaviourSingleton<UICameraHelper>
{
    UICamera m_UICamera;

    public static UICamera? UICamera => Instance?.m_UICamera;
}

/// <summary>
/// The two canvases that belong to no screen: one below all popups for what can be touched over the world, and one above them
/// for pointers and flying things, which lets touches through.
/// </summary>
public sealed class UICanvasHelper : BehaviourSingleton<UICanvasHelper>
{
    Canvas m_InteractableCanvas,
        m_NonInteractableOverlay;

    public static Canvas? InteractableCanvas => Instance?.m_InteractableCanvas;
    public static Canvas? NonInteractableOverlay => Instance?.m_NonInteractableOverlay;
}
