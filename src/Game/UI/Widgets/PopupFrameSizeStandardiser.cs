/*
 * Looks up the authored setting in a fixed table on creation and writes that size to the panel
 * once, so changing the setting later does not resize it.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Not in order of size: Small precedes Medium, so don't compare values.
/// </summary>
public enum FrameSizeSetting
{
    ExtraLarge,
    Large,
    Small,
    Medium,
}

/// <summary>Sets a popup's panel to one of four standard sizes.</summary>
public sealed class PopupFrameSizeStandardiser : Component
{
    static readonly Dictionary<FrameSizeSetting, Vector2> s_Sizes = new()
    {
        [FrameSizeSetting.ExtraLarge] = new(840, 590),
        [FrameSizeSetting.Large] = new(704, 540),
        [FrameSizeSetting.Medium] = new(704, 484),
        [FrameSizeSetting.Small] = new(620, 352),
    };

    Rect m_Panel;

    [Authored]
    FrameSizeSetting m_FrameSize;

    protected override void OnCreated() => m_Panel.Size = s_Sizes[m_FrameSize];
}
