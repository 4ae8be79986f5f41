using System.Collections;
using Common;

namespace Mirad;

/// <summary>Opens, finds, hides and closes every panel by its name, and decides when touch input is enabled.</summary>
public sealed partial class UIManager : Singleton<UIManager>
{
    public const int LayerUI_0 = 0;
    public const int LayerUI_1 = 1;
    public const int LayerUI_2 = 2;
    public const int LayerUI_3 = 3;
    public const int LayerUI_Cinematic = 4;

    /// <summary>The scale of effects on screens that are narrower than the reference screen; scripts use it too.</summary>
    public static float m_uiVfxScale = 1;

    /// <summary>World units per canvas unit on the reference screen: cameras see 2 units, and panels are 720 high.</summary>
    private const float ReferenceCanvasScale = 1 / 360f;

    private const string CanvasRootTemplate = "Default/UI/CanvasRoot";

    /// <summary>Frames after which the canvases have their final size.</summary>
    private const int FramesUntilMeasured = 5;

    private readonly List<CanvasChain> m_listCanvasChains = [];
    private GameObject? m_canvasRoot;
    private GameObject? m_canvasChainRoots;
    private EventSystem? m_eventSystem;
    private float m_canvasScale = 1;
    private float m_canvasScaleFactor = 1;
    private Resolution _measured;

    /// <summary>The questions in all message boxes.</summary>
    public QuestionQueue Questions { get; } = new();

    /// <summary>Width by height of the screen.</summary>
    public float SceneAspectRatio { get; private set; }

    /// <summary>True if the screen is wider than the reference screen.</summary>
    public bool IsFullScreen { get; private set; }

    /// <summary>The screen's aspect ratio relative to the reference screen's.</summary>
    public float ScreenAdjustor { get; private set; }

    /// <summary>Converts a position that was scaled by the screen's width to canvas units, which a wide screen scales by its height.</summary>
    public float WideScreenFactor => IsFullScreen ? ScreenAdjustor : 1;

    public static float UIVfxScale => m_uiVfxScale;

    public override void Initialize() => InitializeCanvas();

    public override void Uninitialize()
    {
        CloseAllScene(true);
        m_mainmenuUIScene = null;
        if (m_canvasRoot != null) KivoUtils.DestroyObject(m_canvasRoot);
        m_canvasRoot = null;
        m_listCanvasChains.Clear();
        ClearTransitionSceneCache();
    }

    /// <summary>Null if there is no such layer.</summary>
    public CanvasChain? GetCanvasChain(int index)
    {
        if (index < 0) Log.Error($"There is no camera layer {index}.");
        return index >= 0 && index < m_listCanvasChains.Count ? m_listCanvasChains[index] : null;
    }

    public Camera? GetCameraUI(int index) => GetCanvasChain(index)?.cameraUI;

    public Camera? GetCamera3D(int index) => GetCanvasChain(index)?.camera3D;

    public void SetCameraActive(int index, bool active) => GetCanvasChain(index)?.SetCameraActive(active);

    /// <summary>Enables or disables the cameras of all layers except one. An open message box stays visible.</summary>
    public void SetAllCameraActive(bool active, int index = int.MaxValue)
    {
        for (var i = LayerUI_0; i <= LayerUI_Cinematic; i++)
        {
            if (i != index) SetCameraActive(i, active);
        }
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.KeepInSight();
    }

    public float GetCanvasScale() => m_canvasScale == 0 ? ReferenceCanvasScale : m_canvasScale;

    public float GetCanvasScaleFactor()
    {
        if (m_canvasScaleFactor <= 0) m_canvasScaleFactor = 1;
        return m_canvasScaleFactor;
    }

    /// <summary>Disables the interface's own light.</summary>
    public void SetDefaultUILight()
    {
        var light = m_canvasRoot == null ? null : m_canvasRoot.Transform.Find("UILight");
        if (light != null) light.GameObject.SetActive(false);
    }

    private void InitializeCanvas()
    {
        InitScreenType();
        if (AssetsUtils.ResourcesLoad(CanvasRootTemplate, AssetsUtils.m_extPrefab) is not GameObject template)
        {
            Log.Error($"There is no interface without the template {CanvasRootTemplate}.");
            return;
        }
        try
        {
            m_canvasRoot = EngineObject.Clone(template);
            m_canvasRoot.Name = "CanvasRoot";
            EngineObject.KeepAcrossLoads(m_canvasRoot);
            InitializeCanvasRoot();
            for (var layer = LayerUI_0; layer <= LayerUI_Cinematic; layer++) CreateNewCanvasChain(layer);
            SetCameraActive(LayerUI_Cinematic, false);
            MeasureCanvas(Root.UILoadingCoro);
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    private void InitScreenType()
    {
        _measured = Screen.Resolution;
        SceneAspectRatio = (float)_measured.Width / _measured.Height;
        ScreenAdjustor = SceneAspectRatio / ScreenConfig.defaultAspectRatio;
        IsFullScreen = SceneAspectRatio > ScreenConfig.defaultAspectRatio;
        m_uiVfxScale = Math.Min(1, ScreenAdjustor);
    }

    /// <summary>Measures the screen again after a change, because a desktop window can be resized at any time.</summary>
    private void FollowScreen()
    {
        if (Screen.Resolution == _measured) return;
        Launcher.Launcher.CheckResoulution();
        InitScreenType();
        foreach (var chain in m_listCanvasChains) chain.FitTo(IsFullScreen);
        // A logout or another map ends the interface's loads, and would leave the old measure.
        MeasureCanvas(Root.coro);
    }

    private void InitializeCanvasRoot()
    {
        var root = m_canvasRoot!.Transform;
        if (root.Find("CanvasChainTemplate") is { } chains) m_canvasChainRoots = chains.GameObject;
        if (root.Find("EventSystem") is not { } events) return;
        m_eventSystem = events.Get<EventSystem>();
        if (m_eventSystem != null) m_eventSystem.Enabled = true;
    }

    private void CreateNewCanvasChain(int layer)
    {
        if (m_canvasChainRoots == null) return;
        var chain = new CanvasChain(m_canvasChainRoots, 2 * layer, IsFullScreen);
        chain.SetParent(m_canvasRoot!.Transform);
        m_listCanvasChains.Add(chain);
    }

    private void MeasureCanvas(RootCoroutine? host) => host.OrNull()?.StartTask(PostFrameGetCanvasScale(FramesUntilMeasured));

    private IEnumerator PostFrameGetCanvasScale(int frames)
    {
        for (var i = 0; i < frames; i++) yield return Wait.EndOfFrame;
        if (GetCanvasChain(LayerUI_0) is not { } chain) yield break;
        m_canvasScale = chain.chainObject.Transform.LocalScale.x;
        m_canvasScaleFactor = m_canvasScale / ReferenceCanvasScale;
    }

    private static void LogException(Exception e) => Log.Exception(e);
}
