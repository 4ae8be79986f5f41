using Common;

namespace Mirad;

/// <summary>A camera layer: a canvas with its own camera, and a second camera for the models in its panels.</summary>
public sealed class CanvasChain
{
    private const int CanvasDefaultStartDepth = 50;

    private readonly CanvasScaler? _scaler;
    private readonly float _templateMatch;
    private int m_transitionCount;

    /// <summary>Creates the layer from its template. The depth is twice the layer's number.</summary>
    public CanvasChain(GameObject template, int depth, bool isWide)
    {
        root = EngineObject.Clone(template);
        root.SetActive(true);
        cameraDepth = depth;
        chainObject = Require("CanvasChain");
        cameraUI = Require("Camera/Camera_UI").GetOrAdd<Camera>();
        camera3D = Require("Camera/Camera_3D").GetOrAdd<Camera>();
        cameraUI.Depth = CanvasDefaultStartDepth + depth;
        cameraUI.CullingMask = 1 << LayerUtils.UILayers[depth];
        camera3D.Depth = CanvasDefaultStartDepth + 1 + depth;
        camera3D.CullingMask = 1 << LayerUtils.UILayers[depth + 1];
        camera3D.ClearFlags = ClearFlags.Nothing;
        // Each panel has its own hit tester.
        if (chainObject.Get<HitTester>() is { } hitTester) hitTester.Enabled = false;
        _scaler = chainObject.Get<CanvasScaler>();
        _templateMatch = _scaler.OrNull()?.Match ?? 0;
        FitTo(isWide);
    }

    /// <summary>Twice the number of the layer: its index in the table of interface layers.</summary>
    public int cameraDepth { get; }

    public GameObject root { get; }

    /// <summary>The parent canvas of the panels.</summary>
    public GameObject chainObject { get; }

    public Camera cameraUI { get; }

    public Camera camera3D { get; }

    /// <summary>Matches the panels' height on a screen that is wider than they are; otherwise uses the template's setting.</summary>
    public void FitTo(bool isWide)
    {
        if (_scaler.OrNull() is { } scaler) scaler.Match = isWide ? 1 : _templateMatch;
    }

    public void SetParent(Transform parent) => root.Transform.SetParent(parent, false);

    public void SetCameraActive(bool active)
    {
        KivoUtils.SetActiveSelf(camera3D.GameObject, active);
        KivoUtils.SetActiveSelf(cameraUI.GameObject, active);
    }

    public void OnTransitionStart(UIScene.TransType type, UIScene scene)
    {
        m_transitionCount++;
        scene.IsTransitionPlaying = true;
    }

    /// <summary>The transition was interrupted; the panel keeps its current state.</summary>
    public void OnTransitionCut(UIScene scene)
    {
        m_transitionCount--;
        scene.IsTransitionPlaying = false;
    }

    public void OnTransitionEnd(UIScene.TransType type, UIScene scene)
    {
        OnTransitionCut(scene);
        if (type is not (UIScene.TransType.TransFrom or UIScene.TransType.TransBackFrom or UIScene.TransType.TransIn))
            return;
        if (!scene.DestroyWhenFinish)
        {
            scene.SetActive(false);
            return;
        }
        if (scene.active)
        {
            scene.Transform.SetParent(null);
            scene.SetActive(false);
        }
        scene.DestroyThis();
    }

    private GameObject Require(string path) => root.Transform.Find(path) is { } child
        ? child.GameObject
        : throw new InvalidOperationException($"The template of the camera layers has no child \"{path}\".");
}
