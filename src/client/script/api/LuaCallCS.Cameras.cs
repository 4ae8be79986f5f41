using Common;
using Curves3D;

namespace Mirad;

/// <summary>The cameras of the world and of full-screen views.</summary>
public static partial class LuaCallCS
{
    private const int CameraOfWorld = -1;
    private const string TouchShield = "DragonUnHitPanel";
    private const int OrderOfTouchShield = 2000;

    /// <summary>The name of the last curve that was read.</summary>
    public static string? _canvesName;
    public static CurvesData? _canves;

    /// <summary>Only stored for scripts, which use it while a full-screen view is open.</summary>
    public static List<string> ignoreNames = [];

    /// <summary>The map on which a view of a character has begun.</summary>
    private static MapsettingData? _viewedOn;

    public static void StopCameraControl() => CameraManager.Instance.EnableCameraControl(false);

    public static Transform? GetDragonGod3DTrans() => GameSceneManager.Instance.SceneDragonRoot;

    /// <summary>Enables the sway of a camera, as used when viewing a character.</summary>
    /// <param name="cameraIndex">A UI layer, or -1 for the world.</param>
    public static void EnableCameraMove(int cameraIndex, bool enable)
    {
        var camera = cameraIndex == CameraOfWorld ? CameraManager.Instance.mainCamera : UIManager.Instance.GetCamera3D(cameraIndex);
        if (camera == null) return;
        var control = camera.GameObject.GetOrAdd<CameraControl>();
        if (enable)
        {
            var tuning = GameConfigManager.Instance;
            CameraManager.Instance.SyncStoreCamera();
            _viewedOn = Scene.mapsettingData;
            control.Enabled = true;
            control.SetPositionAnimationCurve(tuning.m_uiCharacterCameraXCurve, tuning.m_uiCharacterCameraYCurve, tuning.m_uiCharacterCameraZCurve,
                tuning.m_uiCharacterCameraRXCurve, tuning.m_uiCharacterCameraRYCurve, ended: null, loop: true, revert: false);
            return;
        }
        // The next map has its own place and lens for the camera.
        if (_viewedOn is not null && _viewedOn == Scene.mapsettingData) CameraManager.Instance.RestoreCamera();
        _viewedOn = null;
        // Also puts the camera back.
        control.SetMotion_Off(CAMERA_MOTION.ANIMATION_CURVE);
        if (cameraIndex != CameraOfWorld)
        {
            control.Enabled = false;
            return;
        }
        control.SetMotion_Off(CAMERA_MOTION.ANIMATION_FOLLOW);
        control.SetMotion_On(CAMERA_MOTION.SIMPLE_FOLLOW);
    }

    /// <summary>Disables the world and its UI for a full-screen view, or enables them again.</summary>
    public static void SetSceneCameraActive(bool bUI0Active)
    {
        if (UIManager.Instance.GetCanvasChain(UIManager.LayerUI_0) != null)
        {
            KivoUtils.SetActiveSelf(UIManager.Instance.GetCameraUI(UIManager.LayerUI_0).OrNull()?.GameObject, bUI0Active);
            CameraManager.Instance.EnableMainCamera(bUI0Active);
            if (bUI0Active) TryCloseUIScene(TouchShield);
            else TryOpenUIScene(TouchShield, OrderOfTouchShield, "");
            SinglePanelManger.Instance.inputControlPanel.OrNull()?.EnableDrag(bUI0Active);
        }
        if (!bUI0Active) return;
        ignoreNames = [];
        GameSceneManager.Instance.SwitchDefaultSceneLevel();
    }

    /// <summary>The value of a key of a stored curve.</summary>
    public static float GetCanvesValue(string name, int index)
    {
        if (name != _canvesName || _canves == null)
            (_canvesName, _canves) = (name, CurvesPlayer.Instance.GetCurvesData(name));
        return (_canves ?? throw new ArgumentException($"There is no curve \"{name}\".")).GetNode(index, 0).Position.y;
    }
}
