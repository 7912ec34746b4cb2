namespace Pobbles.Game;

/// <summary>What a child sees while something is loaded: the beach and the ten Pobbles, one of whom may have something to say.</summary>
public sealed class LoadingPicture : Component
{
    const float HOPS = .45f,
        MARGIN = 20,
        ROUNDING = 50;

    Text m_LoadingScreen_ContentText;
    ModelView m_Pobbles;
    Rect m_Bubble,
        m_Tail;

    /// <summary>Begins with what the loading screen says: for the cover that comes over it.</summary>
    [Authored]
    bool m_GoesOn;
    float m_NextHop;
    int m_Hopper;

    public string Line
    {
        get => m_LoadingScreen_ContentText.Value;
        set
        {
            m_LoadingScreen_ContentText.Value = value;
            m_Bubble.Owner.SetActive(value != "");
            if (Speaker is >= 0 and var speaker)
                m_Pobbles.Play("Cheer", speaker);
        }
    }

    protected override void OnEnabled()
    {
        if (m_GoesOn)
            Line = UIPopup_LoadingScreen.Instance is { Active: true } screen ? screen.Line : "";
    }

    /// <summary>The one whose name stands before the words; -1 when nobody speaks.</summary>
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
        m_NextHop -= Clock.UnscaledDelta;
        if (m_NextHop > 0 || m_Pobbles.Models.Count == 0)
            return;
        // One after the other, like a wave.
        m_NextHop = HOPS;
        m_Hopper = (m_Hopper + 1) % m_Pobbles.Models.Count;
        if (m_Hopper != speaker)
            m_Pobbles.Play("Jump", m_Hopper);
    }

    /// <summary>Over the head of whoever speaks, as far as the window allows.</summary>
    void PlaceBubble(int a_Speaker)
    {
        m_Tail.Owner.SetActive(a_Speaker >= 0);
        float head = a_Speaker < 0 ? 0 : (m_Pobbles.HorizontalPositionOf(a_Speaker) - .5f) * m_Pobbles.Owner.Rect!.Area.Width;
        float half = m_Bubble.Area.Width / 2,
            room = MathF.Max(0, Interface.Size.X / 2 - half - MARGIN),
            edge = MathF.Max(0, half - ROUNDING);
        float at = Math.Clamp(head, -room, room);
        m_Bubble.Offset = m_Bubble.Offset with { X = at };
        m_Tail.Offset = m_Tail.Offset with { X = Math.Clamp(head - at, -edge, edge) };
    }
}
