using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>Uploads run-time textures to the GPU, and again whenever their version changes.</summary>
sealed unsafe class GpuTextures
{
    const int MINIFY = 0x2801,
        MAGNIFY = 0x2800,
        LINEAR = 0x2601;

    readonly Dictionary<Texture, (uint Id, int Version)> m_Uploaded = [];
    readonly List<uint> m_PendingUnloads = [];

    /// <summary>Creates a GPU texture with linear filtering. Null pixels leave it uninitialised.</summary>
    public static uint Make(int a_Width, int a_Height, void* a_Pixels)
    {
        uint id = Rlgl.LoadTexture(a_Pixels, a_Width, a_Height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.TextureParameters(id, MAGNIFY, LINEAR);
        Rlgl.TextureParameters(id, MINIFY, LINEAR);
        return id;
    }

    public uint Find(Texture a_Texture)
    {
        if (a_Texture.GpuId != 0)
            return a_Texture.GpuId;
        if (a_Texture.Pixels is not { } pixels)
            return 0;
        bool known = m_Uploaded.TryGetValue(a_Texture, out (uint Id, int Version) entry);
        if (known && entry.Version == a_Texture.Version)
            return entry.Id;
        fixed (byte* data = pixels)
        {
            if (known)
            {
                Rlgl.UpdateTexture(entry.Id, 0, 0, a_Texture.Width, a_Texture.Height, PixelFormat.UncompressedR8G8B8A8, data);
            }
            else
            {
                entry.Id = Make(a_Texture.Width, a_Texture.Height, data);
                a_Texture.Disposed += () => QueueUnload(a_Texture);
            }
        }
        m_Uploaded[a_Texture] = (entry.Id, a_Texture.Version);
        return entry.Id;
    }

    void QueueUnload(Texture a_Texture)
    {
        // Dispose may run on any thread, but GPU calls need the main thread, so Sweep unloads the texture later.
        lock (m_PendingUnloads)
        {
            if (m_Uploaded.TryGetValue(a_Texture, out (uint Id, int Version) entry))
                m_PendingUnloads.Add(entry.Id);
        }

        MainThread.Post(() => m_Uploaded.Remove(a_Texture));
    }

    public void Sweep()
    {
        lock (m_PendingUnloads)
        {
            foreach (uint id in m_PendingUnloads)
                Rlgl.UnloadTexture(id);
            m_PendingUnloads.Clear();
        }
    }
}
