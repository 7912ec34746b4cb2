namespace Pobbles.Game;

/// <summary>Widens the camera's field of view in windows narrower than 16:9, so that the whole play area stays visible.</summary>
public sealed class CameraWidthKeeper : Component
{
    const float DESIGN_ASPECT = 16f / 9;

    float m_DesignTangent;

    protected override void OnCreated() => m_DesignTangent = MathF.Tan(float.DegreesToRadians(Get<Camera>()!.FieldOfView / 2));

    protected override void OnFrame()
    {
        Camera camera = Get<Camera>()!;
        float widening = MathF.Max(1, DESIGN_ASPECT / camera.Aspect);
        camera.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(m_DesignTangent * widening));
    }
}
