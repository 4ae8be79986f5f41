using Common;

namespace Mirad;

/// <summary>Calls a script function when a model in a panel is tapped, and can dissolve a glow over the model.</summary>
public sealed class UICubeEventListener : Behaviour
{
    /// <summary>Meshes at deeper levels are decoration and ignore taps.</summary>
    private const int MeshDepth = 3;

    /// <summary>The camera for all such models; the last one set is used.</summary>
    private static GameObject? sceneCameraObj;

    public bool enableTouch = true;

    private LuaFunction? mCallFunc;
    private CubeMaterialDeal? mCubeMaterail;
    private bool bTouched;

    public void InitEventData(GameObject? cameraObj, LuaFunction? func) => (sceneCameraObj, mCallFunc) = (cameraObj, func);

    public void AddOneRenderMaterail(string materialName) => (mCubeMaterail ??= new()).AddOneRenderMaterial(GameObject, materialName);

    public void RemoveAddMaterail() => mCubeMaterail?.DestoryAddMaterail();

    public void MateralStartDissolve() => mCubeMaterail?.StartDissolve = true;

    public void MateralStopDissolve() => mCubeMaterail?.StartDissolve = false;

    protected override void OnEnabled()
    {
        Gestures.FingerDown += OnFingerDown;
        Gestures.FingerUp += OnFingerUp;
    }

    protected override void OnDisabled()
    {
        Gestures.FingerDown -= OnFingerDown;
        Gestures.FingerUp -= OnFingerUp;
        RemoveAddMaterail();
    }

    protected override void OnFrame() => mCubeMaterail?.UpdateDissolveDeal(Clock.Delta);

    private void OnFingerDown(int finger, Vector2 screen) =>
        bTouched = enableTouch && !(UIClickEffect.Instance.CheckHitUI(finger, out var pressed) && pressed != null);

    private void OnFingerUp(int finger, Vector2 screen, float held)
    {
        if (!bTouched || sceneCameraObj == null || !sceneCameraObj.ActiveInHierarchy) return;
        bTouched = false;
        if (sceneCameraObj.Get<Camera>() is { } camera && IsHitBy(camera.ScreenToRay(screen))) mCallFunc?.Tell();
    }

    private bool IsHitBy(Ray ray) =>
        KivoUtils.GetComponentsInChildren<MeshRenderer>(Transform, MeshDepth).Any(mesh => mesh.Bounds.IntersectRay(ray, out _));
}
