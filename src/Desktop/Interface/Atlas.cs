using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Pobbles.Desktop;

/// <summary>
/// Texture atlas for glyphs and small sprites. They are added on first use and packed into rows (shelves) of similar height.
/// </summary>
sealed unsafe class Atlas
{
    const int PAGE_WIDTH = 2048,
        PAGE_HEIGHT = 1024,
        MAX_PAGES = 8,
        PADDING = 1;

    sealed class Page
    {
        public uint Texture;
        public readonly List<(int Y, int Height, int X)> Shelves = [];
        public int Used;
    }

    sealed class Upload(Page a_Page, int a_X, int a_Y, Raster a_Raster)
    {
        public readonly Page Page = a_Page;
        public readonly int X = a_X,
            Y = a_Y,
            Width = a_Raster.Width + 2 * PADDING,
            Height = a_Raster.Height + 2 * PADDING;
        public nint Pixels;

        public void Draw()
        {
            Pixels = (nint)NativeMemory.AllocZeroed((nuint)(Width * Height * 4));
            using SKSurface surface = SKSurface.Create(
                new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                Pixels,
                Width * 4
            );
            surface.Canvas.Translate(PADDING, PADDING);
            a_Raster.Draw(surface.Canvas);
        }
    }

    readonly List<Page> m_Pages = [];
    readonly List<Upload> m_Uploads = [];

    /// <summary>Incremented by <see cref="Clear"/>. Sprites from an earlier generation are invalid.</summary>
    public int Generation { get; private set; }
    public int Pages => m_Pages.Count;

    /// <summary>Frees all space, so that every sprite is rasterised again on its next use.</summary>
    public void Clear()
    {
        foreach (Page page in m_Pages)
        {
            page.Shelves.Clear();
            page.Used = 0;
        }
        Generation++;
    }

    /// <summary>
    /// Clears the atlas if it has too many pages. Call only between frames: queued rectangles refer to the old positions.
    /// </summary>
    public void Begin()
    {
        if (m_Pages.Count <= MAX_PAGES)
            return;
        Clear();
        while (m_Pages.Count > MAX_PAGES)
        {
            Rlgl.UnloadTexture(m_Pages[^1].Texture);
            m_Pages.RemoveAt(m_Pages.Count - 1);
        }
    }

    public static bool Fits(int a_Width, int a_Height) =>
        a_Width + 2 * PADDING <= PAGE_WIDTH && a_Height + 2 * PADDING <= PAGE_HEIGHT;

    /// <summary>Reserves space for a raster and returns its sprite. The pixels are drawn later, by <see cref="Flush"/>.</summary>
    public Sprite Add(in Raster a_Raster)
    {
        if (!Fits(a_Raster.Width, a_Raster.Height))
            return Sprite.Nothing;
        (Page? page, int x, int y) = Allocate(a_Raster.Width + 2 * PADDING, a_Raster.Height + 2 * PADDING);
        m_Uploads.Add(new(page, x, y, a_Raster));
        // The transparent padding keeps neighbouring sprites from bleeding in.
        float left = x + PADDING,
            top = y + PADDING;
        return new()
        {
            Texture = page.Texture,
            Width = a_Raster.Width,
            Height = a_Raster.Height,
            Left = a_Raster.Left,
            Top = a_Raster.Top,
            U0 = left / PAGE_WIDTH,
            V0 = top / PAGE_HEIGHT,
            U1 = (left + a_Raster.Width) / PAGE_WIDTH,
            V1 = (top + a_Raster.Height) / PAGE_HEIGHT,
        };
    }

    (Page, int X, int Y) Allocate(int a_Width, int a_Height)
    {
        int shelfHeight = (a_Height + 7) & ~7;
        foreach (Page page in m_Pages)
        {
            for (int i = 0; i < page.Shelves.Count; i++)
            {
                (int Y, int Height, int X) shelf = page.Shelves[i];
                if (shelf.Height < a_Height || shelf.Height > shelfHeight + shelfHeight / 4 || shelf.X + a_Width > PAGE_WIDTH)
                    continue;
                page.Shelves[i] = shelf with { X = shelf.X + a_Width };
                return (page, shelf.X, shelf.Y);
            }
            if (page.Used + shelfHeight > PAGE_HEIGHT)
                continue;
            int y = page.Used;
            page.Used += shelfHeight;
            page.Shelves.Add((y, shelfHeight, a_Width));
            return (page, 0, y);
        }
        m_Pages.Add(new() { Texture = GpuTextures.Make(PAGE_WIDTH, PAGE_HEIGHT, null) });
        return Allocate(a_Width, a_Height);
    }

    /// <summary>Rasterises the new sprites in parallel and uploads them to the GPU.</summary>
    public void Flush()
    {
        if (m_Uploads.Count == 0)
            return;
        Parallel.ForEach(Partitioner.Create(m_Uploads, true), static a_Upload => Guard.Run(a_Upload.Draw));
        foreach (Upload upload in m_Uploads)
        {
            if (upload.Pixels == 0)
                continue;
            Rlgl.UpdateTexture(
                upload.Page.Texture,
                upload.X,
                upload.Y,
                upload.Width,
                upload.Height,
                PixelFormat.UncompressedR8G8B8A8,
                (void*)upload.Pixels
            );
            NativeMemory.Free((void*)upload.Pixels);
        }
        m_Uploads.Clear();
    }
}
