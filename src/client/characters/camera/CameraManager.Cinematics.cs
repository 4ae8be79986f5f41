using VisualEffect;

namespace Mirad;

/// <summary>Lends the main camera to a cinematic and restores it afterwards.</summary>
public sealed partial class CameraManager
{
    private readonly Stack<SCameraParam> m_cameraParamsStack = new();

    /// <summary>The main camera's render settings, saved while something else changes them.</summary>
    private readonly record struct SCameraParam(
        float fieldOfView, float farClipPlane, float nearClipPlane, int cullingMask, Color backgroundColor, int depthTextureMode,
        ClearFlags clearFlags,
        bool enableTopCamera, bool useManualClear, int assistCullingMask, ClearFlags assistClearFlags);

    /// <param name="special">The cinematic shows the players too.</param>
    public Camera? GetCinematicCamera(bool special)
    {
        SyncStoreCamera();
        UIManager.Instance.SetAllCameraActive(false);
        UIManager.Instance.SetCameraActive(UIManager.LayerUI_Cinematic, true);
        EnableMainCamera(true);
        SetSceneEffects(false);
        if (m_mainCamera == null) return null;
        SetCameraLayerCullDistances(m_mainCamera.Far - 1);
        PushCameraParam();
        if (m_cameraControl != null)
        {
            m_cameraControl.Push();
            m_cameraControl.Enabled = false;
        }
        m_mainCamera.CullingMask = LayerUtils.Cinematic_Mask | LayerUtils.Scene3DBuildingMask | LayerUtils.GlowEffect_Mask
            | (special ? LayerUtils.Players_Mask : 0);
        return m_mainCamera;
    }

    /// <param name="resetPose">Restores the camera's pose at once; otherwise over some seconds.</param>
    public void ResetCameraControl(bool resetPose, float seconds)
    {
        if (m_cameraControl == null) return;
        m_cameraControl.Enabled = true;
        m_cameraControl.Pop(resetPose ? 0 : seconds);
        if (resetPose) RestoreCamera();
    }

    public void ResetCinemaitcCamera()
    {
        PopCameraParam();
        SetCameraLayerCullDistances(UsualCullDistance);
        ShowPanels(true);
        SetSceneEffects(true);
        StopAllCameraShake();
    }

    public void PushCameraParam()
    {
        if (m_mainCamera == null) return;
        m_cameraParamsStack.Push(new(
            m_mainCamera.FieldOfView, m_mainCamera.Far, m_mainCamera.Near, m_mainCamera.CullingMask, m_mainCamera.Background,
            m_mainCamera.DepthTextureMode, m_mainCamera.ClearFlags,
            m_topCamera != null && m_topCamera.GameObject.ActiveSelf, VisualEffectManager.Instance.IsManualClearFlagEnabled,
            m_topCamera != null ? m_topCamera.CullingMask : 0, m_topCamera != null ? m_topCamera.ClearFlags : 0));
    }

    public void PopCameraParam()
    {
        if (m_mainCamera == null || !m_cameraParamsStack.TryPop(out var kept)) return;
        m_mainCamera.Background = kept.backgroundColor;
        m_mainCamera.FieldOfView = kept.fieldOfView;
        m_mainCamera.ClearFlags = kept.clearFlags;
        // A mask that shows next to nothing was set by a temporary effect that will no longer restore it.
        var shows = kept.cullingMask != LayerUtils.Nothing_Mask && kept.cullingMask != LayerUtils.None_Mask
            && kept.cullingMask != LayerUtils.VFX_Mask;
        m_mainCamera.CullingMask = shows ? kept.cullingMask : LayerUtils.Scene3DObjectMask;
        m_mainCamera.Far = kept.farClipPlane;
        m_mainCamera.Near = kept.nearClipPlane;
        m_mainCamera.DepthTextureMode = kept.depthTextureMode;
        VisualEffectManager.Instance.EnableManualClearFlag(kept.useManualClear);
        if (m_topCamera != null)
        {
            m_topCamera.GameObject.SetActive(kept.enableTopCamera);
            m_topCamera.CullingMask = kept.assistCullingMask;
            m_topCamera.ClearFlags = kept.assistClearFlags;
        }
        if (m_cameraParamsStack.Count == 0) Safely.Run(WeatherManager.Instance.InitSceneWeatherFogSetting);
    }

    private static void SetSceneEffects(bool enable)
    {
        GameSceneManager.Instance.EnableImplementGlow(enable);
        GameSceneManager.Instance.EnableImplementWiggle(enable);
    }
}
