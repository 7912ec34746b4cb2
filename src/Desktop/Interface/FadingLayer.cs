using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>
/// A window-sized render target for groups that fade as one image. It is freed when it has not been used for a while.
/// </summary>
sealed unsafe class FadingLayer
{
    const int KEEP_MILLISECONDS = 2000;

    uint m_Buffer,
        m_Texture;
    int m_Width,
        m_Height;
    long m_LastUse;

    public long Bytes => m_Texture == 0 ? 0 : m_Width * m_Height * 4L;

    public void Begin(int a_Width, int a_Height)
    {
        m_LastUse = Environment.TickCount64;
        if ((m_Width, m_Height) != (a_Width, a_Height) || m_Buffer == 0)
        {
            Free();
            m_Width = a_Width;
            m_Height = a_Height;
            m_Buffer = Rlgl.LoadFramebuffer();
            m_Texture = GpuTextures.Make(a_Width, a_Height, null);
            Rlgl.FramebufferAttach(
                m_Buffer,
                m_Texture,
                FramebufferAttachType.ColorChannel0,
                FramebufferAttachTextureType.Texture2D,
                0
            );
        }
        Rlgl.EnableFramebuffer(m_Buffer);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    public uint End()
    {
        Rlgl.DisableFramebuffer();
        return m_Texture;
    }

    public void Sweep()
    {
        if (m_Buffer != 0 && Environment.TickCount64 - m_LastUse > KEEP_MILLISECONDS)
            Free();
    }

    void Free()
    {
        if (m_Buffer == 0)
            return;
        Rlgl.UnloadFramebuffer(m_Buffer);
        Rlgl.UnloadTexture(m_Texture);
        m_Buffer = m_Texture = 0;
    }
}
