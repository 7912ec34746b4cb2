/*
 * Supplies Open and Close for sample popups by passing both straight to m_UIGroup.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A popup without game logic.</summary>
abstract class SamplePopup<T> : UIPopup<T>
    where T : SamplePopup<T>, new()
{
    public override void Open() => m_UIGroup.Open();

    public override void Close() => m_UIGroup.Close();
}
