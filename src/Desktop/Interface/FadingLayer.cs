using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>
/// A window-sized render target for groups that fade as one image. It is freed when it has not been used for a while.
/// </summary>
sealed class FadingLayer
{
    const int KEEP_MILLISECONDS = 2000;

    RenderTexture2D m_Target;
    long m_LastUse;

    public long Bytes => m_Target.Texture.Width * m_Target.Texture.Height * 4L;

    public void Begin(int a_Width, int a_Height)
    {
        m_LastUse = Environment.TickCount64;
        if ((m_Target.Texture.Width, m_Target.Texture.Height) != (a_Width, a_Height))
        {
            Free();
            m_Target = Gpu.MakeTarget(a_Width, a_Height);
        }
        Rlgl.EnableFramebuffer(m_Target.Id);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    public uint End()
    {
        Rlgl.DisableFramebuffer();
        return m_Target.Texture.Id;
    }

    public void Sweep()
    {
        if (m_Target.Id != 0 && Environment.TickCount64 - m_LastUse > KEEP_MILLISECONDS)
            Free();
    }

    void Free()
    {
        if (m_Target.Id != 0)
            Raylib.UnloadRenderTexture(m_Target);
        m_Target = default;
    }
}
