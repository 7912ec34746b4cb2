namespace Pobbles.Game;

/// <summary>Shows a still picture of a model, from <see cref="ModelThumbnailCache"/>. It stays empty until the picture is ready.</summary>
[Requires(typeof(RawImage))]
public sealed class ModelThumbnail : Component
{
    /// <summary>The model's name in the assets; empty shows nothing.</summary>
    [Authored]
    string m_Model = "";

    [Authored]
    int m_Level = 1;
    string? m_Palette;

    /// <summary>Its <c>Shade</c> makes the picture grey or a silhouette.</summary>
    public RawImage Image => Get<RawImage>()!;

    /// <param name="a_Palette">For a model of another era. Null means the palette of the island being shown.</param>
    public void Show(string a_Model, int a_Level = 1, string? a_Palette = null)
    {
        m_Model = a_Model;
        m_Level = a_Level;
        m_Palette = a_Palette;
        Image.Texture = null;
    }

    protected override void OnCreated() => Image.Fit = Fit.Keep;

    protected override void OnLateFrame()
    {
        Area area = Owner.Rect!.Area;
        int pixels = (int)MathF.Round(MathF.Min(area.Width, area.Height) * Interface.Scale);
        if (Image.Texture is { IsDisposed: true })
            Image.Texture = null;
        if (m_Model == "" || pixels <= 0 || Image.Texture?.Width == pixels)
            return;
        string palette = m_Palette ?? Model.CommonPalette;
        Image.Texture = ModelThumbnailCache.Instance?.GetPicture(m_Model, m_Level, palette, pixels) ?? Image.Texture;
    }
}
