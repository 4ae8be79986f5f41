namespace Mirad;

/// <summary>Leads the camera behind its target.</summary>
public partial class CameraControl : Behaviour
{
    public void ImpletmentUpdate(float dt) => Unbuilt.Report();
    public void SetCameraInterpolateInfo(float distance, float pitch, float yaw, float seconds) => Unbuilt.Report();
}
