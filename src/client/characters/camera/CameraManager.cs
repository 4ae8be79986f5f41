/*
 * Creates the world's cameras and decides where they stand and which layers they draw. LoadCamera
 * has to come first, as it fills the camera fields. Update moves the main camera by its control,
 * adds the shake to that position and then copies the pose to the top camera, so that both
 * pictures match. ShowLayers derives both culling masks from a cinematic's loan, the open panels
 * and the holds on the top camera, so it has to run after any of them changes.
 */
using Math3d;
using VeRazov;
using VisualEffect;

namespace Mirad;

/// <summary>The cameras of the world. The main one renders it, the top one renders selected layers over it.</summary>
public sealed partial class CameraManager : Singleton<CameraManager>
{
    public const string CameraRootName = "[SceneCameraRoot]";
    public const string SceneCameraName = "[SceneCamera]";
    public const string StoreCameraName = "[StoreCamera]";
    public const string MainCameraObj = "Main Camera";
    public const int MainCameraDepth = 20;
    public const int AssistCameraDepth = 30;
    public const int AssistCameraType_HightLightPlayer = 0;

    private const string MainCameraTag = "MainCamera", SkillEditorCameraName = "Camera";
    private const float DefaultCullDistance = 40;

    private static readonly int People =
        LayerUtils.VFX_Mask | LayerUtils.HightLightPlayer_Mask | LayerUtils.Players_Mask | LayerUtils.GlowEffect_Mask;

    private readonly ViewFrustum m_viewFrustum = new();
    /// <summary>
    /// Keeps a hold per Holder, so that the weather ending its need doesn't take the top camera
    /// from a cast that still needs it.
    /// </summary>
    private readonly Hold _peopleApart = new();
    /// <summary>
    /// Doubles as the mark that the cameras exist: Uninitialize sets it to null, so that the next
    /// LoadCamera creates them again. It stays null in the skill editor.
    /// </summary>
    private Transform? m_cameraRoot;
    private Camera? m_mainCamera, m_storeCamera, m_topCamera;
    private CameraControl? m_cameraControl;
    private CameraShaker? m_cameraShaker;
    private bool m_useUnscaledeltaTime;

    public Camera? mainCamera => m_mainCamera;
    public CameraControl? cameraControl => m_cameraControl;

    /// <summary>Null while the main camera draws everybody.</summary>
    public Camera? topCamera => m_topCamera.OrNull() is { IsActiveAndEnabled: true } camera ? camera : null;

    /// <summary>The layers in a camera's picture, with those that the top camera adds to the main one's.</summary>
    internal int LayersSeenBy(Camera camera) =>
        camera == m_mainCamera && topCamera != null ? camera.CullingMask | topCamera.CullingMask : camera.CullingMask;

    /// <summary>Creates the cameras once. A scene's own camera only defines the main one's initial position.</summary>
    public void LoadCamera()
    {
        if (ClientProxy.UseSkillEditor)
        {
            TakeSkillEditorCamera();
            return;
        }
        CheckCamera();
        if (m_cameraRoot == null) CreateCameras();
        // The created camera is named SceneCameraName, so this search finds the scene's own camera
        // and not that one.
        var own = GameObject.Find(MainCameraObj);
        if (own != null)
        {
            Common.KivoUtils.CopyCamera(own.Get<Camera>(), m_mainCamera, includeBackground: true);
            EngineObject.Destroy(own);
        }
        SetCameraLayerCullDistances(DefaultCullDistance);
    }

    /// <summary>Takes back what the weather and the own camera of a level have changed.</summary>
    public void ForgetLevel()
    {
        if (m_mainCamera == null) return;
        m_mainCamera.FieldOfView = CameraConfig.fieldOfView;
        SetCameraFarClipPlane(CameraConfig.cameraFarPlane);
        SetCameraBackgroundColor(CameraConfig.background);
    }

    public override void Uninitialize()
    {
        // The skill editor's camera isn't below the root, so it has to be destroyed by itself.
        if (m_mainCamera != null) EngineObject.Destroy(m_mainCamera.GameObject);
        if (m_cameraRoot != null) EngineObject.Destroy(m_cameraRoot.GameObject);
        m_cameraRoot = null;
    }

    private void CreateCameras()
    {
        m_cameraRoot = new GameObject(CameraRootName).Transform;
        m_cameraRoot.SetParent(Common.Root.ProgramRoot, false);

        m_mainCamera = CreateCamera(SceneCameraName, MainCameraDepth);
        m_mainCamera.Near = CameraConfig.cameraNearPlane;
        ForgetLevel();
        EquipMainCamera(m_mainCamera);

        m_storeCamera = CreateCamera(StoreCameraName, MainCameraDepth);
        // Inactive, because it only stores settings and must not draw at the same depth as the
        // main camera.
        m_storeCamera.GameObject.SetActive(false);
        SyncStoreCamera();
        EnableMainCamera(false);

        m_topCamera = CreateCamera("[SceneTopCamera]", AssistCameraDepth);
        m_topCamera.ClearFlags = ClearFlags.Nothing;
        // Runs again because the call in EquipMainCamera came before the top camera existed; this
        // one sets its mask and switches it off while nobody holds it.
        ShowLayers();
    }

    // The skill editor's scene contains its own camera.
    private void TakeSkillEditorCamera()
    {
        if (GameObject.Find(SkillEditorCameraName).OrNull() is not { } own) return;
        Common.KivoUtils.Reset(own.Transform);
        m_mainCamera = own.GetOrAdd<Camera>();
        EquipMainCamera(m_mainCamera);
    }

    /// <summary>
    /// ShowLayers reads the field and not the parameter, so callers assign m_mainCamera before.
    /// </summary>
    private void EquipMainCamera(Camera camera)
    {
        camera.GameObject.Tag = MainCameraTag;
        camera.ClearFlags = ClearFlags.Color;
        ShowLayers();
        m_cameraControl = camera.GameObject.GetOrAdd<CameraControl>();
        m_cameraShaker = new(camera.Transform);
        VisualEffectManager.Instance.Init(camera);
        VisualEffectManager.Instance.StopAllEffect((int)CVisualEffectType.None);
    }

    private Camera CreateCamera(string name, int depth)
    {
        var camera = new GameObject(name).Add<Camera>();
        camera.Transform.SetParent(m_cameraRoot, false);
        camera.Depth = depth;
        return camera;
    }

    public void Update(float dt)
    {
        // Replaces the passed time for the control and the shakes alike, which then run on at
        // normal speed while the game's time is slowed or stopped.
        if (m_useUnscaledeltaTime) dt = Clock.UnscaledDelta;
        if (m_cameraControl != null)
        {
            FollowNewBody();
            m_cameraControl.ImpletmentUpdate(dt);
        }
        m_cameraShaker?.Update(dt);
        // Comes before SyncCameras, which skips an inactive top camera: if the weather's colour
        // correction switches it on now, it gets its pose in the same frame.
        EnableAssistCamera(Holder.Weather, VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.ColorCorrection));
        SyncCameras();
    }

    public void EnableUseUnscaleDeltaTime(bool enable) => m_useUnscaledeltaTime = enable;

    public void EnableMainCamera(bool enable)
    {
        if (m_mainCamera == null) return;
        // Has to be read before the next lines switch the camera on; afterwards it would be false
        // every time.
        var returns = enable && !m_mainCamera.Enabled;
        m_mainCamera.GameObject.SetActive(enable);
        m_mainCamera.Enabled = enable;
        // Without its camera the picture has lost its colours.
        if (returns) GameSceneManager.Instance.ShowLight();
        if (!enable) VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Fade, false);
    }

    public void EnableCameraControl(bool enable)
    {
        if (m_cameraControl != null) m_cameraControl.SetMotion(CAMERA_MOTION.STOP, !enable);
    }

    public void SetCameraBackgroundColor(Color color)
    {
        if (m_mainCamera != null) m_mainCamera.Background = color;
        if (m_topCamera != null) m_topCamera.Background = color;
    }

    public void SetCameraFarClipPlane(float distance)
    {
        if (distance <= 0) return;
        if (m_mainCamera != null) m_mainCamera.Far = distance;
        if (m_topCamera != null) m_topCamera.Far = distance;
    }

    /// <summary>Beyond this distance scenery and glow are culled; everything else is visible up to the far plane.</summary>
    public void SetCameraLayerCullDistances(float distance)
    {
        if (StateMachine.Instance.CurrentState() is not { } state || state.IsKindOf((int)GameStateKind.LuaExecState))
            return;
        // One entry per layer; those left at zero have no limit but the far plane. With a distance
        // of 40, glow at 50 is culled, while a player there is drawn if the far plane lies beyond.
        var distances = new float[LayerUtils.LayerMaxNum];
        distances[LayerUtils.Default] = distances[LayerUtils.OnTerrainObjs] = distances[LayerUtils.GlowEffect] = distance;
        if (m_mainCamera != null) m_mainCamera.LayerCullDistances = distances;
        if (m_topCamera != null) m_topCamera.LayerCullDistances = distances;
    }

    /// <summary>
    /// Saves the main camera's state. RestoreCamera brings back the latest save, so a second call
    /// overwrites the first.
    /// </summary>
    public void SyncStoreCamera() => Common.KivoUtils.CopyCamera(m_mainCamera, m_storeCamera);

    public void RestoreCamera() => Common.KivoUtils.CopyCamera(m_storeCamera, m_mainCamera);

    public void SyncCameras()
    {
        if (m_topCamera != null && m_topCamera.GameObject.ActiveSelf)
            Common.KivoUtils.CopyCameraTranformFovClipPlane(m_mainCamera, m_topCamera);
    }

    /// <summary>Places the audio listener at the player, not at a camera.</summary>
    public void CheckCamera()
    {
        foreach (var camera in EngineObject.FindAllOfType<Camera>())
        {
            var listener = camera.Get<SoundListener>();
            if (listener != null) listener.Enabled = false;
        }
    }

    /// <summary>Resets the camera to its normal rendering of the world.</summary>
    /// <param name="uiOn">Shows the panels.</param>
    public void ResetCamera(bool uiOn)
    {
        ShowPanels(uiOn);
        StopAllCameraShake();
        // Comes before ShowLayers, since it ends the loan that IsLent reports; in the other order
        // the cinematic's layers would stay.
        TakeCameraBack();
        ShowLayers();
        if (m_cameraControl == null) return;
        m_cameraControl.Enabled = true;
        m_cameraControl.Clear();
    }

    /// <summary>Lets the top camera draw players, effects and glow over everything else, as long as anybody needs it.</summary>
    public void EnableAssistCamera(Holder who, bool enable)
    {
        if (_peopleApart.IsHeldBy(who) == enable) return;
        _peopleApart.Set(who, enable);
        ShowLayers();
    }

    /// <summary>Gives each camera the layers that follow from what goes on, so that nobody has to remember what was there before.</summary>
    public void ShowLayers()
    {
        if (m_mainCamera == null) return;
        var seen = IsLent ? _layersOfCinematic
            : UIManager.Instance.HasHideCharactersSceneOpen ? LayerUtils.None_Mask : LayerUtils.Scene3DObjectMask;
        // The weather changes the colours of a cinematic's actors too.
        var apart = m_topCamera != null && (IsLent ? _peopleApart.IsHeldBy(Holder.Cinematic | Holder.Cast) : _peopleApart.IsHeld);
        // Drawn by both cameras, the people would appear twice, so the main one leaves them out.
        m_mainCamera.CullingMask = apart ? seen & ~People : seen;
        if (m_topCamera == null) return;
        // The & binds first: of the people's layers those in seen remain, then the highlight layer
        // is added. Players that a cinematic leaves out therefore don't come back through the top
        // camera.
        m_topCamera.CullingMask = seen == LayerUtils.None_Mask ? seen : seen & People | LayerUtils.HightLightPlayer_Mask;
        m_topCamera.GameObject.SetActive(apart);
    }

    /// <summary>
    /// Hands out the same object on every call and refills it, so a caller that keeps it sees later
    /// values. Without a main camera it holds what the last call left.
    /// </summary>
    public ViewFrustum GetViewFrustum()
    {
        if (m_mainCamera == null) return m_viewFrustum;
        m_viewFrustum.cameraPosition = m_mainCamera.Transform.Position;
        m_viewFrustum.SetFrom(m_mainCamera.Projection * m_mainCamera.View, m_mainCamera.Orthographic);
        return m_viewFrustum;
    }

    /// <summary>
    /// The power is the data's value times the scale: 0.5 with a scale of 2 gives 1. If a series of
    /// shakes is running, its current shake is cut short and the rest follows once this one is
    /// over.
    /// </summary>
    public void DoCameraShake(HitShake shake, Curve? curve, float scale, int count, float interval) =>
        m_cameraShaker?.AddTask(new(shake.m_type, curve ?? GameConfigManager.Instance.GetShakeCurve(shake.m_shakeID), shake.m_shakeTime)
        {
            power = shake.m_shakePower * scale, shakeCount = count, shakeInternalTime = interval,
        });

    /// <summary>
    /// A null curve gives no movement, as it samples to 0. Three shakes of 0.2 seconds with an
    /// interval of 0.1 take about 0.8 seconds, and the sound starts with each shake.
    /// </summary>
    public void DoCameraShake(CameraShaker.Type type, Curve? curve, string sound, float seconds, int count, float interval) =>
        m_cameraShaker?.AddTask(new(type, curve, seconds) { shakeSound = sound, shakeCount = count, shakeInternalTime = interval });

    /// <summary>For whoever moves the camera on from where it is.</summary>
    internal void SteadyCamera() => m_cameraShaker?.Steady();

    public void StopAllCameraShake() => m_cameraShaker?.StopShake();

    private static void ShowPanels(bool show)
    {
        // The cinematic layer comes second, so that it ends up off even when all cameras are
        // shown.
        UIManager.Instance.SetAllCameraActive(show);
        UIManager.Instance.SetCameraActive(UIManager.LayerUI_Cinematic, false);
    }
}
