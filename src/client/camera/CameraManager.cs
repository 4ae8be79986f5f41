/*
 * Answers each method call with Unbuilt.Report, without passing on the arguments or keeping any
 * state, so no call here depends on an earlier one. The methods with a result return what the
 * generic Unbuilt.Report yields for their type.
 */
using Math3d;
using VeRazov;

namespace Mirad;

/// <summary>The camera that shows the world.</summary>
public partial class CameraManager : Singleton<CameraManager>
{
    /// <summary>
    /// Null on each read, even after LoadCamera, so callers have to test for it.
    /// </summary>
    public Camera? mainCamera => null;
    public CameraControl? cameraControl => null;
    public void LoadCamera() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void EnableMainCamera(bool enable) => Unbuilt.Report();
    public void EnableCameraControl(bool enable) => Unbuilt.Report();
    public void EnableAssistCamera(int index) => Unbuilt.Report();
    public void SetCameraLayerCullDistances(float distance) => Unbuilt.Report();
    public void SetCameraControl(CameraControlModifyType type, float seconds) => Unbuilt.Report();
    public void SetCameraTarget(Character target, bool atOnce) => Unbuilt.Report();
    public void ResetCameraTarget() => Unbuilt.Report();
    public void SetFollowDefaultTarget(bool follow) => Unbuilt.Report();
    public void SetFollowScale(float scale) => Unbuilt.Report();
    /// <summary>The code of whom the camera follows.</summary>
    public ulong GetCameraTarget() => Unbuilt.Report<ulong>();
    public ViewFrustum? GetViewFrustum() => Unbuilt.Report<ViewFrustum?>();
    public void ResetCamera(bool unload) => Unbuilt.Report();
    public void DoCameraShake(Curve curve, string sound, float seconds, int count, float interval) => Unbuilt.Report();
    public void StopCameraShake() => Unbuilt.Report();
    /// <summary>
    /// Neither keeps nor invokes done, so a caller can't rely on this call to continue its own
    /// sequence.
    /// </summary>
    public void PlayHorizontalCurve(Curve? curve, bool revert, Action? done) => Unbuilt.Report();
}
