namespace Pobbles.Game;

/// <summary>
/// One line of text for everything that takes a moment, and the ten Pobbles to pass it with. What is over in a blink
/// never shows it: the picture comes a little after the screen.
/// </summary>
public sealed class UIPopup_LoadingScreen : UIPopup<UIPopup_LoadingScreen>
{
    const float PATIENCE = .25f, FADING = .2f, REOPENED = .5f, HOPS = .45f;

    SceneObject m_LoadingScreen_Root;
    Text m_LoadingScreen_ContentText;
    CanvasGroup m_Picture;
    ModelView m_Pobbles;
    Rect m_Bubble, m_Tail;
    float m_Open, m_NextHop;
    double m_ClosedAt = double.MinValue;
    int m_Hopper;

    public override void Open()
    {
        if (Active) return;
        // Closed for the next step of a longer wait: it was there all the time.
        if (Clock.Real - m_ClosedAt > REOPENED) m_Open = 0;
        m_LoadingScreen_Root.SetActive(true);
        m_Picture.Alpha = Shown;
        m_UIGroup.Open();
    }

    public override void Close()
    {
        if (!Active) return;
        m_ClosedAt = Clock.Real;
        m_UIGroup.Close();
    }

    /// <summary>Shows what the child waits for, in a scene that has this screen.</summary>
    public static void Wait(string a_Text)
    {
        Instance?.Open();
        Instance?.SetText(a_Text);
    }

    public static void EndWait() => Instance?.Close();

    /// <summary>Also while the screen is closed: it then shows with the next opening.</summary>
    public void SetText(string? a_Message)
    {
        m_LoadingScreen_ContentText.Value = a_Message ?? "";
        if (Speaker is >= 0 and var speaker) m_Pobbles.Play("Cheer", speaker);
    }

    float Shown => Math.Clamp((m_Open - PATIENCE) / FADING, 0, 1);

    /// <summary>The one whose name stands before the words; -1 when nobody speaks.</summary>
    int Speaker
    {
        get
        {
            string text = m_LoadingScreen_ContentText.Value;
            for (int i = 0; i < m_Pobbles.Models.Count; i++) if (text.StartsWith(m_Pobbles.Models[i].Name + ":", StringComparison.Ordinal)) return i;
            return -1;
        }
    }

    protected override void OnFrame()
    {
        if (!Active) return;
        m_Open += Clock.UnscaledDelta;
        m_Picture.Alpha = Shown;
        int speaker = Speaker;
        PlaceBubble(speaker);
        m_NextHop -= Clock.UnscaledDelta;
        if (m_NextHop > 0 || m_Pobbles.Models.Count == 0) return;
        // One after the other, like a wave.
        m_NextHop = HOPS;
        m_Hopper = (m_Hopper + 1) % m_Pobbles.Models.Count;
        if (m_Hopper != speaker) m_Pobbles.Play("Jump", m_Hopper);
    }

    /// <summary>Over the head of whoever speaks, as far as the window allows.</summary>
    void PlaceBubble(int a_Speaker)
    {
        m_Tail.Owner.SetActive(a_Speaker >= 0);
        m_Bubble.Owner.SetActive(m_LoadingScreen_ContentText.Value != "");
        if (a_Speaker < 0)
        {
            m_Bubble.Offset = m_Bubble.Offset with { X = 0 };
            return;
        }
        const float MARGIN = 20, ROUNDING = 50;
        float head = (m_Pobbles.PlaceOf(a_Speaker) - .5f) * m_Pobbles.Owner.Rect!.Area.Width;
        float half = m_Bubble.Area.Width / 2, room = MathF.Max(0, Interface.Size.X / 2 - half - MARGIN);
        float at = Math.Clamp(head, -room, room), edge = MathF.Max(0, half - ROUNDING);
        m_Bubble.Offset = m_Bubble.Offset with { X = at };
        m_Tail.Offset = m_Tail.Offset with { X = Math.Clamp(head - at, -edge, edge) };
    }
}
