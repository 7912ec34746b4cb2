using System.Numerics;

namespace Pobbles.Game;

/// <summary>Spawns the bubbles and progress bars that float above entities, and hides them while something is dragged.</summary>
public sealed class UIIconManager : BehaviourSingleton<UIIconManager>
{
    const string PLAIN_BUBBLE = "White";

    /// <summary>The sprite of each icon, and the colour family of its bubble.</summary>
    static readonly IReadOnlyDictionary<UIIconType, (string Sprite, string Colour)> s_Icons = new Dictionary<
        UIIconType,
        (string, string)
    >
    {
        [UIIconType.eGold] = ("Icons/coins", PLAIN_BUBBLE),
        [UIIconType.eWisdom] = ("Icons/wisdom", PLAIN_BUBBLE),
        [UIIconType.eExclamationMark_Red] = ("Icons/alert-light", "Red"),
        [UIIconType.eExclamationMark_Yellow] = ("Icons/alert", "Sunny"),
        [UIIconType.eExclamationMark_Green] = ("Icons/alert-light", "Green"),
        [UIIconType.eQuestionMark] = ("Icons/quiz", PLAIN_BUBBLE),
        [UIIconType.eBuildIcon] = ("Icons/build", "Sunny"),
        [UIIconType.eMinionLevelUp] = ("Icons/levelup", "Sunny"),
        [UIIconType.eCompetitionAlert] = ("Icons/trophy", PLAIN_BUBBLE),
        [UIIconType.eCollaboration] = ("Icons/friends", PLAIN_BUBBLE),
        [UIIconType.eRepair] = ("Icons/repair", "Red"),
        [UIIconType.eRepairFinished] = ("Icons/repair", "Sunny"),
        [UIIconType.eFood] = ("Icons/food", PLAIN_BUBBLE),
        [UIIconType.eHappy] = ("Icons/happy", PLAIN_BUBBLE),
        [UIIconType.eLearn] = ("Icons/train", PLAIN_BUBBLE),
        [UIIconType.eLove] = ("Icons/love", PLAIN_BUBBLE),
        [UIIconType.eSad] = ("Icons/sad", PLAIN_BUBBLE),
    };

    readonly List<UIIconBubble> m_ActiveBubbles = [];
    Canvas m_BubbleCanvas,
        m_PointerCanvas;
    Camera? m_GameViewCamera;
    bool m_Visible = true;

    public Canvas IconCanvas => m_BubbleCanvas;

    /// <summary>The click-through canvas for hint pointers, above the popups.</summary>
    public Canvas PointerCanvas => m_PointerCanvas;

    /// <summary>Applies to all bubbles, and to the progress bars that are spawned from now on.</summary>
    public bool Visible
    {
        get => m_Visible;
        set
        {
            m_Visible = value;
            foreach (UIIconBubble bubble in m_ActiveBubbles)
                bubble.Visible = value;
        }
    }

    protected override void OnFirstFrame() => PickManager.Instance?.DraggingChanged += OnDraggingChanged;

    void OnDraggingChanged(bool a_Dragging) => m_BubbleCanvas.Enabled = !a_Dragging;

    public void ShowBubbleIcons() => m_BubbleCanvas.Enabled = true;

    /// <summary>Hides the progress bars too.</summary>
    public void HideBubbleIcons() => m_BubbleCanvas.Enabled = false;

    /// <summary>The visible bubble or progress bar over an entity, if it has one.</summary>
    /// <param name="a_Part">The entity's object, or one below it.</param>
    public UIWorldIcon? FindIcon(SceneObject a_Part)
    {
        if (!m_BubbleCanvas.Enabled || a_Part.Above<GameEntity>()?.Owner is not { } entity)
            return null;
        return m_BubbleCanvas
            .Owner.Children.Select(a_Child => a_Child.Get<UIWorldIcon>())
            .FirstOrDefault(a_Icon => a_Icon.IsAlive() && a_Icon!.Visible && a_Icon.Origin == entity);
    }

    /// <summary>Looks the island's camera up if it is not known yet. Returns false if there is none.</summary>
    public bool ValidateCamera()
    {
        m_GameViewCamera = m_GameViewCamera.OrNone() ?? Scenes.Find<CameraController>()?.MainCamera;
        return m_GameViewCamera != null;
    }

    /// <summary>Returns null if there is no camera or no picture.</summary>
    /// <param name="a_WorldOffset">From the source object to the tip of the bubble.</param>
    /// <param name="a_Lifetime">In seconds; negative means unlimited.</param>
    /// <param name="a_OnClick">Null makes a bubble that cannot be tapped.</param>
    /// <param name="a_OverrideSprite">A sprite name to show instead of the icon type's own.</param>
    /// <param name="a_ParticleSprite">If given, a tap bursts the bubble into this sprite before the click action runs.</param>
    public UIIconBubble? SpawnBubble(
        UIIconType a_IconType,
        SceneObject a_Source,
        Vector3 a_WorldOffset,
        float a_Lifetime = -1,
        Action? a_OnClick = null,
        float a_Scale = 1,
        bool a_DestroyOnClick = false,
        string? a_OverrideSprite = null,
        string? a_ParticleSprite = null
    )
    {
        if (!ValidateCamera())
            return null;
        (string? sprite, string colour) = s_Icons.GetValueOrDefault(a_IconType, (null!, PLAIN_BUBBLE));
        sprite = string.IsNullOrEmpty(a_OverrideSprite) ? sprite : a_OverrideSprite;
        if (sprite == null)
        {
            Log.Error(
                $"[{Owner.Name}] Unable to spawn requested alert because sprite for icon type [{a_IconType}] is not assigned or null!"
            );
            return null;
        }
        UIIconBubble bubble = Spawn<UIIconBubble>(a_Source, a_WorldOffset, a_Lifetime);
        bubble.SetPicture(a_IconType, sprite, colour, a_Scale);
        bubble.SetClickAction(a_OnClick, a_DestroyOnClick, a_ParticleSprite);
        m_ActiveBubbles.RemoveAll(a_Bubble => !a_Bubble.IsAlive());
        m_ActiveBubbles.Add(bubble);
        return bubble;
    }

    /// <summary>Shows a wait timer of the island being shown, until it ends. Returns null if there is no camera.</summary>
    public UIProgressBar? SpawnProgressBar(
        SceneObject a_Source,
        string a_WaitTimerName,
        Vector3 a_WorldOffset,
        float a_Lifetime = -1
    )
    {
        if (!ValidateCamera())
            return null;
        UIProgressBar bar = Spawn<UIProgressBar>(a_Source, a_WorldOffset, a_Lifetime);
        bar.WaitTimer = WaitTimeManager.CurrentPlayerInstance?.GetWaitTimer(a_WaitTimerName);
        return bar;
    }

    T Spawn<T>(SceneObject a_Source, Vector3 a_WorldOffset, float a_Lifetime)
        where T : UIWorldIcon, new()
    {
        T icon = Templates.Make<T>(m_BubbleCanvas.Owner);
        icon.Init(m_BubbleCanvas, m_GameViewCamera, a_Source, a_Lifetime);
        icon.WorldOffset = a_WorldOffset;
        icon.Visible = m_Visible;
        icon.FollowOrigin();
        return icon;
    }
}
