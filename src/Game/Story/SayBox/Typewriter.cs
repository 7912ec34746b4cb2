using System.Text;

namespace Pobbles.Game;

/// <summary>
/// Reveals a line letter by letter. The rest is laid out but transparent, so words never jump to another row. Words between
/// double asterisks are emphasised.
/// </summary>
[Requires(typeof(Text))]
public sealed class Typewriter : Component
{
    [Authored]
    float m_LettersPerSecond = 55;

    /// <summary>The line, split at the asterisks: every second piece is emphasised.</summary>
    string[] m_Pieces = [];
    int m_Length;
    float m_Revealed;

    /// <summary>The whole line without its markup.</summary>
    public string Line => string.Concat(m_Pieces);
    public bool IsComplete => m_Revealed >= m_Length;

    public void Type(string a_Line)
    {
        m_Pieces = a_Line.Split("**");
        m_Length = Line.Length;
        Reveal(0);
    }

    public void Complete() => Reveal(m_Length);

    protected override void OnFrame()
    {
        if (!IsComplete)
            Reveal(m_Revealed + Clock.UnscaledDelta * m_LettersPerSecond);
    }

    void Reveal(float a_Letters)
    {
        m_Revealed = a_Letters;
        int left = (int)a_Letters;
        StringBuilder text = new();
        for (int i = 0; i < m_Pieces.Length; i++)
        {
            string piece = m_Pieces[i];
            int shown = Math.Min(left, piece.Length);
            left -= shown;
            string hidden = shown == piece.Length ? "" : $"<color=#00000000>{piece[shown..]}</color>";
            text.Append(i % 2 == 0 ? piece[..shown] + hidden : $"<b><color=Blue>{piece[..shown]}</color>{hidden}</b>");
        }
        Get<Text>()!.Value = text.ToString();
    }
}
