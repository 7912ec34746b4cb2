using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Brings pictures made at run time to the graphics card, anew whenever they change.</summary>
sealed unsafe class CardTextures
{
    const int MINIFY = 0x2801,
        MAGNIFY = 0x2800,
        LINEAR = 0x2601;

    readonly Dictionary<Texture, (uint Id, int Version)> m_Known = [];
    readonly List<uint> m_Unneeded = [];

    /// <summary>An empty texture, or one with pixels, smoothed when it is scaled.</summary>
    public static uint Make(int a_Width, int a_Height, void* a_Pixels)
    {
        uint id = Rlgl.LoadTexture(a_Pixels, a_Width, a_Height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(id, MAGNIFY, LINEAR);
        Rlgl.TextureParameters(id, MINIFY, LINEAR);
        return id;
    }

    public uint Find(Texture a_Texture)
    {
        if (a_Texture.Card != 0)
            return a_Texture.Card;
        if (a_Texture.Pixels is not { } pixels)
            return 0;
        bool known = m_Known.TryGetValue(a_Texture, out (uint Id, int Version) kept);
        if (known && kept.Version == a_Texture.Version)
            return kept.Id;
        fixed (byte* data = pixels)
        {
            if (known)
            {
                Rlgl.UpdateTexture(kept.Id, 0, 0, a_Texture.Width, a_Texture.Height, PixelFormat.UncompressedR8G8B8A8, data);
            }
            else
            {
                kept.Id = Make(a_Texture.Width, a_Texture.Height, data);
                a_Texture.Disposed += () => Forget(a_Texture);
            }
        }
        m_Known[a_Texture] = (kept.Id, a_Texture.Version);
        return kept.Id;
    }

    void Forget(Texture a_Texture)
    {
        // Whoever disposes of it may be on any thread; the card answers only to this one.
        lock (m_Unneeded)
        {
            if (m_Known.TryGetValue(a_Texture, out (uint Id, int Version) kept))
                m_Unneeded.Add(kept.Id);
        }

        MainThread.Post(() => m_Known.Remove(a_Texture));
    }

    public void Sweep()
    {
        lock (m_Unneeded)
        {
            foreach (uint id in m_Unneeded)
                Rlgl.UnloadTexture(id);
            m_Unneeded.Clear();
        }
    }
}
