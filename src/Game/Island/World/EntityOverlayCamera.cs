using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// An off-screen stage with its own layer and a camera that renders it to a texture, so that 3D objects can be shown between
/// UI elements. Each view has its own.
/// </summary>
public sealed class EntityOverlayCamera : Component
{
    static int s_StageCount;

    SceneObject m_EntityParentTransform;
    Camera m_Camera;

    /// <summary>In degrees. Narrow, so that models at the sides are not distorted by perspective.</summary>
    [Authored]
    float m_DefaultCameraFOV = 10;

    static EntityOverlayCamera() => Statics.OnReset(() => s_StageCount = 0);

    public Camera Camera => m_Camera;

    /// <summary>Creates a stage that lives as long as the view's scene.</summary>
    public static EntityOverlayCamera CreateFor(SceneObject a_View)
    {
        EntityOverlayCamera stage = Templates.Make<EntityOverlayCamera>();
        SceneObject root = a_View;
        while (root.Parent != null)
            root = root.Parent;
        stage.Owner.KeepAcrossScenes = root.KeepAcrossScenes;
        return stage;
    }

    protected override void OnCreated()
    {
        m_Camera.Layers = $"EntityStage{++s_StageCount}";
        m_Camera.Enabled = false;
        ResetCameraToDefault();
    }

    protected override void OnDestroyed() => m_Camera.Target?.Dispose();

    public void EnableCamera() => SetCameraEnabled(true);

    public void DisableCamera() => SetCameraEnabled(false);

    public void SetCameraFOV(float a_Degrees) => m_Camera.FieldOfView = a_Degrees;

    public void ResetCameraToDefault() => SetCameraFOV(m_DefaultCameraFOV);

    /// <summary>Moves an object to the stage's origin and onto its layer.</summary>
    public void AttachTransformAsChild(SceneObject a_Object)
    {
        a_Object.SetParent(m_EntityParentTransform, false);
        a_Object.ResetLocalPositionScaleRotation();
        a_Object.SetLayerRecursively(m_Camera.Layers);
    }

    /// <summary>Turns an object on a stage towards the camera, and then further by an angle in degrees.</summary>
    public static void FaceCamera(SceneObject a_Object, float a_Turn)
    {
        // The camera looks along +Z. So do creatures, while buildings and props face the other way.
        bool facesAway = a_Object.Below<Model>(true)?.Shape is { Walks: true };
        float degrees = (facesAway ? 180 : 0) + a_Turn;
        a_Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
    }

    /// <summary>Places the camera so that it sees a height in world units round a point of the stage.</summary>
    /// <param name="a_Tilt">The downward pitch in degrees.</param>
    public void Aim(Vector3 a_Centre, float a_Height, float a_Tilt)
    {
        float tilt = float.DegreesToRadians(a_Tilt);
        float distance = a_Height / 2 / MathF.Tan(float.DegreesToRadians(m_DefaultCameraFOV / 2));
        m_Camera.Owner.LocalPosition = a_Centre + new Vector3(0, MathF.Sin(tilt), -MathF.Cos(tilt)) * distance;
        m_Camera.LookAt(Owner.Position + a_Centre);
    }

    /// <summary>
    /// Renders into the image at the image's size in pixels, while anything on the stage is active. Call it every frame.
    /// </summary>
    public void ShowIn(RawImage a_Image)
    {
        Area area = a_Image.Owner.Rect!.Area;
        int width = (int)MathF.Round(area.Width * Interface.Scale);
        int height = (int)MathF.Round(area.Height * Interface.Scale);
        bool isVisible = width > 0 && height > 0 && m_EntityParentTransform.Children.Any(a_Child => a_Child.Active);
        if (isVisible && (m_Camera.Target?.Width != width || m_Camera.Target.Height != height))
        {
            m_Camera.Target?.Dispose();
            m_Camera.Target = new(width, height);
        }
        SetCameraEnabled(isVisible);
        a_Image.Texture = isVisible ? m_Camera.Target : null;
        // Accessories and effects may have been added since the last frame.
        m_EntityParentTransform.SetLayerRecursively(m_Camera.Layers);
    }

    void SetCameraEnabled(bool a_Enabled)
    {
        if (m_Camera.Enabled == a_Enabled)
            return;
        m_Camera.Enabled = a_Enabled;
        Log.Info(a_Enabled ? "Enabling entity overlay camera" : "Disabling entity overlay camera");
    }
}
