namespace Pobbles.Game;

/// <summary>The loading screen's picture: ten Pobbles on the beach, and a speech bubble for the message.</summary>
public sealed class LoadingPicture : Component
{
    const float JUMP_INTERVAL_SECONDS = .45f,
        MARGIN = 20,
        CORNER_RADIUS = 50;

    Text m_LoadingScreen_ContentText;
    ModelView m_Pobbles;
    Rect m_Bubble,
        m_Tail;

    /// <summary>Copies the loading screen's message when enabled. Used by the transition overlay that covers it.</summary>
    [Authored]
    bool m_CopiesMessage;
    float m_SecondsToNextJump;
    int m_JumperIndex;

    public string Line
    {
        get => m_LoadingScreen_ContentText.Value;
        set
        {
            m_LoadingScreen_ContentText.Value = value;
            m_Bubble.Owner.SetActive(value != "");
            int speaker = Speaker;
            if (speaker >= 0)
                m_Pobbles.Play("Cheer", speaker);
        }
    }

    protected override void OnEnabled()
    {
        if (m_CopiesMessage)
            Line = UIPopup_LoadingScreen.Instance is { Active: true } screen ? screen.Line : "";
    }

    /// <summary>Index of the Pobble whose name starts the message, as in "Zippy: ...". -1 if there is none.</summary>
    int Speaker
    {
        get
        {
            for (int i = 0; i < m_Pobbles.Models.Count; i++)
            {
                if (Line.StartsWith(m_Pobbles.Models[i].Name + ":", StringComparison.Ordinal))
                    return i;
            }

            return -1;
        }
    }

    protected override void OnFrame()
    {
        int speaker = Speaker;
        PlaceBubble(speaker);
        m_SecondsToNextJump -= Clock.UnscaledDelta;
        if (m_SecondsToNextJump > 0 || m_Pobbles.Models.Count == 0)
            return;
        // The Pobbles jump in turn.
        m_SecondsToNextJump = JUMP_INTERVAL_SECONDS;
        m_JumperIndex = (m_JumperIndex + 1) % m_Pobbles.Models.Count;
        if (m_JumperIndex != speaker)
            m_Pobbles.Play("Jump", m_JumperIndex);
    }

    /// <summary>Moves the bubble above the speaker, keeping it inside the window.</summary>
    void PlaceBubble(int a_Speaker)
    {
        m_Tail.Owner.SetActive(a_Speaker >= 0);
        float head = a_Speaker < 0 ? 0 : (m_Pobbles.HorizontalPositionOf(a_Speaker) - .5f) * m_Pobbles.Owner.Rect!.Area.Width;
        float half = m_Bubble.Area.Width / 2,
            room = MathF.Max(0, Interface.Size.X / 2 - half - MARGIN),
            edge = MathF.Max(0, half - CORNER_RADIUS);
        float at = Math.Clamp(head, -room, room);
        m_Bubble.Offset = m_Bubble.Offset with { X = at };
        m_Tail.Offset = m_Tail.Offset with { X = Math.Clamp(head - at, -edge, edge) };
    }
}
