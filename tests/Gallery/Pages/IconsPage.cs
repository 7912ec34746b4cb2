/*
 * Lists the sprites under the icons folder in ordinal order and shows each through an IconSample,
 * which puts one sprite into four images.
 */
namespace Pobbles.Gallery;

/// <summary>All icons: normal, at their smallest size, grey and as silhouettes.</summary>
sealed class IconsPage : Component
{
    Flow m_Icons;

    protected override void OnCreated()
    {
        IOrderedEnumerable<string> icons = Sprites.Names.Where(n => n.StartsWith("Icons/")).Order(StringComparer.Ordinal);
        m_Icons.Fill<string, IconSample>(icons, (a_Sample, a_Icon) => a_Sample.Show(a_Icon));
    }
}

sealed class IconSample : Component
{
    Image m_Large,
        m_Small,
        m_Grey,
        m_Shape;
    Text m_IconName;

    public void Show(string a_Icon)
    {
        m_Large.Sprite = m_Small.Sprite = m_Grey.Sprite = m_Shape.Sprite = a_Icon;
        // Cuts off the folder, so "Icons/Example" reads "Example". The name must start with that
        // prefix.
        m_IconName.Value = a_Icon["Icons/".Length..];
    }
}
