using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    sealed class Sheet
    {
        public RenderTexture2D Picture;
    }

    readonly ConditionalWeakTable<Texture, Sheet> m_Sheets = [];

    /// <summary>Draws what a camera sees into its own picture, twice as large so that edges are smooth when it is shown.</summary>
    public unsafe void PaintTarget(Camera a_Camera)
    {
        if (a_Camera.Target is not { IsDisposed: false } target) return;
        var sheet = m_Sheets.GetValue(target, t =>
        {
            var made = new Sheet();
            t.Disposed += () => Raylib.UnloadRenderTexture(made.Picture);
            return made;
        });
        // What is read back has the size that was asked for.
        int scale = target.Pixels == null ? 2 : 1;
        Fit(ref sheet.Picture, target.Width * scale, target.Height * scale);
        var models = Model.Shown.Where(m => a_Camera.Sees(m.Owner.Layer)).ToArray();
        bool world = a_Camera.Layers.Length == 0;
        if (world) Settle(Engine.Ground.Current?.Island);
        Look(a_Camera);
        m_InMotion = false;
        Raylib.BeginTextureMode(sheet.Picture);
        var colour = a_Camera.Background;
        Raylib.ClearBackground(new Color(colour.R, colour.G, colour.B, colour.A));
        Rlgl.EnableDepthTest();
        if (world) Everything(models, a_Camera);
        else Moving(models, a_Camera);
        End();
        Raylib.EndTextureMode();
        (target.Card, target.FromBelow) = (sheet.Picture.Texture.Id, true);
        if (target.Pixels is not { } pixels) return;
        var image = Raylib.LoadImageFromTexture(sheet.Picture.Texture);
        int row = target.Width * 4;
        for (int y = 0; y < target.Height; y++) new ReadOnlySpan<byte>((byte*)image.Data + (target.Height - 1 - y) * row, row).CopyTo(pixels.AsSpan(y * row));
        Raylib.UnloadImage(image);
        (target.Card, target.FromBelow) = (0, false);
        target.Refresh();
    }
}
