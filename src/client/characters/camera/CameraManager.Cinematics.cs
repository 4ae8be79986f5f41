using VisualEffect;

namespace Mirad;

/// <summary>Lends the main camera to a cinematic and restores it afterwards.</summary>
public sealed partial class CameraManager
{
    // Null while no cinematic has the camera.
    private Lens? _usualLens;
    private int _layersOfCinematic;

    /// <summary>Whether a cinematic has the main camera.</summary>
    public bool IsLent => _usualLens != null;

    /// <summary>What cinematics change about the camera.</summary>
    private readonly record struct Lens(bool Orthographic, float OrthographicSize, float Near, float Far, float Depth, float FieldOfView)
    {
        public static Lens Of(Camera camera) =>
            new(camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far, camera.Depth, camera.FieldOfView);

        public void PutOn(Camera camera) => (camera.Orthographic, camera.OrthographicSize, camera.Near, camera.Far, camera.Depth, camera.FieldOfView)
            = (Orthographic, OrthographicSize, Near, Far, Depth, FieldOfView);
    }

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
        _usualLens ??= Lens.Of(m_mainCamera);
        if (m_cameraControl != null)
        {
            m_cameraControl.Push();
            m_cameraControl.Enabled = false;
        }
        _layersOfCinematic = LayerUtils.Cinematic_Mask | LayerUtils.Scene3DBuildingMask | LayerUtils.GlowEffect_Mask
            | (special ? LayerUtils.Players_Mask : 0);
        ShowLayers();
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
        EnableAssistCamera(Holder.Cinematic, false);
        TakeCameraBack();
        ShowLayers();
        SetCameraLayerCullDistances(DefaultCullDistance);
        ShowPanels(true);
        SetSceneEffects(true);
        StopAllCameraShake();
    }

    private void TakeCameraBack()
    {
        if (m_mainCamera == null || _usualLens is not { } usual) return;
        usual.PutOn(m_mainCamera);
        _usualLens = null;
        // The weather may have changed its reach meanwhile.
        Safely.Run(WeatherManager.Instance.InitSceneWeatherFogSetting);
    }

    private static void SetSceneEffects(bool enable)
    {
        GameSceneManager.Instance.EnableImplementGlow(enable);
        GameSceneManager.Instance.EnableImplementWiggle(enable);
    }
}
