using System.Numerics;

namespace Pobbles.Game;

/// <summary>Renders each model once, and keeps the pictures for all menus until the scene ends.</summary>
public sealed class ModelThumbnailCache : BehaviourSingleton<ModelThumbnailCache>
{
    /// <summary>Spreads a full menu over several frames, so that opening it does not stall.</summary>
    const int RENDERS_PER_FRAME = 2;

    /// <summary>In degrees: the camera's downward pitch, and the model's turn away from facing it.</summary>
    const float PITCH = 22,
        TURN = 20;

    /// <summary>The picture's size relative to the model's.</summary>
    const float MARGIN = 1.08f;

    readonly Dictionary<(string Model, int Level, string Palette, int Pixels), Texture> m_Pictures = [];
    EntityOverlayCamera m_Stage;
    float m_InterfaceScale;
    int m_RendersLeft = RENDERS_PER_FRAME;

    /// <summary>Returns null while the model is still being built or this frame has rendered enough; ask again next frame.</summary>
    /// <param name="a_Pixels">The width and height at which the picture is shown. At any other size it looks soft or jagged.</param>
    public Texture? GetPicture(string a_Model, int a_Level, string a_Palette, int a_Pixels)
    {
        if (m_Pictures.TryGetValue((a_Model, a_Level, a_Palette, a_Pixels), out Texture? picture))
            return picture;
        Task<Shape> usual = ModelLibrary.Current.Get(a_Model, a_Palette, a_Level);
        Task<Shape> shown = ModelLibrary.Current.Get(a_Model, a_Palette, a_Level, ModelLibrary.GapForPicture(a_Pixels));
        if (!usual.IsCompleted || !shown.IsCompleted || m_RendersLeft == 0)
            return null;
        m_RendersLeft--;
        return m_Pictures[(a_Model, a_Level, a_Palette, a_Pixels)] = Render(a_Model, a_Level, a_Palette, a_Pixels);
    }

    protected override void OnFrame()
    {
        m_RendersLeft = RENDERS_PER_FRAME;
        // After the window has been resized, no picture has the right size.
        if (m_InterfaceScale != Interface.Scale)
            DisposePictures();
        m_InterfaceScale = Interface.Scale;
    }

    protected override void OnDestroyed() => DisposePictures();

    void DisposePictures()
    {
        foreach (Texture picture in m_Pictures.Values)
            picture.Dispose();
        m_Pictures.Clear();
    }

    Texture Render(string a_Model, int a_Level, string a_Palette, int a_Pixels)
    {
        Model model = new SceneObject(a_Model).Add<Model>();
        model.Palette = a_Palette;
        model.Level = a_Level;
        model.Name = a_Model;
        m_Stage.AttachTransformAsChild(model.Owner);
        AimAt(model);
        EntityOverlayCamera.FaceCamera(model.Owner, TURN);
        Texture picture = new(a_Pixels, a_Pixels);
        m_Stage.Camera.Render(picture);
        model.Owner.DestroyNow();
        return picture;
    }

    /// <summary>Fits the upright cylinder round the model, which is the same however the model is turned.</summary>
    void AimAt(Model a_Model)
    {
        (Vector3 low, Vector3 high) = a_Model.Bounds;
        low -= m_Stage.Owner.Position;
        high -= m_Stage.Owner.Position;
        Vector3 reach = Vector3.Max(Vector3.Abs(low), Vector3.Abs(high));
        float width = 2.2f * MathF.Max(reach.X, reach.Z);
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(PITCH));
        // Models narrow towards the top, so only the near half of the base adds to the height in the picture.
        float baseDepth = width / 2 * sin;
        float top = MathF.Max((high.Y - low.Y) * cos + baseDepth / 3, baseDepth);
        Vector3 centre = new(0, low.Y + (top - baseDepth) / 2 / cos, 0);
        m_Stage.Aim(centre, MathF.Max(width, top + baseDepth) * MARGIN, PITCH);
    }
}
