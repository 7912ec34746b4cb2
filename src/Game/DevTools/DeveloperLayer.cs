namespace Pobbles.Game;

/// <summary>The cheats and entry points remove themselves when they start, so that a running game never shows them.</summary>
static class DeveloperLayer
{
    /// <summary>Keeps them alive. Only the gallery and tests set it.</summary>
    public static bool IsKept { get; set; }

    public static void RemoveUnlessKept(SceneObject a_Tool)
    {
        if (!IsKept)
            a_Tool.Destroy();
    }

    static DeveloperLayer() => Statics.OnReset(() => IsKept = false);
}

/// <summary>Owns the canvas of the developer buttons.</summary>
public sealed class CheatsAndEntryPointsEnabler : BehaviourSingleton<CheatsAndEntryPointsEnabler>
{
    SceneObject m_ButtonCanvas;

    public bool ButtonsVisible { get; private set; }

    public bool DisableHUDOverlayButton
    {
        get;
        set
        {
            field = value;
            UpdateOverlayButtonState();
        }
    }

    protected override void OnFirstFrame() => DeveloperLayer.RemoveUnlessKept(Owner);

    public void UpdateOverlayButtonState() => m_ButtonCanvas.SetActive(!DisableHUDOverlayButton);

    public void OnEvent_Toggle()
    {
        ButtonsVisible = !ButtonsVisible;
        UpdateOverlayButtonState();
    }
}
