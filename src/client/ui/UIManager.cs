using Common;

namespace Mirad;

/// <summary>Opens, finds, hides and closes every panel by its name, and says when fingers may act.</summary>
public sealed partial class UIManager : Singleton<UIManager>
{
    public const int LayerUI_0 = 0;
    public const int LayerUI_1 = 1;
    public const int LayerUI_2 = 2;
    public const int LayerUI_3 = 3;
    public const int LayerUI_Cinematic = 4;

    /// <summary>Scripts and effects scale by it on screens narrower than the reference one.</summary>
    public static float m_uiVfxScale = 1;

    /// <summary>World units of a canvas unit on a reference screen: cameras see two of them, and panels are 720 high.</summary>
    private const float ReferenceCanvasScale = 1 / 360f;

    private readonly List<CanvasChain> m_listCanvasChains = [];
    private GameObject? m_canvasRoot;
    private float m_canvasScale = 1;
    private float m_canvasScaleFactor = 1;

    /// <summary>Width by height of the screen when the manager was made.</summary>
    public float SceneAspectRatio { get; private set; }

    /// <summary>The screen is wider than the reference one.</summary>
    public bool IsFullScreen { get; private set; }

    /// <summary>The screen's aspect by the reference one.</summary>
    public float ScreenAdjustor { get; private set; }

    public static float UIVfxScale => m_uiVfxScale;

    public override void Initialize() => InitializeCanvas();

    public override void Uninitialize()
    {
        CloseAllScene(true);
        if (m_canvasRoot != null) KivoUtils.DestroyObject(m_canvasRoot);
        m_canvasRoot = null;
        m_listCanvasChains.Clear();
        ClearTransitionSceneCache();
    }

    /// <summary>Null when there is no such layer.</summary>
    public CanvasChain? GetCanvasChain(int index)
    {
        if (index < 0) Log.Error($"There is no camera layer {index}.");
        return index >= 0 && index < m_listCanvasChains.Count ? m_listCanvasChains[index] : null;
    }

    public Camera? GetCameraUI(int index) => GetCanvasChain(index)?.cameraUI;

    public Camera? GetCamera3D(int index) => GetCanvasChain(index)?.camera3D;

    public void SetCameraActive(int index, bool active) => GetCanvasChain(index)?.SetCameraActive(active);

    /// <summary>Switches the cameras of all layers but one.</summary>
    public void SetAllCameraActive(bool active, int index = int.MaxValue)
    {
        for (var i = LayerUI_0; i <= LayerUI_Cinematic; i++)
        {
            if (i != index) SetCameraActive(i, active);
        }
    }

    public float GetCanvasScale() => m_canvasScale == 0 ? ReferenceCanvasScale : m_canvasScale;

    public float GetCanvasScaleFactor()
    {
        if (m_canvasScaleFactor <= 0) m_canvasScaleFactor = 1;
        return m_canvasScaleFactor;
    }

    /// <summary>Switches the interface's own light off.</summary>
    public void SetDefaultUILight()
    {
        var light = m_canvasRoot == null ? null : m_canvasRoot.Transform.Find("UILight");
        if (light != null) light.GameObject.SetActive(false);
    }

    private void InitializeCanvas() => Unbuilt.Report();
}
