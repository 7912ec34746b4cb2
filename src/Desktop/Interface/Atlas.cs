using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Pobbles.Desktop;

/// <summary>Textures that take in letters and small pictures as they are first needed, on shelves of equal height.</summary>
sealed unsafe class Atlas
{
    const int PAGE = 2048,
        MOST_PAGES = 4,
        CLEAR = 1;

    sealed class Page
    {
        public uint Texture;
        public readonly List<(int Y, int Height, int X)> Shelves = [];
        public int Used;
    }

    sealed class Order(Page a_Page, int a_X, int a_Y, Raster a_Raster)
    {
        public readonly Page Page = a_Page;
        public readonly int X = a_X,
            Y = a_Y,
            Width = a_Raster.Width + 2 * CLEAR,
            Height = a_Raster.Height + 2 * CLEAR;
        public nint Pixels;

        public void Draw()
        {
            Pixels = (nint)NativeMemory.AllocZeroed((nuint)(Width * Height * 4));
            using SKSurface surface = SKSurface.Create(
                new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                Pixels,
                Width * 4
            );
            surface.Canvas.Translate(CLEAR, CLEAR);
            a_Raster.Draw(surface.Canvas);
        }
    }

    readonly List<Page> m_Pages = [];
    readonly List<Order> m_Orders = [];

    /// <summary>Raised by one whenever everything was forgotten: who keeps sprites must forget them too.</summary>
    public int Generation { get; private set; }
    public int Pages => m_Pages.Count;

    /// <summary>Everything is drawn again when next needed: after the window's scale changed, or when all pages are full.</summary>
    public void Forget()
    {
        foreach (Page page in m_Pages)
        {
            page.Shelves.Clear();
            page.Used = 0;
        }
        Generation++;
    }

    /// <summary>Between two frames, never in one: what is already collected still points at the old places.</summary>
    public void Begin()
    {
        if (m_Pages.Count <= MOST_PAGES)
            return;
        Forget();
        while (m_Pages.Count > MOST_PAGES)
        {
            Rlgl.UnloadTexture(m_Pages[^1].Texture);
            m_Pages.RemoveAt(m_Pages.Count - 1);
        }
    }

    /// <summary>Gives a picture its place at once. It is drawn, with all others that this frame asks for, just before the frame goes out.</summary>
    public Sprite Add(in Raster a_Raster)
    {
        if (a_Raster.Width + 2 * CLEAR > PAGE || a_Raster.Height + 2 * CLEAR > PAGE)
            return Sprite.Nothing;
        (Page? page, int x, int y) = Room(a_Raster.Width + 2 * CLEAR, a_Raster.Height + 2 * CLEAR);
        m_Orders.Add(new(page, x, y, a_Raster));
        // A clear pixel all round, or neighbours would shine in.
        float left = x + CLEAR,
            top = y + CLEAR;
        return new()
        {
            Texture = page.Texture,
            Width = a_Raster.Width,
            Height = a_Raster.Height,
            Left = a_Raster.Left,
            Top = a_Raster.Top,
            U0 = left / PAGE,
            V0 = top / PAGE,
            U1 = (left + a_Raster.Width) / PAGE,
            V1 = (top + a_Raster.Height) / PAGE,
        };
    }

    (Page, int X, int Y) Room(int a_Width, int a_Height)
    {
        int high = (a_Height + 7) & ~7;
        foreach (Page page in m_Pages)
        {
            for (int i = 0; i < page.Shelves.Count; i++)
            {
                (int Y, int Height, int X) shelf = page.Shelves[i];
                if (shelf.Height < a_Height || shelf.Height > high + high / 4 || shelf.X + a_Width > PAGE)
                    continue;
                page.Shelves[i] = shelf with { X = shelf.X + a_Width };
                return (page, shelf.X, shelf.Y);
            }
            if (page.Used + high > PAGE)
                continue;
            int y = page.Used;
            page.Used += high;
            page.Shelves.Add((y, high, a_Width));
            return (page, 0, y);
        }
        m_Pages.Add(new() { Texture = CardTextures.Make(PAGE, PAGE, null) });
        return Room(a_Width, a_Height);
    }

    /// <summary>Draws what is new on all cores and hands it to the graphics card.</summary>
    public void Flush()
    {
        if (m_Orders.Count == 0)
            return;
        Parallel.ForEach(Partitioner.Create(m_Orders, true), static a_Order => Guard.Run(a_Order.Draw));
        foreach (Order order in m_Orders)
        {
            if (order.Pixels == 0)
                continue;
            Rlgl.UpdateTexture(
                order.Page.Texture,
                order.X,
                order.Y,
                order.Width,
                order.Height,
                PixelFormat.UncompressedR8G8B8A8,
                (void*)order.Pixels
            );
            NativeMemory.Free((void*)order.Pixels);
        }
        m_Orders.Clear();
    }
}
